import type { BehaviorSubject } from 'rxjs';
import type { ExtFile } from '../../_model/ext-file';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The files that the server keeps for its objects, and the copies of them on this device. */
export abstract class ExtFilesService {
  /** Holds a new object for a file whose download state has changed: look it up again by its id. */
  abstract readonly extFiles$: BehaviorSubject<ExtFile[]>;

  abstract getExtFilesForId(id: KEZObjectId | undefined): ExtFile[];
  /** The photos of an object, or those on a pin. */
  abstract getPhotoDocuExtFilesForId(id: KEZObjectId | undefined): ExtFile[];
  /** Both parts of the id must match exactly; its `objRef` is not compared. */
  abstract getExtFileById(id: KEZObjectId | undefined): ExtFile | undefined;
  /** The PDF of a submitted form has the id that the form's request sent, followed by "_pdf". */
  abstract getExtFileByExtFileId(extFileId: string | undefined): ExtFile | undefined;

  /** Queues the download; the file's state tells how it goes on. */
  abstract downloadExtFileManual(extFile: ExtFile): Promise<void>;
  /** Downloads a file under that name among the temporary files. Gives whether it is there. */
  abstract downloadTempFile(extFileId: number, tempFileName: string): Promise<boolean>;
  /** Gives whether the device has a copy, and corrects the file's state. Ask before opening the file. */
  abstract checkDownloadedAndUpdate(extFile: ExtFile | undefined): Promise<boolean>;
  /** Deletes the device's copy. */
  abstract deleteExtFileLocally(extFile: ExtFile): Promise<void>;
  /** @throws `ExtFileError.COULD_NOT_SHARE`; not when the user cancels */
  abstract shareExtFile(extFile: ExtFile): Promise<void>;
  /** Settles the files that have no state yet: downloads those that the device must always have. */
  abstract checkAndDownloadExtFiles(extFiles?: readonly ExtFile[]): Promise<void>;
}
