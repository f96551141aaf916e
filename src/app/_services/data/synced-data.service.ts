import { RemoteActionData } from '../../_model/remote-action';
import { APILevel } from '../communication/api-level';
import { LoggingService } from '../logging/logging.service';
import { Syncable } from '../sync/syncable';
import { DataDaoService } from './data-dao.service';
import { DownloadService } from './download.service';
import { StoredDataService } from './stored-data.service';

/** Base of a service whose data are replaced by one download at every synchronisation. */
export abstract class SyncedDataService<T> extends StoredDataService<T> implements Syncable {
  protected abstract readonly endpoint: string;
  /** Whether a synchronisation without a signed-in user fails here or goes on without the download. */
  protected abstract readonly whenSignedOut: 'fail' | 'skip';
  /** An older back end has no such data. */
  protected readonly neededLevel: APILevel = APILevel.UNKNOWN;

  constructor(
    logger: LoggingService,
    dao: DataDaoService<T>,
    protected readonly downloads: DownloadService,
  ) {
    super(logger, dao);
  }

  async presync(): Promise<void> {
    return;
  }

  /** The data stay in use until the new ones are complete. */
  async sync(apiLevel: APILevel): Promise<void> {
    if (!this.downloads.isSignedIn) return this.skipDownload();
    if (apiLevel < this.neededLevel) return this.storeNone(apiLevel);
    try {
      this.logger.log(this.serviceName, `- Load new ${this.dataName} from Kez`);
      const data = await this.renew();
      this.publishStored(() => data);
    } catch (error) {
      this.isBehind = true;
      this.logger.error(this.serviceName, `Error downloading ${this.dataName}: `, error);
      throw error;
    }
  }

  async postsync(): Promise<void> {
    return;
  }

  /** What the download's request carries. */
  protected requestData(): RemoteActionData | undefined {
    return undefined;
  }

  /** Puts the new data in the place of the stored ones and gives what is to be published. */
  protected renew(): Promise<T> {
    return this.dao.replace(() => this.download());
  }

  /** Downloads and saves. */
  protected async download(): Promise<T> {
    const data = await this.dao.fromServer(await this.downloads.fetch(this.endpoint, this.requestData()));
    await this.dao.save(data);
    return data;
  }

  private async storeNone(apiLevel: APILevel): Promise<void> {
    this.logger.log(
      this.serviceName,
      `- The back end is too old for ${this.dataName}, its level is`,
      apiLevel,
    );
    await this.clear();
    await this.dao.save(this.dao.empty);
  }

  private skipDownload(): void {
    if (this.whenSignedOut === 'skip') return;
    const error = new Error(`Cannot download ${this.dataName} - user not authenticated`);
    this.logger.error(this.serviceName, error);
    throw error;
  }
}
