export interface QueueDownloadOptions {
  /** Folder in the download area: "extFiles" or "temp". */
  directory: string;
  name: string;
  address: string;
  headers: Record<string, string>;
  /** JSON text. */
  body: string;
}

/** A whole number, never 0; the native sides may send it as decimal text. */
export type DownloadKey = number | string;

export interface DownloadUpdate {
  downloadKey: DownloadKey;
  /** Spelled so by the native sides. */
  progess: number;
}

export interface DownloadFinished {
  downloadKey: DownloadKey;
}

export interface DownloadError {
  downloadKey: DownloadKey;
  error: string;
}

export interface ListenerHandle {
  remove(): Promise<void>;
}

export interface NOXDownloaderPlugin {
  /**
   * Answers at once. The download goes on in the background as a POST request and ends in exactly one finished or
   * error event.
   */
  queueDownload(options: QueueDownloadOptions): Promise<{ downloadKey: DownloadKey }>;
  addListener(
    eventName: 'CAPDownloaderDownloadUpdate',
    callback: (event: DownloadUpdate) => void,
  ): Promise<ListenerHandle>;
  addListener(
    eventName: 'CAPDownloaderDownloadFinished',
    callback: (event: DownloadFinished) => void,
  ): Promise<ListenerHandle>;
  addListener(
    eventName: 'CAPDownloaderDownloadError',
    callback: (event: DownloadError) => void,
  ): Promise<ListenerHandle>;
}
