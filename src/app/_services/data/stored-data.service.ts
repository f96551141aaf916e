import { BehaviorSubject } from 'rxjs';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { Resetable } from '../reset/resetable';
import { DataDaoService } from './data-dao.service';

/** Base of a service that keeps data on the device and publishes them. */
export abstract class StoredDataService<T> extends LocalDataService implements Resetable {
  /** Names the data in the log, such as "Branches". */
  protected abstract readonly dataName: string;
  /** The derived class publishes it under the name of its data. */
  protected readonly data$: BehaviorSubject<T>;
  /** A download broke off or the storage could not be read: it holds more than is published. */
  protected isBehind = false;
  private latestLoad?: Promise<T> | undefined;

  constructor(
    logger: LoggingService,
    protected readonly dao: DataDaoService<T>,
  ) {
    super(logger);
    this.data$ = new BehaviorSubject(dao.empty);
  }

  async reset(): Promise<void> {
    await this.dao.reset();
  }

  async clear(within?: DbTarget): Promise<void> {
    await this.dao.clear(within);
    this.publishStored(() => this.dao.empty, within);
  }

  protected publish(data: T): void {
    this.data$.next(data);
  }

  /**
   * Publishes what the storage holds now, or will hold when the transaction has ended: nobody may see what could still
   * be taken back.
   */
  protected publishStored(newData: () => T, within?: DbTarget): void {
    const publish = () => {
      this.latestLoad = undefined;
      this.isBehind = false;
      this.publish(newData());
    };
    if (within) within.afterCommit(publish);
    else publish();
  }

  /** Like `publishStored`, for a change to the published data: where those are not complete, all is read anew. */
  protected async publishChange(change: (data: T) => T, within?: DbTarget): Promise<void> {
    const isComplete = () => !this.latestLoad && !this.isBehind;
    const publish = () => (isComplete() ? this.publishStored(() => change(this.data$.value)) : this.reload());
    if (!within) return publish();
    within.afterCommit(() => {
      Promise.resolve(publish()).catch((error: unknown) =>
        this.logger.error(this.serviceName, 'Error loading local data: ', error),
      );
    });
  }

  /** Not to be waited for inside a transaction, whose end the load may need. */
  protected async loaded(): Promise<void> {
    await this.latestLoad?.catch(() => undefined);
  }

  protected loadLocalData(): Promise<void> {
    return this.reload();
  }

  /** Reads what is stored and publishes it, unless newer data were published in the meantime. */
  protected async reload(): Promise<void> {
    this.logger.log(this.serviceName, `- Load local ${this.dataName}`);
    const load = (this.latestLoad = this.dao.load());
    try {
      const data = await load;
      if (load === this.latestLoad) this.publishStored(() => data);
    } catch (error) {
      this.isBehind = true;
      throw error;
    } finally {
      if (load === this.latestLoad) this.latestLoad = undefined;
    }
  }
}
