import { Injectable } from '@angular/core';
import { Mutex } from 'async-mutex';
import {
  ExtFile,
  ExtFileDownload,
  ExtFileDownloadStatus,
  ExtFileSyncType,
  ExtFileTypeSysCode,
} from '../../_model/ext-file';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { DownloadArea } from '../../_platform/download-area/download-area';
import { ShareSheet } from '../../_platform/share-sheet/share-sheet';
import { SHARE_CANCELED } from '../../_platform/share-sheet/share-canceled';
import { messageOf } from '../../_util/functions/error-details';
import { sharedNextRun } from '../../_util/functions/shared-next-run';
import { DownloadService } from '../data/download.service';
import { IdIndex } from '../data/id-index';
import { StoredDataService } from '../data/stored-data.service';
import { FileManagerService, FOLDER_EXTFILES, FOLDER_TEMP } from '../file-manager/file-manager.service';
import { LoggingService } from '../logging/logging.service';
import { Syncable } from '../sync/syncable';
import { ExtFileDownloader } from './ext-file-downloader';
import { ExtFileError } from './ext-file-error';
import { ExtFilesDaoService } from './ext-files-dao.service';
import { ExtFilesService } from './ext-files.service';

const STATUS = ExtFileDownloadStatus;

@Injectable({ providedIn: 'root' })
export class ExtFilesZivadOervice extends StoredDataService<ExtFile[]> implements ExtFilesService, Syncable {
  readonly serviceName = 'ExtFilesZivadOervice';
  readonly extFiles$ = this.data$;
  protected readonly dataName = 'ExtFiles';

  private readonly byId = new IdIndex(this.extFiles$);
  /** Download states that are not stored yet, by server id. */
  private readonly newStates = new Map<number, ExtFileDownload>();
  /**
   * The copies of versions that the server has replaced. The list has these until it is read anew, and they may still be
   * downloaded: what becomes of that is no state of the new version.
   */
  private readonly replaced = new Set<string>();
  private readonly automaticDownloads = new Mutex();
  /** The list before the synchronisation. */
  private temporaryExtFiles: readonly ExtFile[] = [];
  private isStarted = false;

  constructor(
    logger: LoggingService,
    protected override readonly dao: ExtFilesDaoService,
    private readonly downloads: DownloadService,
    private readonly downloader: ExtFileDownloader,
    private readonly fileManager: FileManagerService,
    private readonly downloadArea: DownloadArea,
    private readonly shareSheet: ShareSheet,
  ) {
    super(logger, dao);
    downloader.earlierEnd$.subscribe(({ downloadKey, isFinished }) =>
      this.inBackground(async () => {
        await this.loaded();
        const file = this.extFiles$.value.find((listed) => String(listed.downloadKey) === downloadKey);
        if (file) await this.settleDownload(file, isFinished);
      }),
    );
  }

  getExtFilesForId(id: KEZObjectId | undefined): ExtFile[] {
    return id?.kezId ? this.extFiles$.value.filter((file) => isOwnedBy(file, id)) : [];
  }

  getPhotoDocuExtFilesForId(id: KEZObjectId | undefined): ExtFile[] {
    // The server has none of an object that only this device has.
    if (!id?.kezId) return [];
    const photos = this.extFiles$.value.filter(
      ({ extfiletypesyscode }) => extfiletypesyscode === `${ExtFileTypeSysCode.PHOTODOC}`,
    );
    return id.objRef === 'kez/Pin'
      ? photos.filter(({ pin }) => pin && pin.id.kezId === id.kezId)
      : photos.filter((file) => isOwnedBy(file, id));
  }

  getExtFileById(id: KEZObjectId | undefined): ExtFile | undefined {
    return this.byId.find(id);
  }

  getExtFileByExtFileId(extFileId: string | undefined): ExtFile | undefined {
    return extFileId ? this.extFiles$.value.find(({ extfileid }) => extfileid === extFileId) : undefined;
  }

  async downloadExtFileManual(extFile: ExtFile): Promise<void> {
    if (extFile.synctype === `${ExtFileSyncType.NEVER}`) return this.setState(extFile, STATUS.NOT_AVAILABLE);
    if (!extFile.hasSafeFileName) return this.setState(extFile, STATUS.FAILED_DOWNLOAD);
    const name = extFile.localFileName;
    await this.fileManager.deleteExtFile(name);
    const request = await this.downloader.requestFor(extFile.id.kezId);
    const downloadKey = await this.downloader
      .queue(FOLDER_EXTFILES, name, request, {
        onProgress: () => this.inBackground(() => this.markRunning(extFile)),
        onEnd: (isFinished) => this.inBackground(() => this.settleDownload(extFile, isFinished)),
      })
      .catch((error: unknown) => {
        this.logger.error(this.serviceName, '- Downloader Error', error);
        return undefined;
      });
    await this.setState(extFile, downloadKey ? STATUS.DOWNLOADING : STATUS.FAILED_DOWNLOAD, downloadKey);
  }

  async downloadTempFile(extFileId: number, tempFileName: string): Promise<boolean> {
    const request = await this.downloader.requestFor(extFileId);
    return new Promise((resolve, reject) => {
      this.downloader.queue(FOLDER_TEMP, tempFileName, request, { onEnd: resolve }).catch(reject);
    });
  }

  async checkDownloadedAndUpdate(extFile: ExtFile | undefined): Promise<boolean> {
    if (!extFile) return false;
    const isPresent = await this.isPresent(extFile);
    const wasPresent = extFile.downloadStatus === STATUS.DOWNLOADED;
    if (isPresent && !wasPresent) await this.setState(extFile, STATUS.DOWNLOADED, extFile.downloadKey);
    if (!isPresent && wasPresent) {
      const isForbidden = extFile.synctype === `${ExtFileSyncType.NEVER}`;
      const status = isForbidden ? STATUS.NOT_AVAILABLE : STATUS.NOT_DOWNLOADED;
      await this.setState(extFile, status, extFile.downloadKey);
    }
    return isPresent;
  }

  async deleteExtFileLocally(extFile: ExtFile): Promise<void> {
    await this.deleteCopy(extFile);
    await this.setState(extFile, extFile.hasSafeFileName ? STATUS.DELETED : STATUS.FAILED_DOWNLOAD);
  }

  async shareExtFile(extFile: ExtFile): Promise<void> {
    try {
      const uri = await this.fileManager.getExtFileUri(extFile.localFileName);
      const app = await this.shareSheet.share({ title: extFile.label, uri });
      this.logger.log(this.serviceName, '- shared with', app);
    } catch (error) {
      if (messageOf(error) === SHARE_CANCELED) {
        this.logger.log(this.serviceName, 'Share was canceled');
        return;
      }
      this.logger.error(this.serviceName, 'Could not share extfile', extFile.id.kezId, error);
      throw new Error(ExtFileError.COULD_NOT_SHARE, { cause: error });
    }
  }

  async checkAndDownloadExtFiles(extFiles: readonly ExtFile[] = this.extFiles$.value): Promise<void> {
    if (extFiles.every(({ downloadStatus }) => downloadStatus)) return;
    const copies = await this.fileManager.getExtFileNames();
    const unsettled = extFiles
      .flatMap((file) => this.current(file) ?? [])
      .filter((file) => !file.downloadStatus);
    const isMissing = (file: ExtFile) =>
      file.synctype === `${ExtFileSyncType.ALWAYS}` && !copies.has(file.localFileName);
    // Their states are stored together.
    await Promise.all(
      unsettled
        .filter((file) => !isMissing(file))
        .map((file) =>
          this.setState(file, copies.has(file.localFileName) ? STATUS.DOWNLOADED : STATUS.NOT_DOWNLOADED),
        ),
    );
    const missing = unsettled.filter(isMissing);
    for (const file of missing)
      await this.automaticDownloads.runExclusive(async () => {
        await this.downloader.whenFree();
        const listed = this.current(file);
        // The user or another check may have been faster.
        if (listed && !listed.downloadStatus)
          await this.orFailed(listed, () => this.downloadExtFileManual(listed));
      });
  }

  override async initializeCompleted(): Promise<void> {
    this.inBackground(async () => {
      if (!this.isStarted && this.downloadArea.endsWithApp) await this.settleCutOffDownloads();
      this.isStarted = true;
      await this.checkAndDownloadExtFiles();
    });
  }

  async presync(): Promise<void> {
    await this.loaded();
    this.temporaryExtFiles = this.extFiles$.value;
  }

  async sync(): Promise<void> {
    if (!this.downloads.isSignedIn) return;
    try {
      await this.receiveList();
      await this.reload();
      await this.loaded();
    } catch (error) {
      this.isBehind = true;
      this.logger.error(this.serviceName, 'loadRemoteExtFiles - Error downloading ExtFiles: ', error);
      throw error;
    }
    this.inBackground(() => this.checkAndDownloadExtFiles());
  }

  async postsync(): Promise<void> {
    return;
  }

  override async reset(): Promise<void> {
    await super.reset();
    await this.fileManager.deleteAllExtFiles();
    await this.reload();
  }

  override async clear(): Promise<void> {
    await super.clear();
    await this.fileManager.deleteAllExtFiles();
  }

  /** Each page is stored before the next one is requested. */
  private async receiveList(): Promise<void> {
    const earlier = new Map(this.temporaryExtFiles.map((file) => [file.id.kezId, file]));
    for await (const { records } of this.downloads.fetchPages({ endpoint: 'syncextfiles', data: {} })) {
      const page = await this.dao.fromServer(records);
      const outdated = page.flatMap((file) => {
        const old = earlier.get(file.id.kezId);
        return old && old.localFileName !== file.localFileName ? old : [];
      });
      const cleared = outdated.map((old) => this.setState(old, undefined));
      for (const old of outdated) this.replaced.add(old.localFileName);
      for (const file of page) this.replaced.delete(file.localFileName);
      try {
        await Promise.all(cleared);
        // Before the new description is stored: afterwards nobody would know the name of the old copy.
        await Promise.all(outdated.map((old) => this.deleteCopy(old)));
        await this.dao.save(page);
      } catch (error) {
        // They are still what the device knows.
        for (const old of outdated) this.replaced.delete(old.localFileName);
        throw error;
      }
      for (const file of page) earlier.delete(file.id.kezId);
    }
    const gone = [...earlier.values()];
    await Promise.all(gone.map((file) => this.deleteCopy(file)));
    await this.dao.delete(gone);
  }

  private async settleCutOffDownloads(): Promise<void> {
    const cutOff = this.extFiles$.value.filter(
      ({ downloadStatus, downloadKey }) =>
        downloadStatus === STATUS.DOWNLOADING && !this.downloader.isFollowed(downloadKey),
    );
    await Promise.all(cutOff.map((file) => this.settleDownload(file, true)));
  }

  private async settleDownload(file: ExtFile, isFinished: boolean): Promise<void> {
    const listed = this.current(file);
    // The server has replaced or withdrawn it meanwhile.
    if (!listed) return this.deleteCopy(file);
    const isPresent = isFinished && (await this.isPresent(file));
    const { downloadKey } = this.newStates.get(Number(file.id.kezId)) ?? listed;
    await this.setState(listed, isPresent ? STATUS.DOWNLOADED : STATUS.FAILED_DOWNLOAD, downloadKey);
  }

  private async markRunning(file: ExtFile): Promise<void> {
    const listed = this.current(file);
    if (listed && listed.downloadStatus !== STATUS.DOWNLOADING)
      await this.setState(listed, STATUS.DOWNLOADING, file.downloadKey);
  }

  /** The file as it is listed now, unless it has another version. */
  private current(file: ExtFile): ExtFile | undefined {
    const listed = this.getExtFileById(file.id);
    const name = file.localFileName;
    return listed?.localFileName === name && !this.replaced.has(name) ? listed : undefined;
  }

  private async isPresent(file: ExtFile): Promise<boolean> {
    return file.hasSafeFileName && (await this.fileManager.extFileExists(file.localFileName));
  }

  private async deleteCopy(file: ExtFile): Promise<void> {
    if (file.hasSafeFileName) await this.fileManager.deleteExtFile(file.localFileName);
  }

  private async orFailed(file: ExtFile, work: () => Promise<void>): Promise<void> {
    try {
      await work();
    } catch (error) {
      this.logger.error(this.serviceName, 'checkAndDownloadExtFiles failed for file:', file.label, error);
      this.inBackground(() => this.setState(file, STATUS.FAILED_DOWNLOAD));
    }
  }

  /** Ends when the state is stored and published. Of two states of a file the later one stays. */
  private async setState(
    file: ExtFile,
    downloadStatus: ExtFileDownloadStatus | undefined,
    downloadKey?: ExtFile['downloadKey'],
  ): Promise<void> {
    if (!this.replaced.has(file.localFileName)) {
      file.downloadStatus = downloadStatus;
      file.downloadKey = downloadKey;
      this.newStates.set(Number(file.id.kezId), { downloadStatus, downloadKey });
    }
    await this.storeStates();
  }

  private readonly storeStates = sharedNextRun(async () => {
    const states = new Map(this.newStates);
    this.newStates.clear();
    await this.dao.updateDownloads(states);
    await this.publishChange((files) =>
      files.map((file) => {
        const state = states.get(Number(file.id.kezId));
        return state ? file.withDownload(state) : file;
      }),
    );
  });

  private inBackground(work: () => Promise<void>): void {
    work().catch((error: unknown) =>
      this.logger.error(this.serviceName, '- could not keep the state of a file', error),
    );
  }
}

function isOwnedBy({ ownerid, objref }: ExtFile, id: KEZObjectId): boolean {
  return ownerid === id.kezId && objref === id.objRef;
}
