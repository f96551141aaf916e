/*
 * Copies a delivered picture into the persistent data directory, records the copy as the
 * interrupted photo and then, where allowed, passes it through the photo editor. `takeOver` runs
 * the whole path, `finish` only the part after the copying. `edit` tells its result by object
 * identity: the object it was given means that nothing changed, a new object means that there is
 * now a second file. `finish` relies on this to move the record to the new file and delete the old
 * one.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppParameter } from '../../_model/app-parameter';
import type { KEZImage } from '../../_model/kez-image';
import { CAMERA_ERROR_MESSAGES } from '../../_platform/camera/camera-error';
import { PhotoEditor } from '../../_platform/photo-editor/photo-editor';
import { messageOf } from '../../_util/functions/error-details';
import { AlertService } from '../alert/alert.service';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { FileManagerService } from '../file-manager/file-manager.service';
import { LoadingService } from '../loading/loading.service';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { InterruptedPhoto } from './interrupted-photo';

const NAME = 'PhotoIntake';
/**
 * Compared in full with the message of the editor's error. With any other wording `edit` only logs
 * the failure and shows no alert.
 */
const PHOTOS_APP_NOT_INSTALLED_ERROR = 'Photos app not installed';
const NOT_INSTALLED_TEXTS = 'SERVICE.IMAGESERVICE.ERRORS.GOGGLE-PHOTOS-NOT-INSTALLED';

/** Makes what a camera or scanner delivers a photo of the app: a data file, edited if the user likes. */
@Injectable({ providedIn: 'root' })
export class PhotoIntake {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly parameters: AppParameterService,
    private readonly files: FileManagerService,
    private readonly loadingService: LoadingService,
    private readonly alertService: AlertService,
    private readonly editor: PhotoEditor,
    private readonly interrupted: InterruptedPhoto,
  ) {}

  /** The photo counts as interrupted until `InterruptedPhoto.handedOver`. */
  async takeOver(image: KEZImage, allowEdit: boolean): Promise<KEZImage> {
    await this.loadingService.showLoading();
    let taken: KEZImage;
    // When copying or recording fails, the loading indicator is still dismissed and the error goes
    // to the caller; `finish` is not reached, so no editor opens.
    try {
      taken = { filePath: await this.copy(image), exif: image.exif };
      // Awaited before `finish` opens the editor: if the app is closed behind it,
      // `InterruptedPhoto.offer` can still find the unedited copy.
      await this.interrupted.keep(taken);
    } finally {
      await this.loadingService.dismissLoading();
    }
    return this.finish(taken, allowEdit);
  }

  /** For a photo that is a data file already. */
  async finish(image: KEZImage, allowEdit: boolean): Promise<KEZImage> {
    if (!allowEdit) return image;
    const edited = await this.edit(image);
    // Compares objects, not paths. If `edit` returned a mere clone of an unchanged image, the code
    // below would delete the file that the clone still names.
    if (edited === image) return image;
    // Recorded before the old file is deleted, so that an interruption between the two steps
    // leaves a record whose file exists.
    await this.interrupted.keep(edited);
    // Nothing names it any more.
    if (image.filePath) await this.files.deleteDataFile(image.filePath);
    return edited;
  }

  /** Gives the data file's path. */
  async copy(image: KEZImage): Promise<string> {
    const path = await this.files.copyFileToPersistentDataDirectory(image);
    // An empty path counts as a failed copy. From `takeOver` the error reaches the caller; from
    // `edit` it is caught there and the unedited photo stays.
    if (!path) throw new Error(CAMERA_ERROR_MESSAGES.LOADING_ERROR);
    return path;
  }

  /** Never fails: the photo then stays as it is. */
  async edit(image: KEZImage): Promise<KEZImage> {
    const parameters = this.parameters.appParameters$.value ?? new AppParameter();
    const isAllowed = parameters.getBooleanParameter('kezmc.service.imageservice.allow-editing', true);
    if (!isAllowed) return image;
    if (!image.filePath) {
      this.logger.warn(NAME, '- Edit image only works with a filepath available');
      return image;
    }
    try {
      const { editImagePath } = await this.editor.plugin.startPhotoEdit({ imagePath: image.filePath });
      // No path, or the path that was sent, means there is no new file: sent `a.jpg`, returned
      // `a.jpg`, and `finish` gets its own object back and deletes nothing.
      if (!editImagePath || editImagePath === image.filePath) return image;
      // Requests know the app's files by their names, and the editor names its own.
      const filePath = await this.files.getPersistentDataFileUri(editImagePath);
      // The spread carries `exif` over from the unedited photo; only the path is replaced.
      return { ...image, filePath: await this.copy({ filePath }) };
    } catch (error) {
      const message = messageOf(error);
      this.logger.warn(NAME, '- could not edit image:', message);
      if (message === PHOTOS_APP_NOT_INSTALLED_ERROR) await this.tellOfMissingApp();
      return image;
    }
  }

  private async tellOfMissingApp(): Promise<void> {
    const text = (key: string) => loadedText(this.translate, `${NOT_INSTALLED_TEXTS}.${key}`);
    await this.alertService.show({
      title: await text('TITLE'),
      message: await text('MESSAGE'),
      cancel: await text('ABORT'),
    });
  }
}
