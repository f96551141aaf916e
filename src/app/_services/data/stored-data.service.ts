import { BehaviorSubject } from 'rxjs';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { Resetable } from '../reset/resetable';
import { DataDaoService } from './data-dao.service';

/** Base of a service that keeps data on the device and publishes them. */
export abstract class StoredDataService<T> extends LocalDataService implements Resetable {
  /** Names the data in the log, such as "Branches". */
  protected abstract readonly dataName: string;
  /** The derived class publishes it under the name of its data. */
  protected readonly data$: BehaviorSubject<T>;
  private latestLoad?: Promise<T>;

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

  async clear(): Promise<void> {
    this.latestLoad = undefined;
    await this.dao.clear();
    this.data$.next(this.dao.empty);
  }

  protected publish(data: T): void {
    this.data$.next(data);
  }

  /** The start of the app waits only for the first part of a long list. */
  protected loadLocalData(): Promise<void> {
    const isStart = this.data$.value === this.dao.empty;
    return new Promise((resolve, reject) => {
      this.reload(isStart ? resolve : undefined).then(resolve, reject);
    });
  }

  /** Resolves when everything is read and published. With `onFirstPart` the first part is published before. */
  protected async reload(onFirstPart?: () => void): Promise<void> {
    this.logger.log(this.serviceName, `- Load local ${this.dataName}`);
    const load = this.dao.load(
      onFirstPart &&
        ((data) => {
          this.publishLoaded(load, data);
          onFirstPart();
        }),
    );
    this.latestLoad = load;
    this.publishLoaded(load, await load);
  }

  /** Whoever publishes newer data waits for this: what a running load still reads would replace them. */
  protected async loaded(): Promise<void> {
    await this.latestLoad?.catch(() => undefined);
  }

  /** Drops what was read before the data were cleared or read anew. */
  private publishLoaded(load: Promise<T>, data: T): void {
    if (load === this.latestLoad) this.publish(data);
  }
}
