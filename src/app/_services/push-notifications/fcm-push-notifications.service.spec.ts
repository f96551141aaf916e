/*
 * Drives the service with a fake messaging platform whose messages come from a subject, and with
 * the real `CodeNotifications` over fake local notices. `start` builds the service and records
 * what it publishes, `receive` sends one message and waits until it is handled, and the tests then
 * compare the notices shown, the messages published and the lines logged. The last test connects
 * the real `PushedActions` to check that actions wait for the app.
 */
import { BehaviorSubject, Subject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { testTexts } from '../../../testing/texts';
import type { LocalNotifications } from '../../_platform/local-notifications/local-notifications';
import type { PushMessaging, ReceivedMessage } from '../../_platform/push-messaging/push-messaging';
import { WebPushMessaging } from '../../_platform/push-messaging/web-push-messaging';
import type { ActionInterpreterService } from '../action-interpreter/action-interpreter.service';
import { PushedActions } from '../action-interpreter/pushed-actions';
import { InitializeStatus } from '../initialize/initialize-aware';
import type { InitializeService } from '../initialize/initialize.service';
import { CodeNotifications } from './code-notifications';
import { FcmPushNotificationsService } from './fcm-push-notifications.service';
import type { PushMessage } from './push-notifications.service';

const TOKEN = 'secret-token';

describe('FcmPushNotificationsService', () => {
  let logger: SilentLogger;
  let shown: string[];
  let published: PushMessage[];
  let asked: number;
  let messages$: Subject<ReceivedMessage>;
  let notifications: LocalNotifications;

  beforeEach(() => {
    logger = new SilentLogger();
    shown = [];
    published = [];
    asked = 0;
    messages$ = new Subject();
    notifications = {
      isAllowed: async () => true,
      askForPermission: async () => void asked++,
      show: async (title, body) => void shown.push(`${title}|${body}`),
    };
  });

  // Entries of `phone` replace the defaults. The spread copies own fields only, so methods that an
  // instance such as `WebPushMessaging` has from its class do not replace the defaults. The
  // service subscribes to `messages$` within its constructor, so a test may send a message right
  // after this call.
  function start(phone: Partial<PushMessaging> = {}): FcmPushNotificationsService {
    const messaging: PushMessaging = {
      isAvailable: true,
      messages$,
      taps$: new Subject(),
      askForPermission: async () => true,
      register: async () => TOKEN,
      ...phone,
    };
    const notices = new CodeNotifications(logger, testTexts(), notifications);
    const service = new FcmPushNotificationsService(logger, messaging, notices);
    service.notification.subscribe((message) => published.push(message));
    return service;
  }

  // Counts the lines of every level except 'log', so errors are included.
  const warnings = () => logger.lines.filter(({ level }) => level !== 'log').length;
  // Wraps the action the way the service expects it: as JSON text in `message`, under '#kezapp'.
  const messageFor = (action: object) => ({ message: JSON.stringify({ '#kezapp': action }) });

  async function receive(data: unknown): Promise<void> {
    messages$.next({ id: '1', data });
    // `next` returns before the asynchronous handling is done. The timer fires only after the
    // pending promise callbacks have run, which is enough as long as the fakes use no timers
    // themselves.
    await new Promise((resolve) => setTimeout(resolve));
  }

  // A function, so that the rejected promise arises only when the service calls it and is there to
  // catch it.
  const fail = () => Promise.reject(new Error('no service'));
  it.each<[string, Partial<PushMessaging>, unknown]>([
    ['has allowed messages', {}, { id: TOKEN, type: 'FCM' }],
    ['has refused messages', { askForPermission: async () => false }, { id: TOKEN, type: 'FCM' }],
    ['could not be asked', { askForPermission: fail }, { id: TOKEN, type: 'FCM' }],
    ['has no push service', { register: fail }, { type: 'FCM' }],
    ['sits at a browser', new WebPushMessaging(), { id: '', type: '' }],
  ])(
    'registers the device of a user who %s, and keeps the address out of the log',
    async (_case, phone, expected) => {
      expect(await start(phone).regId).toEqual(expected);
      // The lines are searched as one JSON text, so the token would also be found inside a logged
      // object.
      expect(JSON.stringify(logger.lines)).not.toContain(TOKEN);
    },
  );

  // A truthy `slnt` suppresses the notice only: the message is still published, as the count of
  // one below demands.
  it.each([
    [{ code: 'snc_jobs' }, 'Neue Aufträge|Sie haben neue oder geänderte Aufträge erhalten.'],
    [{ code: 'snc_jobs', slnt: false }, 'Neue Aufträge|Sie haben neue oder geänderte Aufträge erhalten.'],
    [{ code: 'snc_jobs', slnt: true }, undefined],
    [{ code: 'snc_extfiles' }, 'Neue Dokumente|Sie haben neue oder geänderte Dokumente erhalten.'],
    [
      { code: 'snc_extfiles', notificationparams: { documenttypes: 'PLAN,PHOTODOC' } },
      'Neue Pläne und Fotos|Sie haben neue oder geänderte Pläne und Fotos erhalten.',
    ],
    [
      { code: 'snc_extfiles', notificationparams: { documenttypes: 'EXTFILE,PLAN,PHOTODOC' } },
      'Neue Dokumente, Pläne und Fotos|Sie haben neue oder geänderte Dokumente, Pläne und Fotos erhalten.',
    ],
  ])('tells the user of %o', async (action, expected) => {
    start();
    await receive(messageFor(action));
    expect(shown).toEqual(expected ? [expected] : []);
    expect(published).toHaveLength(1);
    expect(warnings()).toBe(0);
  });

  // The warning comes from a different place each time: a code without texts, an action without a
  // code, a text that is not JSON, and no text at all, which fails to parse in the same way.
  it.each([[messageFor({ code: 'fly' })], [messageFor({})], [{ message: 'Hello' }], [undefined]])(
    'passes on a message that has no notice, %o, with one line in the log',
    async (data) => {
      start();
      await receive(data);
      expect(shown).toEqual([]);
      expect(published).toHaveLength(1);
      expect(warnings()).toBe(1);
    },
  );

  it('asks the user before the first notice', async () => {
    notifications.isAllowed = async () => false;
    start();
    await receive(messageFor({ code: 'snc_jobs' }));
    expect(shown).toEqual([]);
    expect(asked).toBe(1);
  });

  it('takes over what the server sent along', async () => {
    start();
    // The body 'text' is not JSON, so no notice can follow, but the message is published before
    // the body is parsed. The count '3' arrives as the number 3, and the inner message is parsed
    // into an object.
    await receive({
      message: 'text',
      title: 'title',
      count: '3',
      additionalData: { message: '{"a":1}', b: 2 },
    });
    await receive({ additionalData: { message: 'no JSON' } });
    expect(published).toMatchObject([
      { body: 'text', title: 'title', badge: 3, notification: { message: { a: 1 }, b: 2 } },
      {},
    ]);
    // The empty object above matches whatever was published, so the missing `notification` needs a
    // check of its own.
    expect(published[1]).not.toHaveProperty('notification');
  });

  it('lets the app act on a message once it is ready, and survives an action that fails', async () => {
    const appStatus$ = new BehaviorSubject(InitializeStatus.NOT_INITIALIZED);
    const executeAction = vi.fn<ActionInterpreterService['executeAction']>(async () => {});
    // Only the first call fails; the second must still be made for the test to pass.
    executeAction.mockRejectedValueOnce(new Error('broken'));
    // Created for its effect alone: it listens to the service and holds actions back until the
    // status changes.
    new PushedActions(logger, { executeAction }, { appStatus$ } as unknown as InitializeService, start());
    const action = { '#kezapp': { code: 'sync', params: { silent: 'true' } } };
    // The action is accepted both as JSON text and as an object. The four messages after these two
    // hold no usable action and must add no call.
    await receive({ kezmessage: JSON.stringify(action), message: 'Hello' });
    await receive({ kezmessage: action });
    for (const kezmessage of ['Hello', '{}', { '#kezapp': {} }, undefined]) await receive({ kezmessage });
    expect(executeAction).not.toHaveBeenCalled();

    appStatus$.next(InitializeStatus.INITIALIZED);
    const expected = { type: 'action', target: 'sync', params: { silent: 'true' } };
    // The actions run asynchronously after the status change, so the check is repeated until both
    // calls have been made.
    await vi.waitFor(() => expect(executeAction.mock.calls).toEqual([[expected], [expected]]));
  });
});
