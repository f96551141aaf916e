import { WebPlugin } from '@capacitor/core';
import { Directory, Filesystem } from '@capacitor/filesystem';
import type { NOXDownloaderPlugin, QueueDownloadOptions } from './definitions';

export class NOXDownloaderWeb extends WebPlugin implements NOXDownloaderPlugin {
  /** Documents keep the keys of earlier runs, so counting must not begin at the same number each time. */
  private nextKey = 10_000 + Math.floor(Math.random() * 10_000);

  async queueDownload(options: QueueDownloadOptions): Promise<{ downloadKey: number }> {
    const downloadKey = this.nextKey++;
    void this.download(options).then(
      () => this.notifyListeners('CAPDownloaderDownloadFinished', { downloadKey }),
      (failure: unknown) => {
        const error = (failure instanceof Error && failure.message) || 'Unknown error';
        this.notifyListeners('CAPDownloaderDownloadError', { downloadKey, error });
      },
    );
    return { downloadKey };
  }

  /** Not by the file system's own download, which stores the page of a refused request as if it were the file. */
  private async download({ directory, name, address, headers, body }: QueueDownloadOptions): Promise<void> {
    const response = await fetch(address, { method: 'POST', headers, body });
    if (!response.ok) throw new Error(`The server answered ${response.status}`);
    const data = await response.blob();
    if (!/\.html?$/i.test(name) && (await isWebPage(data)))
      throw new Error('A web page came in place of the file');
    // Downloads that create the missing folder while they write get in each other's way; it may exist already.
    await Filesystem.mkdir({ path: directory, directory: Directory.Cache, recursive: true }).catch(() => {});
    await Filesystem.writeFile({ path: `${directory}/${name}`, directory: Directory.Cache, data });
  }
}

/** A hotspot or a proxy answers so, with a good status. */
async function isWebPage(data: Blob): Promise<boolean> {
  return /^\s*<(!doctype html|html)/i.test(await data.slice(0, 100).text());
}
