import { BehaviorSubject } from 'rxjs';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { type PackedRows, type SqliteEngine, type SqlitePlugin, unpackRows } from './sqlite-engine';
import {
  OPEN_DATABASES,
  type SqliteMethod,
  type SqliteOptions,
  type SqliteReply,
  type SqliteRequest,
  type SqliteStart,
} from './sqlite-messages';

/** Only one tab can hold the database files; how long a reloaded page may still hold them. */
const LOCK_NAME = 'kez.databases';
const RELOAD_GRACE_MS = 1500;

interface LoadingWorker {
  worker: Worker;
  /** Once it is told to, it has opened the databases. */
  ready: Promise<void>;
}

function loadWorker(): LoadingWorker {
  const worker = new Worker(new URL('./sqlite.worker', import.meta.url), { type: 'module' });
  const ready = new Promise<void>((resolve, reject) => {
    const fail = (message: string) =>
      reject(new Error(`The database could not be started in this browser: ${message}`));
    worker.onmessage = ({ data: { error } }: MessageEvent<SqliteStart>) =>
      error === undefined ? resolve() : fail(error);
    worker.onerror = (event) => {
      // Else the page reports it once more, as an error that nobody handled.
      event.preventDefault();
      fail(event.message);
    };
  });
  // Whoever starts the database gets the failure.
  ready.catch(() => undefined);
  return { worker, ready };
}

/** The SQL plugin's calls in the browser: they run in a worker that keeps the databases on the device. */
export class SqliteWebPlugin implements SqlitePlugin {
  /** True while another tab has the app open. The databases open by themselves once it is closed. */
  readonly isOpenElsewhere$ = new BehaviorSubject(false);

  private readonly waiting = new Map<
    number,
    { resolve: (result: never) => void; reject: (error: Error) => void }
  >();
  private readonly queryPacked = this.forward('query');
  private lastId = 0;
  private readonly startedWorker = sharedAttempt(() => this.start());
  private claim?: Promise<void>;
  /** Gets its code while the app is still busy with its own. */
  private loading: LoadingWorker | undefined = loadWorker();

  createConnection = this.forward('createConnection');
  closeConnection = this.forward('closeConnection');
  open = this.forward('open');
  isDBOpen = this.forward('isDBOpen');
  beginTransaction = this.forward('beginTransaction');
  commitTransaction = this.forward('commitTransaction');
  rollbackTransaction = this.forward('rollbackTransaction');
  run = this.forward('run');
  executeSet = this.forward('executeSet');
  query: SqliteEngine['query'] = async (options) => ({
    values: unpackRows((await this.queryPacked(options)).values),
  });

  /**
   * Ends when this page holds them, for its whole life: the browser frees them when it is closed or killed. Rejects where the
   * page may store nothing, such as in some private windows.
   */
  claimDatabases(): Promise<void> {
    return (this.claim ??= navigator.storage.getDirectory().then(() => this.lockDatabases()));
  }

  private lockDatabases(): Promise<void> {
    return new Promise((resolve, reject) => {
      const report = setTimeout(() => this.isOpenElsewhere$.next(true), RELOAD_GRACE_MS);
      navigator.locks
        .request(LOCK_NAME, () => {
          clearTimeout(report);
          this.isOpenElsewhere$.next(false);
          resolve();
          return new Promise<never>(() => undefined);
        })
        .catch((error: Error) => {
          clearTimeout(report);
          reject(error);
        });
    });
  }

  private forward<M extends SqliteMethod>(method: M): SqliteEngine<PackedRows>[M] {
    const call = async (options: SqliteOptions): Promise<never> => {
      const worker = await this.startedWorker();
      const id = ++this.lastId;
      return new Promise<never>((resolve, reject) => {
        this.waiting.set(id, { resolve, reject });
        worker.postMessage({ id, method, options } satisfies SqliteRequest);
      });
    };
    return call;
  }

  private async start(): Promise<Worker> {
    const { worker, ready } = this.loading ?? loadWorker();
    // It may have failed: then the next attempt takes another.
    this.loading = undefined;
    await this.claimDatabases();
    worker.postMessage(OPEN_DATABASES);
    // Without it the browser may delete the databases when the device runs out of space.
    void navigator.storage.persist();
    await ready;
    worker.onmessage = ({ data }: MessageEvent<SqliteReply>) => this.settle(data);
    return worker;
  }

  private settle({ id, result, error }: SqliteReply): void {
    const call = this.waiting.get(id);
    this.waiting.delete(id);
    if (error === undefined) call?.resolve(result as never);
    else call?.reject(new Error(error));
  }
}
