/*
 * Runs the outbox against a local backend and a simulated device and checks what the backend
 * accepted, what the published lists show and what the tables hold. A test queues actions by
 * endpoint name, sets the backend's answers through its switches, and then starts a run itself or
 * moves the clock. Starting the device again yields a new service over the same tables, which is
 * how the tests restart the app. Only setTimeout and clearTimeout are faked: requests,
 * setImmediate, Date and performance go on in real time, so many tests alternate between moving
 * the clock and waiting for the outbox to become idle.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DEVICE_TOKEN, OutboxDevice } from '../../../testing/outbox-device';
import { RemoteAction } from '../../_model/remote-action';
import type { KEZAction } from '../../_model/kez-action';
import { DynForm } from '../../_model/dyn-form';
import { LogoutActionHandler } from '../action-interpreter/handlers/logout.action-handler';
import { AuthenticationService } from '../authentication/authentication.service';
import { BadgesService } from '../badges/badges.service';
import { CommunicationService } from '../communication/communication.service';
import { DynFormDataDaoService } from '../dyn-forms/dyn-form-data-dao.service';
import { KEZErrorCodes } from '../error-handler/kez-error';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { TABLE_DEFINITIONS } from '../persistence/persistence.module';
import type { CachedFifoRemoteActionService } from './cached-fifo-remote-action.service';
import { RemoteActionDaoService } from './remote-action-dao.service';
import { RemoteActionLists } from './remote-action-lists';

const PHOTO = 'photodoc';

/** The order of photos does not matter. */
function action(endpoint: string, more: Partial<RemoteAction> = {}): RemoteAction {
  // What a test passes comes last and so wins over the defaults. Every endpoint except PHOTO is
  // order-relevant unless the test says `fifo: false`, and without `cachable: false` an action is
  // queued instead of being sent at once.
  return new RemoteAction({ endpoint, data: {}, cachable: true, fifo: endpoint !== PHOTO, ...more });
}

/**
 * Turns a list into one string, so that a single comparison covers content, order and number. A
 * list that has not been read yet is undefined and gives the same string as an empty one.
 */
function endpoints(actions: readonly { endpoint: string }[] | undefined): string {
  return (actions ?? []).map(({ endpoint }) => endpoint).join(' ');
}

describe('CachedFifoRemoteActionService', () => {
  let backend: Backend;
  let device: OutboxDevice;
  let outbox: CachedFifoRemoteActionService;

  // Stores one after the other, so that the rows lie in the order of the arguments. For cachable
  // actions the promise ends with the storing and says nothing about the sending.
  async function queue(...actions: readonly (string | RemoteAction)[]): Promise<void> {
    for (const queued of actions)
      await outbox.sendRemoteAction(typeof queued === 'string' ? action(queued) : queued);
  }

  // With faked timers, `vi.waitFor` itself moves the clock a little at each check, so waiting here
  // can also bring a scheduled run closer.
  const isIdle = () => vi.waitFor(() => expect(outbox.isTransmitting$.value).toBe(false));

  beforeEach(async () => {
    vi.spyOn(console, 'log').mockReturnValue();
    // The outbox transmits by itself only when a test moves the clock.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    backend = await startBackend();
    device = new OutboxDevice(backend);
    outbox = device.start();
  });
  afterEach(async () => {
    device.switchOff();
    await backend.close();
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  // Each entry of `runs` holds what the backend accepts in one run. In the second case the first
  // run fails at startofwork, keeps endofwork back behind it and still sends the photo; the second
  // run fails at startofwork again and has nothing else to send.
  it.each([
    {
      case: 'sends everything, oldest first',
      waiting: ['startofwork', PHOTO, 'endofwork'],
      runs: ['startofwork photodoc endofwork'],
    },
    {
      case: 'holds back what comes after a refused action, except where the order does not matter',
      waiting: ['startofwork', 'endofwork', PHOTO],
      refused: 'startofwork',
      runs: [PHOTO, ''],
    },
    {
      case: 'lets a refused action whose order does not matter hold back the others for one run only',
      waiting: [PHOTO, 'startofwork', 'endofwork'],
      refused: PHOTO,
      runs: ['', 'startofwork endofwork', ''],
    },
    {
      case: 'tries no more than its limit',
      waiting: ['startofwork', 'startofpause', 'endofpause'],
      limit: 2,
      runs: ['startofwork startofpause', 'endofpause'],
    },
    {
      case: 'sends also with a senseless limit',
      waiting: ['startofwork', 'endofwork'],
      limit: NaN,
      runs: ['startofwork endofwork'],
    },
  ])('$case', async ({ waiting, refused, limit = 15, runs }) => {
    if (refused) backend.switches.set(refused, { status: 400 });
    // The service compares the limit with `>= 1`. That is false for NaN, so the run falls back to
    // the default of 15 and sends both actions.
    outbox.maxTransmission = limit;
    await queue(...waiting);
    for (const sent of runs) {
      // Emptied before each run, so that the comparison sees this run alone and not the sum of all
      // runs.
      backend.actions.length = 0;
      // A run that meets a refusal rejects. The table is about what was sent, so the rejection is
      // dropped here.
      await outbox.processRemoteActions().catch(() => {});
      expect(endpoints(backend.actions)).toBe(sent);
    }
    // What no run has sent must still wait, in its old order. In the second case only the photo
    // was sent, which leaves startofwork and endofwork. The search in the joined string works
    // because no endpoint used here is part of another one.
    const left = waiting.filter((endpoint) => !runs.join(' ').includes(endpoint));
    expect(endpoints(outbox.remoteActions$.value)).toBe(left.join(' '));
  });

  // A hotspot answers in place of the server. If its page counted as acceptance, the action would
  // leave the outbox without ever having arrived.
  it('keeps an action that a web page answered', async () => {
    backend.switches.set('startofwork', { text: '<html>Sign in to the hotspot</html>' });
    await queue('startofwork');
    await expect(outbox.processRemoteActions()).rejects.toThrow('web page');
    expect(endpoints(outbox.remoteActions$.value)).toBe('startofwork');
  });

  it('goes on behind an action without a request where the order does not matter', async () => {
    const communication = device.get(CommunicationService);
    // Taken before the spy replaces the method, so that the other endpoints still get their real
    // request. Calling the method on the service inside the mock would lead back into the mock.
    const build = communication.getServerRequest.bind(communication);
    vi.spyOn(communication, 'getServerRequest').mockImplementation(async (remoteAction) => {
      if (remoteAction.endpoint === PHOTO) throw new Error('No picture');
      return build(remoteAction);
    });
    await queue(PHOTO, 'startofwork');
    // Not caught on purpose: unlike a refusal by the server, a request that cannot be built must
    // not make the run reject here.
    await outbox.processRemoteActions();
    expect(endpoints(outbox.remoteActions$.value)).toBe(PHOTO);
  });

  // With a limit of 1 a run has room for one attempt. If each run began with the oldest action,
  // the photo, which is refused each time, would use up all four runs and the note would never get
  // its second attempt.
  it('gives each action its turn, however many others the server refuses', async () => {
    outbox.maxTransmission = 1;
    backend.switches.set(PHOTO, { status: 400 });
    backend.switches.set('note', { status: 500, times: 1 });
    await queue(PHOTO, action('note', { fifo: false }));
    for (let run = 0; run < 4; run++) await outbox.processRemoteActions().catch(() => {});
    expect(endpoints(backend.actions)).toBe('note');
  });

  // The photo is known to the second start only from the table, and its refusal is remembered when
  // the table is emptied. That memory must not stick to the actions queued afterwards: both have
  // to go in a single run.
  it('takes no new action for one of an earlier start that the server refused before a change of user', async () => {
    backend.switches.set(PHOTO, { status: 400 });
    await queue(PHOTO);
    outbox = device.start();
    await expect(outbox.processRemoteActions()).rejects.toMatchObject({ status: 400 });
    await outbox.clear();
    await queue('startofwork', 'endofwork');
    await outbox.processRemoteActions();
    expect(endpoints(backend.actions)).toBe('startofwork endofwork');
  });

  it('passes over a row that cannot be read, and keeps it', async () => {
    await queue('startofwork', 'endofwork');
    // Cuts the stored JSON off in the middle of a string, so that parsing it fails. The row has id
    // 1 because it is the first one in a fresh table.
    device.databases.open('kez').exec(`UPDATE remote_actions SET data = '{"cut o' WHERE id = 1`);
    outbox = device.start();
    await outbox.processRemoteActions();
    expect(endpoints(backend.actions)).toBe('endofwork');
    // Asks the table and not the published list: the row of endofwork is gone after sending, while
    // the unreadable one must still be there.
    const rows = device.databases.open('kez').prepare('SELECT id FROM remote_actions').all();
    expect(rows.map(({ id }) => id)).toEqual([1]);
  });

  it('sends what an earlier version of the app queued', async () => {
    // A second device that has not been started, so that its database can be built by hand before
    // a service opens it.
    device = new OutboxDevice(backend);
    const database = device.databases.open('kez');
    const tables = TABLE_DEFINITIONS.map((table) => new table());
    // Goes version by version through all tables, so that each table has reached version 1 before
    // any gets the statements of version 2. A table without changes in a version gives nothing,
    // hence the `?.`.
    for (let version = 1; version <= 10; version++)
      for (const table of tables)
        table.getUpdateStatementsForDbVersion(version)?.forEach((sql) => database.exec(sql));
    // The row fills three columns only, so the service must cope with whatever the others hold by
    // default. The stored number 1 in `fifo` has to come back as true.
    database.exec(
      `PRAGMA user_version = 10; INSERT INTO remote_actions (endpoint, fifo, authenticationRequired) VALUES ('endofwork', 1, 1)`,
    );
    outbox = device.start();
    await outbox.processRemoteActions();
    expect(outbox.transmittedRemoteActions$.value).toMatchObject([{ endpoint: 'endofwork', fifo: true }]);
  });

  it('tells the caller when an action cannot be stored', async () => {
    await queue('startofwork');
    // Without the table both storing and reading fail. The caller must hear of it in both cases: a
    // run that took the missing table for an empty one would report success.
    device.databases.open('kez').exec('DROP TABLE remote_actions');
    await expect(outbox.sendRemoteAction(action('endofwork'))).rejects.toThrow('remote_actions');
    await expect(outbox.processRemoteActions()).rejects.toThrow('remote_actions');
  });

  it('never sends what a screen takes back, and keeps what others queue meanwhile', async () => {
    const persistence = device.get(DbPersistenceService);
    let position: Promise<void> | undefined;
    let run: Promise<void> | undefined;
    const saving = persistence.transaction(async (transaction) => {
      await outbox.sendRemoteAction(action('endofwork'), transaction);
      // The position and the run are only started here and awaited after the transaction has
      // ended. Awaiting them inside would block the test for good if the database lets them wait
      // for the transaction.
      position = queue('logposition');
      run = outbox.processRemoteActions();
      // setImmediate is not faked, so these ten turns of the event loop give the run a real chance
      // to pick up endofwork before the transaction fails. Without them the test could pass merely
      // because the run had not got that far.
      for (let turn = 0; turn < 10; turn++) await new Promise((resolve) => setImmediate(resolve));
      throw new Error('Disk full');
    });
    await expect(saving).rejects.toThrow('Disk full');
    await position;
    await run;
    await outbox.processRemoteActions();
    expect(endpoints(backend.actions)).toBe('logposition');
    expect(outbox.remoteActions$.value).toEqual([]);
  });

  it('queues what a screen stores together with its data', async () => {
    await device.get(DbPersistenceService).transaction(async (transaction) => {
      await outbox.sendRemoteAction(action('dynform'), transaction);
      // Nothing may be published before the commit, as the transaction can still fail and take the
      // action back.
      expect(outbox.remoteActions$.value ?? []).toEqual([]);
    });
    await vi.waitFor(() => expect(endpoints(outbox.remoteActions$.value)).toBe('dynform'));
  });

  it('adds to a waiting action what the device finds out late', async () => {
    // The early data must survive when the late data comes in: the row starts with actionkey and
    // comment and ends with latitude added to them.
    const late = { data: { actionkey: 'k', comment: 'Early' }, lateData: async () => ({ latitude: 47 }) };
    await device
      .get(DbPersistenceService)
      .transaction((transaction) => outbox.sendRemoteAction(action('dynform', late), transaction));
    const waiting = () => device.get(RemoteActionDaoService).getRemoteActions();
    await vi.waitFor(async () =>
      expect((await waiting())[0]?.data).toEqual({ actionkey: 'k', comment: 'Early', latitude: 47 }),
    );
  });

  it('holds back an action that gets its position in a moment, and a synchronisation waits for it', async () => {
    // Lets the test decide when the position is found: the service calls `lateData`, which puts
    // the resolver of its promise into `find`. Until then `find` does nothing.
    let find = (_: Record<string, unknown>) => {};
    const lateData = () => new Promise<Record<string, unknown>>((resolve) => (find = resolve));
    await queue(action(PHOTO, { data: { actionkey: 'k' }, fifo: false, lateData }), 'startofwork');
    // The photo is older but still lacks its position. Since its order does not matter,
    // startofwork may overtake it.
    await outbox.processRemoteActions();
    expect(endpoints(backend.actions)).toBe('startofwork');

    // Started while the position is still missing. If the synchronisation did not wait for it, the
    // photo would stay behind or arrive without the latitude.
    const transmission = outbox.retryTransmittingRemoteActions();
    find({ latitude: 47 });
    await transmission;
    expect(endpoints(backend.actions)).toBe(`startofwork ${PHOTO}`);
    expect(backend.actions[1]?.body).toMatchObject({ actionkey: 'k', latitude: 47 });
  });

  it('sends what is held back before the phone stops the app', async () => {
    let find = (_: Record<string, unknown>) => {};
    const lateData = () => new Promise<Record<string, unknown>>((resolve) => (find = resolve));
    await queue('startofwork', action(PHOTO, { fifo: false, lateData }));
    // One further batch is granted. The first batch sends startofwork and reports 1 remaining. The
    // second finds nothing it may send, waits for the position, sends the photo and reports 0.
    device.backgroundFetch.grants = 1;
    device.backgroundFetch.emit('ENTERBACKGROUND');
    await vi.waitFor(() => expect(device.backgroundFetch.remaining).toEqual([1]));
    find({ latitude: 47 });
    await vi.waitFor(() => expect(device.backgroundFetch.remaining).toEqual([1, 0]));
    expect(backend.actions.at(-1)?.body).toMatchObject({ latitude: 47 });
  });

  describe('with a report whose position comes late', () => {
    let find: (position: Record<string, unknown>) => void;
    beforeEach(async () => {
      const lateData = () => new Promise<Record<string, unknown>>((resolve) => (find = resolve));
      // Four actions, of which the second waits for its position: endofpause has to stay behind it
      // because order matters, whereas the photo may pass. The position is found only when a test
      // calls `find`.
      await queue('startofwork', action('startofpause', { lateData }), 'endofpause', PHOTO);
    });

    it('sends it with the position, and later reports behind it', async () => {
      await vi.advanceTimersByTimeAsync(5000);
      await vi.waitFor(() => expect(endpoints(backend.actions)).toBe('startofwork photodoc'));
      await isIdle();
      find({ latitude: 47 });
      // Moves the clock in small steps between the checks, as the end of the wait only schedules a
      // run and each request needs real time besides.
      await vi.waitFor(async () => {
        await vi.advanceTimersByTimeAsync(500);
        expect(endpoints(backend.actions)).toBe('startofwork photodoc startofpause endofpause');
      });
      expect(backend.actions[2]?.body).toMatchObject({ latitude: 47 });
    });

    // None of these cases calls `find`, so the report must go without a position and still keep
    // its place between startofwork and endofpause.
    it.each([
      [
        'when none is found',
        async () => {
          // Twenty seconds in three steps. Waiting for idleness in between lets requests that run
          // in real time finish before the clock moves on.
          for (const pause of [5000, 10_000, 5000]) {
            await vi.advanceTimersByTimeAsync(pause);
            await isIdle();
          }
        },
      ],
      ['after a restart', () => device.start().processRemoteActions()],
      ['while somebody waits for the transmission', () => outbox.retryTransmittingRemoteActions()],
      [
        'before an order-relevant action that is sent at once',
        () => outbox.sendRemoteAction(action('endofwork', { cachable: false })),
      ],
      ['before the phone stops the app', async () => device.backgroundFetch.emit('ENTERBACKGROUND')],
    ])('sends it without, in its order: %s', async (_, transmit) => {
      await transmit();
      await vi.waitFor(() => expect(backend.actions.length).toBeGreaterThan(3));
      // The photo may arrive anywhere among the reports, so it is left out of the comparison. The
      // pattern is open at its end because one case sends endofwork after the three.
      const reports = backend.actions.filter(({ endpoint }) => endpoint !== PHOTO);
      expect(endpoints(reports)).toMatch(/^startofwork startofpause endofpause/);
    });

    it('sends it to whoever waits, also when the server refuses something else', async () => {
      backend.switches.set(PHOTO, { status: 400 });
      // The caller learns of the refused photo, but only after the reports have gone: the refusal
      // must not cost them their turn.
      await expect(outbox.retryTransmittingRemoteActions()).rejects.toMatchObject({ status: 400 });
      expect(endpoints(backend.actions)).toBe('startofwork startofpause endofpause');
    });

    it('sends it while the user is asked about signing out, whatever the server refuses', async () => {
      backend.switches.set(PHOTO, { status: 400 });
      const logout = vi.fn(async () => {});
      // Replaces the real sign-out, so that the user stays signed in and the transmission started
      // by the handler can go on to its end.
      Object.assign(device.get(AuthenticationService), { logout });
      await device.get(LogoutActionHandler).executeAction();
      expect(logout).toHaveBeenCalled();
      await vi.waitFor(() => expect(endpoints(backend.actions)).toBe('startofwork startofpause endofpause'));
    });

    it('waits for the position of what is reported after the sign-out was cancelled', async () => {
      // The delay keeps the first request under way while startofwait is queued. Only reports held
      // back when the sign-out began lose their wait, so startofwait, whose position never comes,
      // must be absent at the end.
      backend.switches.set('startofwork', { delay: 100 });
      const transmission = outbox.transmitBeforeSignOut();
      await queue(action('startofwait', { lateData: () => new Promise(() => {}) }));
      await transmission;
      expect(endpoints(backend.actions)).toBe('startofwork startofpause endofpause photodoc');
    });

    it('sends it as soon as it is held back no more', async () => {
      // The service subtracts the time an action was held back from the delay before the next run,
      // and measures it with `performance.now`, which the faked timers leave alone. It therefore
      // has to be moved along by hand.
      const now = vi.spyOn(performance, 'now');
      // The steps end at 5, 15 and 15.1 seconds. The last one is so short that the run must follow
      // the end of the wait at once; a further full delay would make the test fail.
      for (const pause of [5000, 10_000, 100]) {
        const time = performance.now();
        now.mockReturnValue(time + pause);
        await vi.advanceTimersByTimeAsync(pause);
        await isIdle();
      }
      await vi.waitFor(() => expect(endpoints(backend.actions)).toMatch(/startofpause endofpause$/));
    });

    // Differs from the sign-out above: here the hurry lasts as long as the batch, so an action
    // queued in the middle of it does not wait for its position either, and nothing remains.
    it('holds back none that is queued while the phone stops the app', async () => {
      backend.switches.set('startofwork', { delay: 50 });
      device.backgroundFetch.emit('ENTERBACKGROUND');
      await vi.waitFor(() => expect(backend.requests).toHaveLength(1));
      await queue(action('startofwait', { lateData: () => new Promise(() => {}) }));
      await vi.waitFor(() => expect(device.backgroundFetch.remaining).toEqual([0]));
    });
  });

  // The position never comes and nobody asks for a transmission. The wait has to end by itself
  // within the twenty seconds.
  it('holds back no action for ever', async () => {
    await queue(action(PHOTO, { fifo: false, lateData: () => new Promise(() => {}) }));
    await vi.advanceTimersByTimeAsync(20_000);
    await vi.waitFor(() => expect(endpoints(backend.actions)).toBe(PHOTO));
  });

  it('forgets on the next day what was sent, also after the clock was wrong', async () => {
    const now = Date.now();
    const clock = vi.spyOn(Date, 'now');
    const startOnDay = async (day: number) => {
      clock.mockReturnValue(now + day * 24 * 3_600_000);
      outbox = device.start();
      // The start clears old entries before it publishes the lists. Once the list of sent actions
      // is defined, the rows can be counted without a race.
      await vi.waitFor(() => expect(outbox.transmittedRemoteActions$.value).toBeDefined());
      return device.databases.open('kez').prepare('SELECT id FROM sent_remote_actions').all().length;
    };
    // The clock is first 100 days ahead and then right again. The action sent on day 0 must
    // outlast a restart on the same day and be gone on day 1, whatever the start on day 100 left
    // behind.
    await startOnDay(100);
    await startOnDay(0);
    await queue('startofwork');
    await outbox.processRemoteActions();
    expect(await startOnDay(0)).toBe(1);
    expect(await startOnDay(1)).toBe(0);
  });

  it('publishes the same lists that the tables hold', async () => {
    // JSON turns an undefined array element into null. The list published after queueing must
    // already show the data as it will look once read back from the table, or the two would
    // differ.
    await queue(action('startofwork', { data: { edtTs: 5, at: [undefined] }, shortLabel: 'Start' }), PHOTO);
    outbox.maxTransmission = 1;
    await outbox.processRemoteActions();
    await queue('endofwork');
    // Keeps the lists as they were published step by step. The read that follows builds them anew
    // from the tables, and both must be equal.
    const published = [outbox.remoteActions$.value, outbox.transmittedRemoteActions$.value];
    expect(published.map(endpoints)).toEqual(['photodoc endofwork', 'startofwork']);
    await device.get(RemoteActionLists).read();
    expect([outbox.remoteActions$.value, outbox.transmittedRemoteActions$.value]).toEqual(published);
  });

  it('hands on what the reply asks for and keeps no secret in the sent copy', async () => {
    const events: KEZAction[] = [];
    const started: KEZAction[] = [];
    outbox.actionEvent$.subscribe((event) => events.push(event));
    outbox.setExecuteActionFunction(async (event) => void started.push(event));
    // The reply is used twice: its `data` becomes the target of an event, and its members are
    // merged into the params of the action to start, so `{ form: 1 }` gains `acid: 7`.
    backend.switches.set('dynform', { body: { procstate: 'OK', acid: 7, data: 'snc_jobs' } });
    const afterSendActions: KEZAction[] = [{ type: 'action', target: 'updateacukey', params: { form: 1 } }];
    await queue(action('dynform', { afterSendActions, data: { id: 'x', options: { a: 1 } } }));
    await outbox.processRemoteActions();

    expect(events).toEqual([{ type: 'action', target: 'snc_jobs' }]);
    expect(started).toMatchObject([{ target: 'updateacukey', params: { form: 1, acid: 7 } }]);
    // The server gets the token and the options in full, while the copy kept in the list of sent
    // actions must contain neither.
    expect(backend.actions[0]?.body).toMatchObject({ tokenid: DEVICE_TOKEN, options: { a: 1 } });
    const [sent] = outbox.transmittedRemoteActions$.value ?? [];
    expect(sent).toMatchObject({ sent: true, afterSendActions: [], data: { id: 'x' } });
    expect(JSON.stringify(sent)).not.toMatch(/secret|options/);
  });

  it('deletes the files of sent actions once nothing waits any more', async () => {
    device.files
      .set('formscreenshots/1712345678901.png', 'pixels')
      .set('formscreenshots/1712345678902.png', 'pixels');
    // endofwork fails once, so something still waits after the first run and both files stay,
    // although their actions were accepted. The second run empties the outbox and deletes the
    // first file; the other one asked for a delay.
    backend.switches.set('endofwork', { status: 500, times: 1 });
    await queue(
      action('dynform', { data: { image: '#file:formscreenshots/1712345678901.png' } }),
      action('dynform', {
        data: { image: '#file:formscreenshots/1712345678902.png' },
        pi_delayFilesDeletion: true,
      }),
      'endofwork',
    );
    await expect(outbox.processRemoteActions()).rejects.toMatchObject({ status: 500 });
    expect(device.files.size).toBe(2);
    await outbox.processRemoteActions();
    expect([...device.files.keys()]).toEqual(['formscreenshots/1712345678902.png']);

    // 31 days is one more than the default of `holdBackFilesDays`. The outbox is empty by now,
    // which shows that a run cleans up even when it has nothing to send.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 31 * 24 * 3_600_000);
    await outbox.processRemoteActions();
    expect(device.files.size).toBe(0);
  });

  it('keeps a sent photo for a form that was begun with it', async () => {
    const photo = 'datafiles/dataFile_1712345678901_a.jpg';
    device.files.set(photo, 'pixels');
    const forms = device.get(DynFormDataDaoService);
    const form = DynForm.fromDto({ id: 17, expiration: 'REQUEST', formdata: '<form/>' });
    const target = { object: form, objRef: 'kez/ServiceJob', objKey: '500' };
    const opened = await forms.create(form, target);
    const save = (formData: Record<string, string>) => forms.save({ ...opened, formData }, form, target);
    // The saved form names the same file as the queued action. The file may go only when both are
    // done with it: the action once sent, the form once saved without it.
    await save({ photo: `#file:${photo}` });
    await queue(action('dynform', { data: { image: `#file:${photo}` } }));
    await outbox.processRemoteActions();
    expect(device.files.size).toBe(1);

    await save({});
    await outbox.processRemoteActions();
    expect(device.files.size).toBe(0);
  });

  it('counts and reports what is stuck on the device', async () => {
    const badges = device.get(BadgesService);
    backend.switches.set('startofwork', { status: 500, times: 2 });
    // 290 seconds old, which is below the default minimum age of 300 seconds, so the first failure
    // stays silent. Lowering the limit to 280 makes the second one notify. The third attempt
    // succeeds and removes the badge.
    await queue(action('startofwork', { rawRequestTimestamp: Date.now() - 290_000 }), 'endofwork');
    await expect(outbox.processRemoteActions()).rejects.toMatchObject({ status: 500 });
    expect(badges.badges$.value.cachedRemoteActions).toBe(2);
    expect(device.notifications).toEqual([]);

    outbox.minimumAge = 280_000;
    await expect(outbox.processRemoteActions()).rejects.toMatchObject({ status: 500 });
    // The service does not wait for the notification, so it may appear after the run has rejected.
    // It counts both waiting actions, although only one is that old.
    await vi.waitFor(() => expect(device.notifications).toEqual([expect.stringContaining('2 Meldungen')]));
    await outbox.processRemoteActions();
    expect(badges.badges$.value.cachedRemoteActions).toBeUndefined();
  });

  it('empties the whole outbox before it sends an order-relevant action at once', async () => {
    // Three actions with a limit of 2 need two runs. If only one were made, endofwork would
    // overtake endofpause.
    outbox.maxTransmission = 2;
    await queue('startofwork', 'startofpause', 'endofpause');
    const reply = await outbox.sendRemoteAction(action('endofwork', { cachable: false }));
    expect(reply).toEqual({ procstate: 'OK' });
    expect(endpoints(backend.actions)).toBe('startofwork startofpause endofpause endofwork');

    await queue('startofwork');
    backend.switches.set('startofwork', { status: 503 });
    const refused = outbox.sendRemoteAction(action('endofwork', { cachable: false }));
    await expect(refused).rejects.toMatchObject({ status: 503 });
    // Still the four from before: when the queue cannot be emptied, the action that depends on it
    // is not sent, and its caller gets the error of the queued one.
    expect(backend.actions).toHaveLength(4);
  });

  it('lets a synchronisation wait for everything that is queued, also for a run under way', async () => {
    outbox.maxTransmission = 1;
    backend.switches.set('startofwork', { delay: 50 });
    await queue('startofwork', 'startofpause', 'endofpause');
    // Not awaited, so that the synchronisation meets a run under way. With a limit of 1 that run
    // sends only the first action, and two more runs are needed.
    void outbox.processRemoteActions();
    await outbox.retryTransmittingRemoteActions();
    expect(endpoints(backend.actions)).toBe('startofwork startofpause endofpause');
  });

  it.each([
    { when: 'when the network returns', waiting: ['startofwork'], refused: '' },
    { when: 'what a refused photo held back', waiting: [PHOTO, 'startofwork'], refused: PHOTO },
  ])('transmits by itself, long before the retry: $when', async ({ waiting, refused }) => {
    backend.switches.set(refused, { status: 400 });
    device.isConnected$.next(!!refused);
    await queue(...waiting);
    // In the first five seconds nothing gets through, be it for the missing network or because the
    // refused photo held back startofwork. In the next five startofwork must arrive, without a
    // test starting the run.
    for (let run = 0; run < 2; run++) {
      expect(backend.actions).toEqual([]);
      await vi.advanceTimersByTimeAsync(5000);
      await isIdle();
      device.isConnected$.next(true);
    }
    expect(endpoints(backend.actions)).toBe('startofwork');
  });

  // The shown action has been sent by the time it is deleted. Deleting by its place in the list
  // would hit endofwork, which has taken that place.
  it('deletes the very action that was shown, and no later one', async () => {
    await queue('startofwork');
    const shown = await vi.waitFor(() => outbox.remoteActions$.value?.[0] ?? expect.fail());
    await outbox.processRemoteActions();
    await queue('endofwork');
    await outbox.removeLocalRemoteAction(shown);
    expect(endpoints(outbox.remoteActions$.value)).toBe('endofwork');
  });

  describe('with a request that hangs', () => {
    beforeEach(async () => {
      device.patience = 1e9;
      backend.switches.set('startofwork', { hang: 'request' });
      await queue('startofwork', 'endofwork');
      // Cannot be awaited, as it ends only when the request is given up. Its rejection is caught
      // here because it would otherwise go unhandled.
      outbox.processRemoteActions().catch(() => {});
      await vi.waitFor(() => expect(backend.requests).toHaveLength(1));
    });
    it('resets and deletes at once', async () => {
      await outbox.removeLocalRemoteAction(outbox.remoteActions$.value?.[1] ?? action('none'));
      expect(endpoints(outbox.remoteActions$.value)).toBe('startofwork');
      // Must not wait for the hanging request. Afterwards requests have to be possible again,
      // which the last run shows.
      await outbox.reset();
      expect(outbox.remoteActions$.value).toEqual([]);
      await queue('endofwork');
      await outbox.processRemoteActions();
      expect(endpoints(backend.actions)).toBe('endofwork');
    });

    it('lets a synchronisation wait a minute from its start, and the next one try again', async () => {
      const fails = () =>
        expect(outbox.retryTransmittingRemoteActions()).rejects.toMatchObject({
          code: KEZErrorCodes.TIMEOUT,
        });
      const first = fails();
      await vi.advanceTimersByTimeAsync(30_000);
      // Joins after 30 seconds and still fails together with the first: the minute counts from the
      // start of the silent request, not from the moment somebody begins to wait.
      const second = fails();
      await vi.advanceTimersByTimeAsync(30_000);
      await Promise.all([first, second]);

      backend.switches.reset();
      await outbox.retryTransmittingRemoteActions();
      expect(endpoints(backend.actions)).toBe('startofwork endofwork');
    });
  });

  describe('over hours', () => {
    beforeEach(() => {
      device.patience = 1e9;
      outbox = device.start();
    });
    it('tries an action without a request again, with growing pauses', async () => {
      const build = vi.spyOn(device.get(CommunicationService), 'getServerRequest');
      build.mockRejectedValue(new Error('No picture'));
      await queue(PHOTO);
      for (let minute = 0; minute < 24 * 60; minute++) {
        await vi.advanceTimersByTimeAsync(60_000);
        await isIdle();
      }
      // 25 to 39 attempts in 1440 minutes mean one every 37 to 58 minutes on average: the pauses
      // grow, but not without end.
      expect(build.mock.calls.length).toBeGreaterThan(24);
      expect(build.mock.calls.length).toBeLessThan(40);
    });

    it('spares the device while the network is missing, however much is queued', async () => {
      // Makes every waiting action old enough to be reported, so each failed run has a reason to
      // notify. One notification in the whole hour is still all the user may get.
      outbox.minimumAge = -1;
      device.isConnected$.next(false);
      const send = vi.spyOn(device.get(CommunicationService), 'sendRequest');
      // 360 actions, one every ten seconds, make an hour. If each of them started a run of its
      // own, there would be at least 360 attempts; fewer than 150 are allowed.
      for (let position = 0; position < 360; position++) {
        await queue(action('logposition', { fifo: false }));
        await vi.advanceTimersByTimeAsync(10_000);
        await isIdle();
      }
      expect(send.mock.calls.length).toBeGreaterThan(10);
      expect(send.mock.calls.length).toBeLessThan(10 * 15);
      expect(device.notifications).toHaveLength(1);

      device.isConnected$.next(true);
      await vi.advanceTimersByTimeAsync(5000);
      await vi.waitFor(() => expect(backend.actions.length).toBeGreaterThan(0));
    });
  });

  it('transmits batches while the phone grants time in the background', async () => {
    outbox.maxTransmission = 2;
    await queue('startofwork', 'startofpause', 'endofpause', 'startofwait', 'endofwait');
    device.backgroundFetch.grants = 1;
    device.backgroundFetch.emit('ENTERBACKGROUND');
    // Five actions in batches of two: 3 remain after the first, 1 after the granted second. Then
    // the phone grants no more and the last one stays.
    await vi.waitFor(() => expect(device.backgroundFetch.remaining).toEqual([3, 1]));
  });
});
