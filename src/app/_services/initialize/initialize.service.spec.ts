/*
 * Checks how `InitializeService` derives the app status from three fake services and a fake
 * database. The fakes write their names into one shared `completed` array, which shows both
 * whether the completion work ran and in which order. Each test calls `start` itself, since the
 * constructor subscribes to the statuses at once and some cases need a status set before that. The
 * completion pass runs asynchronously after the last load, hence the `vi.waitFor` calls.
 */
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import type { DbPersistenceService } from '../persistence/db-persistence.service';
import { InitializeAware, InitializeStatus } from './initialize-aware';
import { InitializeService } from './initialize.service';

const { FAILED_INITIALIZE, INITIALIZING, INITIALIZED } = InitializeStatus;

/**
 * `fails` selects the stage that goes wrong: `load` reports the failure through the status, while
 * `initialize` and `complete` reject.
 */
class Service extends InitializeAware {
  readonly initializeStatus$ = new BehaviorSubject(INITIALIZING);
  fails: 'load' | 'initialize' | 'complete' | undefined;

  constructor(
    readonly serviceName: string,
    private readonly completed: string[],
  ) {
    super();
  }

  async initialize(): Promise<void> {
    // Thrown before the status is touched, so the service keeps the status it had, for instance
    // INITIALIZED from an earlier load.
    if (this.fails === 'initialize') throw new Error('cannot even begin');
    this.initializeStatus$.next(INITIALIZING);
    await Promise.resolve();
    this.initializeStatus$.next(this.fails === 'load' ? FAILED_INITIALIZE : INITIALIZED);
  }

  async initializeCompleted(): Promise<void> {
    await Promise.resolve();
    // Noted before the possible error, so that a failing service still shows up in the order.
    this.completed.push(this.serviceName);
    if (this.fails === 'complete') throw new Error('the stored texts are broken');
  }
}

describe('InitializeService', () => {
  let completed: string[];
  let services: Service[];
  let database: { open: () => Promise<void> };

  beforeEach(() => {
    completed = [];
    database = { open: async () => {} };
    services = ['A', 'B', 'C'].map((name) => new Service(name, completed));
  });

  // `unreadableRecords` has to be a number because the completion pass adds the count of failed
  // services to it. Tests replace `open` on the shared `database` object, which also affects an
  // app already started.
  const persistence = () =>
    ({ getKezDb: async () => database, unreadableRecords: 0 }) as unknown as DbPersistenceService;
  const start = () => new InitializeService(new SilentLogger(), services, persistence());
  const load = () => Promise.all(services.map((service) => service.initialize()));

  /** Without repetitions. */
  function follow(service: InitializeService): InitializeStatus[] {
    const statuses: InitializeStatus[] = [];
    // A BehaviorSubject emits its current value on subscribing, so the list begins with the status
    // at the time of the call.
    service.appStatus$.subscribe((status) => {
      if (status !== statuses.at(-1)) statuses.push(status);
    });
    return statuses;
  }

  it('is ready only when every service is loaded and has then done its completion work in order', async () => {
    const [first, second, third] = services;
    first?.initializeStatus$.next(INITIALIZED);
    const app = start();
    await second?.initialize();
    expect(completed).toEqual([]);

    await third?.initialize();
    // All three are loaded, but the completion pass has only begun; the status must not run ahead
    // of it.
    expect(app.appStatus$.value).toBe(INITIALIZING);
    await vi.waitFor(() => expect(app.appStatus$.value).toBe(INITIALIZED));
    expect(completed).toEqual(['A', 'B', 'C']);
  });

  it('is ready also when the completion work of a service fails', async () => {
    const app = start();
    for (const service of services) service.fails = 'complete';
    await load();
    await vi.waitFor(() => expect(app.appStatus$.value).toBe(INITIALIZED));
    expect(completed).toEqual(['A', 'B', 'C']);
  });

  it('does not call itself ready over a service that began to reload during the completion work', async () => {
    const app = start();
    await load();
    services[0]?.initializeStatus$.next(INITIALIZING);
    await vi.waitFor(() => expect(completed).toHaveLength(3));
    // The third name is noted before the pass sets its final status. This extra turn lets the pass
    // get there; otherwise the check could succeed too early.
    await Promise.resolve();
    expect(app.appStatus$.value).toBe(INITIALIZING);
  });

  it('starts without the data of a service that cannot read them', async () => {
    const app = start();
    const [first] = services;
    if (first) first.fails = 'load';
    const statuses = follow(app);
    await load();
    await vi.waitFor(() => expect(app.appStatus$.value).toBe(INITIALIZED));
    // The failed status is left out of the minimum: with A at -1 and B and C at 20 the result is
    // 20, so -1 never reaches the app.
    expect(statuses).toEqual([INITIALIZING, INITIALIZED]);
    expect(completed).toEqual(['A', 'B', 'C']);
  });

  it('fails without a database, and recovers by loading all anew', async () => {
    const app = start();
    const [, second] = services;
    if (second) second.fails = 'load';
    database.open = () => Promise.reject(new Error('locked'));
    await load();
    await vi.waitFor(() => expect(app.appStatus$.value).toBe(FAILED_INITIALIZE));
    expect(completed).toEqual([]);

    if (second) second.fails = undefined;
    database.open = async () => {};
    await app.reinititalizeApp();
    expect(app.appStatus$.value).toBe(INITIALIZED);
    // Each of the three reloads ends in a full completion pass, as B's old failure does not hold
    // back the first one. That makes nine names, of which the last three belong to the final pass.
    expect(completed.slice(-3)).toEqual(['A', 'B', 'C']);
  });

  it('goes on with the next service when one cannot be loaded anew', async () => {
    const app = start();
    await load();
    await vi.waitFor(() => expect(app.appStatus$.value).toBe(INITIALIZED));
    const [first] = services;
    if (first) first.fails = 'initialize';
    const statuses = follow(app);
    await app.reinititalizeApp();
    // A throws without changing its status and adds nothing. B and C each add INITIALIZING and
    // INITIALIZED, as the reload waits for B's pass before it starts C.
    expect(statuses).toEqual([INITIALIZED, INITIALIZING, INITIALIZED, INITIALIZING, INITIALIZED]);
  });
});
