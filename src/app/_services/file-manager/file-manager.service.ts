import { Injectable } from '@angular/core';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { blobToBase64 } from '../../_util/blob-to-base64';

/** The app's one access to the device's file system. */
@Injectable({ providedIn: 'root' })
export class FileManagerService {
  async cacheFileBase64(name: string, base64: string): Promise<void> {
    await Filesystem.writeFile({ path: name, data: base64, directory: Directory.Cache });
  }

  async getCachedFileBase64(name: string): Promise<string> {
    const { data } = await Filesystem.readFile({ path: name, directory: Directory.Cache });
    return data instanceof Blob ? blobToBase64(data) : data;
  }
}
