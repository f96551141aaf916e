import { Filesystem } from '@capacitor/filesystem';
import { blobToBase64 } from '../../_util/blob-to-base64';
import type { FileView } from './file-view';

/** A browser keeps the files in a database, which no address leads into. */
export class WebFileView implements FileView {
  async addressOf(uri: string): Promise<string> {
    const { data } = await Filesystem.readFile({ path: uri });
    return `data:image/jpg;base64,${data instanceof Blob ? await blobToBase64(data) : data}`;
  }
}
