import { Injectable } from '@angular/core';
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem';
import type { KEZImage } from '../../_model/kez-image';
import { DownloadArea } from '../../_platform/download-area/download-area';
import { blobToBase64 } from '../../_util/blob-to-base64';
import { base64ToBytes } from '../../_util/functions/base64-to-bytes';
import { isDict, toText } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import type { Resetable } from '../reset/resetable';

/** Photos that the app has taken over, in the app-data directory. */
export const FOLDER_DATAFILES = 'datafiles';
/** What users signed, in the external directory. */
export const FOLDER_SIGNATURES = 'signatures';
/** The images that go with forms, in the external directory. */
export const FOLDER_SCREENSHOTS = 'formscreenshots';
/** Downloaded documents. */
export const FOLDER_EXTFILES = 'extFiles';
/** Downloads that are looked at once. */
export const FOLDER_TEMP = 'temp';

/** The message of a failure that means a missing file; callers compare it. */
export const FILE_NOT_FOUND_ERR = 'File does not exist';

interface Place {
  path: string;
  directory: Directory;
}

/**
 * The app's one access to the device's file system. Paths also come from server records and stored forms: one that
 * is absolute or leaves its folder counts as a missing file.
 */
@Injectable({ providedIn: 'root' })
export class FileManagerService implements Resetable {
  readonly serviceName = 'FileManagerService';
  private lastDataFileTime = 0;

  constructor(
    private readonly logger: LoggingService,
    private readonly downloads: DownloadArea,
  ) {}

  // Text files of the screens

  /**
   * Gives the path for `getFile`.
   * @param name of a file that is to be sent: the current time in milliseconds with an ending, see `fileReference`
   */
  async saveFile(folder: string, name: string, text: string): Promise<string> {
    const place = inside(`${folder}/${name}`, Directory.External);
    await this.mkdir(folder);
    await Filesystem.writeFile({ ...place, data: text, encoding: Encoding.UTF8, recursive: true });
    return place.path;
  }

  async getFile(path: string): Promise<string> {
    return toText(await read(inside(path, Directory.External), Encoding.UTF8));
  }

  async deleteFile(path: string): Promise<void> {
    await this.delete(path, Directory.External, 'Could not delete file', 'skip as it is only a cleanup call');
  }

  // Any file, by its full path or address; never hand in one that came from outside

  readFullFilePath(path: string): Promise<string | Blob> {
    return read({ path });
  }

  async getFileBlob(path: string): Promise<ArrayBuffer> {
    return this.base64ToArrayBuffer(await read({ path }));
  }

  // Data files

  /** Gives the path for the other data-file operations. The source is deleted: hand in a copy, no original. */
  async copyFileToPersistentDataDirectory(
    image: Pick<KEZImage, 'filePath' | 'webPath' | 'format'>,
  ): Promise<string | undefined> {
    const { filePath, webPath, format } = image;
    if (filePath) {
      const path = await this.newDataFile(lastSegment(filePath));
      await Filesystem.copy({ from: filePath, to: path, toDirectory: Directory.Data });
      Filesystem.deleteFile({ path: filePath }).catch((error: unknown) =>
        this.logger.log(this.serviceName, '- the source of a copied photo stays', error),
      );
      return path;
    }
    if (webPath) {
      const path = await this.newDataFile(lastSegment(webPath) + (format ? `.${format}` : ''));
      const response = await fetch(webPath);
      if (!response.ok) throw new Error(`The photo could not be read: status ${response.status}`);
      const data = await blobToBase64(await response.blob());
      await Filesystem.writeFile({ path, directory: Directory.Data, data });
      // Ends when the browser has really stored it, and fails when there was no space: the write tells neither.
      await Filesystem.stat({ path, directory: Directory.Data });
      URL.revokeObjectURL(webPath);
      return path;
    }
    this.logger.warn(
      this.serviceName,
      'copyFileToPersistentDataDirectory called with image without filePath or webPath',
    );
    return undefined;
  }

  async readFileFromPersistentDataDirectory(path: string): Promise<string> {
    return asBase64(await read(inside(path, Directory.Data)));
  }

  async dataFileExists(path: string): Promise<boolean> {
    try {
      await Filesystem.stat(inside(path, Directory.Data));
      return true;
    } catch {
      return false;
    }
  }

  async getPersistentDataFileUri(path: string): Promise<string> {
    return (await Filesystem.getUri(inside(path, Directory.Data))).uri;
  }

  async deleteDataFile(path: string): Promise<void> {
    await this.delete(path, Directory.Data, 'could not delete file');
  }

  // Downloaded documents and temporary downloads, by their local names

  async getExtFileUri(name: string): Promise<string> {
    return (await Filesystem.getUri(this.downloaded(FOLDER_EXTFILES, name))).uri;
  }

  async getTempFileUri(name: string): Promise<string> {
    return (await Filesystem.getUri(this.downloaded(FOLDER_TEMP, name))).uri;
  }

  async getExtFileBlob(name: string): Promise<ArrayBuffer> {
    return this.base64ToArrayBuffer(await read(this.downloaded(FOLDER_EXTFILES, name)));
  }

  async getTempFileBlob(name: string): Promise<ArrayBuffer> {
    return this.base64ToArrayBuffer(await read(this.downloaded(FOLDER_TEMP, name)));
  }

  async getExtFileBase64(name: string): Promise<string> {
    return asBase64(await read(this.downloaded(FOLDER_EXTFILES, name)));
  }

  async deleteExtFile(name: string): Promise<void> {
    await this.deleteDownloaded(FOLDER_EXTFILES, name);
  }

  async deleteTempFile(name: string): Promise<void> {
    await this.deleteDownloaded(FOLDER_TEMP, name);
  }

  /** False for an empty file, too: a download that was cut off leaves one. */
  async extFileExists(name: string): Promise<boolean> {
    try {
      const { type, size } = await Filesystem.stat(this.downloaded(FOLDER_EXTFILES, name));
      return type === 'file' && size > 0;
    } catch {
      this.logger.log(
        this.serviceName,
        '- Could not read file or directory of file -> File does not exist.',
        name,
      );
      return false;
    }
  }

  /** The names of all for which `extFileExists` is true. */
  async getExtFileNames(): Promise<ReadonlySet<string>> {
    try {
      const folder = { path: this.downloads.prefix + FOLDER_EXTFILES, directory: this.downloads.directory };
      const { files } = await Filesystem.readdir(folder);
      return new Set(files.filter(({ type, size }) => type === 'file' && size > 0).map(({ name }) => name));
    } catch (error) {
      this.logger.log(this.serviceName, '- nothing was downloaded yet', error);
      return new Set();
    }
  }

  async deleteAllExtFiles(): Promise<void> {
    const folder = { path: this.downloads.prefix + FOLDER_EXTFILES, directory: this.downloads.directory };
    await this.deleteAll(folder, (name) => this.deleteExtFile(name));
  }

  // Cached images

  async cacheFileBase64(name: string, base64: string): Promise<void> {
    await Filesystem.writeFile({ ...inside(name, Directory.Cache), data: base64 });
  }

  async getCachedFileBase64(name: string): Promise<string> {
    return asBase64(await read(inside(name, Directory.Cache)));
  }

  // Others

  async mkdir(folder: string, directory = Directory.External): Promise<void> {
    try {
      await Filesystem.mkdir({ ...inside(folder, directory), recursive: true });
    } catch (error) {
      // Mostly because it is there already.
      this.logger.log(this.serviceName, '- Unable to make directory at', folder, error);
    }
  }

  async base64ToArrayBuffer(content: string | Blob): Promise<ArrayBuffer> {
    if (content instanceof Blob) return content.arrayBuffer();
    return base64ToBytes(content).buffer;
  }

  async reset(): Promise<void> {
    await this.deleteAllOwnFiles();
  }

  async clear(): Promise<void> {
    await this.deleteAllOwnFiles();
  }

  /** What unsent requests and forms named. They are gone, too, so nothing else would delete it. */
  private async deleteAllOwnFiles(): Promise<void> {
    await this.deleteAll({ path: FOLDER_DATAFILES, directory: Directory.Data }, (name) =>
      this.deleteDataFile(`${FOLDER_DATAFILES}/${name}`),
    );
    for (const path of [FOLDER_SIGNATURES, FOLDER_SCREENSHOTS])
      await this.deleteAll({ path, directory: Directory.External }, (name) =>
        this.deleteFile(`${path}/${name}`),
      );
  }

  /** Ends when the files are gone, so that a download started afterwards is not deleted with them. */
  private async deleteAll(folder: Place, deleteOne: (name: string) => Promise<void>): Promise<void> {
    try {
      const { files } = await Filesystem.readdir(folder);
      this.logger.log(this.serviceName, '- delete', files.length, 'files of', folder.path);
      await Promise.all(files.map(({ name }) => deleteOne(name)));
    } catch (error) {
      this.logger.warn(this.serviceName, 'Could not delete all files of', folder.path, error);
    }
  }

  private async delete(path: string, directory: Directory, ...message: string[]): Promise<void> {
    try {
      await Filesystem.deleteFile(inside(path, directory));
    } catch (error) {
      // Each download begins with it, so that no older copy is left.
      if (isMissingFile(error)) this.logger.log(this.serviceName, '- there is nothing to delete at', path);
      else this.logger.warn(this.serviceName, ...message, path, error);
    }
  }

  private async deleteDownloaded(folder: string, name: string): Promise<void> {
    const path = this.downloads.prefix + `${folder}/${name}`;
    await this.delete(path, this.downloads.directory, 'could not delete file at');
  }

  private downloaded(folder: string, name: string): Place {
    return inside(`${this.downloads.prefix}${folder}/${name}`, this.downloads.directory);
  }

  /** Copies of one moment take the next free milliseconds: several picked photos often share their last name. */
  private async newDataFile(sourceName: string): Promise<string> {
    this.lastDataFileTime = Math.max(Date.now(), this.lastDataFileTime + 1);
    const path = `${FOLDER_DATAFILES}/dataFile_${this.lastDataFileTime}_${sourceName}`;
    await this.mkdir(FOLDER_DATAFILES, Directory.Data);
    return path;
  }
}

function inside(path: string, directory: Directory): Place {
  const isAbsolute = /^([\\/]|[a-z][a-z\d+.-]*:\/)/i.test(path);
  if (isAbsolute || path.split(/[\\/]/).includes('..')) throw new Error(FILE_NOT_FOUND_ERR);
  return { path, directory };
}

async function read(
  place: { path: string; directory?: Directory },
  encoding?: Encoding,
): Promise<string | Blob> {
  try {
    return (await Filesystem.readFile(encoding ? { ...place, encoding } : place)).data;
  } catch (error) {
    throw isMissingFile(error) ? new Error(FILE_NOT_FOUND_ERR, { cause: error }) : error;
  }
}

/** The phone sides answer with a code, the browser side with a text. */
function isMissingFile(error: unknown): boolean {
  if (error instanceof Error && error.message.startsWith(FILE_NOT_FOUND_ERR)) return true;
  return isDict(error) && error['code'] === 'OS-PLUG-FILE-0008';
}

async function asBase64(data: string | Blob): Promise<string> {
  return data instanceof Blob ? blobToBase64(data) : data;
}

function lastSegment(path: string): string {
  return path.slice(path.lastIndexOf('/') + 1);
}
