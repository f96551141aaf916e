import type { ExtFile, ExtFileDownload } from '../../_model/ext-file';
import { DataDaoService } from '../data/data-dao.service';

/** Saving leaves the download states alone: only the device knows them. */
export abstract class ExtFilesDaoService extends DataDaoService<ExtFile[]> {
  /** @param downloads by server id */
  abstract updateDownloads(downloads: ReadonlyMap<number, ExtFileDownload>): Promise<void>;
  abstract delete(extFiles: readonly ExtFile[]): Promise<void>;
}
