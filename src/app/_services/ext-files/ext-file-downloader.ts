import { Injectable } from '@angular/core';
import { firstValueFrom, Subject } from 'rxjs';
import { type DownloadKey, NOXDownloader } from '../../../../plugins/nox-downloader/src';
import { NOXUtils } from '../../_util/nox-utils';
import { CommunicationService } from '../communication/communication.service';
import type { ServerRequest } from '../communication/server-request';
import { LoggingService } from '../logging/logging.service';
import { ExtFileRemoteActionBuilder } from '../remote-action-builder/builders/ext-file.remote-action-builder';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';

const NAME = 'ExtFileDownloader';

/** So many downloads run before one that nobody asked for joins them: the sign-in in a request does not last long. */
const MOST_DOWNLOADS = 4;
/** A download that takes longer no longer holds up the others. In milliseconds. */
const LONGEST_WAIT = 60_000;

export interface DownloadFollower {
  onProgress?: () => void;
  onEnd: (isFinished: boolean) => void;
}

/** Hands requests for files to the device's downloader, and its events to whoever asked for the file. */
@Injectable({ providedIn: 'root' })
export class ExtFileDownloader {
  /** The end of a download that an earlier run of the app began. */
  readonly earlierEnd$ = new Subject<{ downloadKey: string; isFinished: boolean }>();

  private readonly followers = new Map<string, DownloadFollower>();
  private readonly end$ = new Subject<void>();

  constructor(
    private readonly logger: LoggingService,
    private readonly communication: CommunicationService,
    private readonly builderContext: RemoteActionBuilderContext,
  ) {
    void NOXDownloader.addListener('CAPDownloaderDownloadUpdate', ({ downloadKey }) =>
      this.followers.get(String(downloadKey))?.onProgress?.(),
    );
    void NOXDownloader.addListener('CAPDownloaderDownloadFinished', ({ downloadKey }) =>
      this.end(downloadKey, true),
    );
    void NOXDownloader.addListener('CAPDownloaderDownloadError', ({ downloadKey, error }) => {
      this.logger.warn(NAME, '- download failed', downloadKey, error);
      this.end(downloadKey, false);
    });
  }

  isFollowed(downloadKey: DownloadKey | undefined): boolean {
    return this.followers.has(String(downloadKey));
  }

  async requestFor(extFileId: number | undefined): Promise<ServerRequest> {
    const builder = new ExtFileRemoteActionBuilder(this.builderContext, extFileId);
    return this.communication.getServerRequest(await builder.generateRemoteAction());
  }

  /** The request carries secrets: never log it. */
  async queue(
    directory: string,
    name: string,
    { url, headers, body }: ServerRequest,
    follower: DownloadFollower,
  ): Promise<DownloadKey> {
    const { downloadKey } = await NOXDownloader.queueDownload({
      directory,
      name,
      address: url,
      headers,
      body: JSON.stringify(body),
    });
    // At once: the download may end before the caller hears of its key.
    this.followers.set(String(downloadKey), follower);
    return downloadKey;
  }

  async whenFree(): Promise<void> {
    if (this.followers.size >= MOST_DOWNLOADS)
      await Promise.race([firstValueFrom(this.end$), NOXUtils.wait(LONGEST_WAIT)]);
  }

  private end(downloadKey: DownloadKey, isFinished: boolean): void {
    const key = String(downloadKey);
    const follower = this.followers.get(key);
    this.followers.delete(key);
    if (follower) follower.onEnd(isFinished);
    else this.earlierEnd$.next({ downloadKey: key, isFinished });
    this.end$.next();
  }
}
