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

  /** A failed download leaves the data empty until the next one. */
  async sync(_apiLevel: APILevel): Promise<void> {
    await this.emptyBeforeDownload();
    if (!this.downloads.isSignedIn) return this.skipDownload();
    try {
      this.logger.log(this.serviceName, `- Load new ${this.dataName} from Kez`);
      const data = await this.download();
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

  protected emptyBeforeDownload(): Promise<void> {
    return this.clear();
  }

  /** What the download's request carries. */
  protected requestData(): RemoteActionData | undefined {
    return undefined;
  }

  /** Downloads and saves. */
  protected async download(): Promise<T> {
    const data = await this.dao.fromServer(await this.downloads.fetch(this.endpoint, this.requestData()));
    await this.dao.save(data);
    return data;
  }

  private skipDownload(): void {
    if (this.whenSignedOut === 'skip') return;
    const error = new Error(`Cannot download ${this.dataName} - user not authenticated`);
    this.logger.error(this.serviceName, error);
    throw error;
  }
}
