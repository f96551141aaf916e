/*
 * Checks how EventService hands a scanned code to its listeners, what happens when nobody takes
 * it, and how actions for the app are told apart from other codes. Listeners, sounds and toasts
 * all write into one shared list, so a test can compare the order of everything that happened. The
 * list is emptied before each event that goes through the send helper.
 */
import { BehaviorSubject } from 'rxjs';
import { CodeId } from '../../../../plugins/nox-peripherals/src/definitions';
import { SilentLogger } from '../../../testing/silent-logger';
import { AppParameter } from '../../_model/app-parameter';
import type { Sounds } from '../../_platform/sounds/sounds';
import type { AppParameterService } from '../app-parameter/app-parameter.service';
import { AudioFeedback, HapticsService } from '../haptics/haptics.service';
import type { ToastService } from '../toast/toast.service';
import { EventService } from './event.service';
import { KEZEvent, KEZEventHandlerListener, KEZEventMessageType, KEZEventSourceType } from './kez-event';

function scanOf(message: string): KEZEvent {
  const contentType = { kind: KEZEventMessageType.CODE, codeId: CodeId.QR };
  return {
    message,
    source: { objId: { kezId: 7, objRef: 'kez/Peripheral' }, type: KEZEventSourceType.SCANNER, contentType },
  };
}

describe('EventService', () => {
  let happened: string[];
  let events: EventService;
  let parameters: BehaviorSubject<AppParameter>;
  let loadSound: () => Promise<void>;

  beforeEach(() => {
    happened = [];
    loadSound = async () => {};
    parameters = new BehaviorSubject(new AppParameter());
    const sounds: Sounds = {
      load: async (name) => {
        // Noted before loading, so a load that fails leaves its entry too. The function is looked
        // up at each call, which lets a test replace it after the service is built.
        happened.push(`load ${name}`);
        await loadSound();
      },
      play: async (name) => void happened.push(`play ${name}`),
    };
    const toast: ToastService = { show: async (text) => void happened.push(text) };
    // HapticsService is the real one on top of fake sounds, so its loading of sounds is tested
    // along with the events.
    events = new EventService(
      new SilentLogger(),
      { appParameters$: parameters } as unknown as AppParameterService,
      new HapticsService({ vibrate: async () => {} }, sounds),
      toast,
    );
  });

  // Makes a listener that notes when it is asked and when it is told that another took the event.
  // By default it takes nothing.
  function listener(
    name: string,
    answer: () => boolean | Promise<boolean> = () => false,
  ): KEZEventHandlerListener {
    return {
      processEvent: async () => {
        happened.push(name);
        return answer();
      },
      notifyProcessedEventByOtherListener: async () => void happened.push(`${name} told`),
    };
  }

  async function send(message = '4006381333931'): Promise<string[]> {
    happened.length = 0;
    await events.sendEvent(scanOf(message));
    // A copy, because a sound or notice may still arrive later and the next call empties the list.
    return [...happened];
  }

  it('asks by priority, then the one opened last, until one takes the event, and tells the others', async () => {
    // Switches off the notice for events that nobody took, which would otherwise mix with the
    // names in the list.
    parameters.next(
      new AppParameter({ 'kezmc.service.eventservice.no-listener-processed-event.show-warning': 'false' }),
    );
    let isTaken = false;
    const a = events.registerListener(listener('A'));
    events.registerListener(
      listener('B', () => isTaken),
      10,
    );
    events.registerListener(listener('C'));
    // B leads with priority 10; C and A are equal, and C was registered later.
    expect(await send()).toEqual(['B', 'C', 'A']);
    expect(await send()).toEqual(['B', 'C', 'A']);
    isTaken = true;
    expect(await send()).toEqual(['B', 'C told', 'A told']);

    // With 11, A now comes before B. It is asked and declines, so it is not told afterwards; only
    // C, which was not asked, is.
    events.updateListenerPriority(a, 11);
    expect(await send()).toEqual(['A', 'B', 'C told']);
    events.removeListener(a);
    // Removing a listener twice, or none at all, must do no harm.
    events.removeListener(a);
    events.removeListener(undefined);
    expect(await send()).toEqual(['B', 'C told']);
  });

  it('leaves out who closes, and who opens, while an event is on its way', async () => {
    const closing = events.registerListener(listener('closing'));
    events.registerListener(
      listener('first', () => {
        // Both changes happen while the event is being handed round: the removed listener must not
        // be told any more, and the new one not yet.
        events.removeListener(closing);
        events.registerListener(listener('late'), -1);
        return true;
      }),
    );
    expect(await send()).toEqual(['first']);
  });

  it('tells the user of an event that nobody took, with a sound that is loaded once', async () => {
    const notice = 'Event konnte nicht verarbeitet werden: 4006381333931';
    await send();
    // Sending does not wait for the sound, and notice and sound have no fixed order, hence the
    // waiting and the sorting.
    await vi.waitFor(() => expect([...happened].sort()).toEqual([notice, 'load failure', 'play failure']));
    await send();
    await vi.waitFor(() => expect([...happened].sort()).toEqual([notice, 'play failure']));
  });

  it('shows the notice without a sound when there is none', async () => {
    loadSound = () => Promise.reject(new Error('no such file'));
    events.registerListener(listener('A'));
    // The entries are the listener, the attempt to load and the notice. A failed load is not
    // remembered, so the next event tries again.
    expect(await send()).toHaveLength(3);
    expect(await send()).toContain(`load ${AudioFeedback.FAILURE}`);
  });

  it('ends with the failure of a listener', async () => {
    events.registerListener(listener('A'));
    events.registerListener(listener('B', () => Promise.reject(new Error('broken'))));
    await expect(events.sendEvent(scanOf('1'))).rejects.toThrow('broken');
    // B was registered last and is asked first. Its failure ends the round, so A is neither asked
    // nor told.
    expect(happened).toEqual(['B']);
  });

  it('runs an action for the app and shows it to no listener', async () => {
    const action = { type: 'action', target: 'sync', params: { note: '#kezapp' } };
    events.registerListener(listener('A', () => true));
    // Until the function that runs actions is set, such an event is rejected instead of being
    // passed to the listener.
    await expect(events.sendEvent(scanOf(JSON.stringify(action)))).rejects.toThrow('not ready');
    const run = vi.fn(async () => {});
    events.setExecuteActionFunction(run);
    expect(await send(JSON.stringify(action))).toEqual([]);
    expect(run).toHaveBeenCalledExactlyOnceWith(action);
    // The mark alone is not enough: the first text is no valid JSON, the second is JSON but only a
    // string. Both are rejected, and the listener sees neither.
    for (const message of ['#kezapp', '"#kezapp"']) await expect(send(message)).rejects.toThrow();
    expect(happened).toEqual([]);
  });
});
