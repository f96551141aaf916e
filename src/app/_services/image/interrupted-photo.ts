import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { KEZImage } from '../../_model/kez-image';
import { Camera } from '../../_platform/camera/camera';
import { AlertService } from '../alert/alert.service';
import { FileManagerService } from '../file-manager/file-manager.service';
import { LoggingService } from '../logging/logging.service';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import type { DbTarget } from '../persistence/db-target';
import { loadedText } from '../texts/texts';

const NAME = 'InterruptedPhoto';
const KEY = 'interruptedphoto';
const TEXTS = 'SERVICE.IMAGESERVICE.INTERRUPTED-PHOTO';

/**
 * The photo that no screen has received yet. Phones close the app behind the camera or the photo editor when they
 * need its memory; the user then gets the photo with the next one that they want to take.
 */
@Injectable({ providedIn: 'root' })
export class InterruptedPhoto {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly store: CommittedKeyValuesService,
    private readonly files: FileManagerService,
    private readonly camera: Camera,
    private readonly alertService: AlertService,
  ) {}

  /** To be called once the photo is a data file, and before anything else is opened. */
  async keep(image: KEZImage): Promise<void> {
    await this.store.store(KEY, image);
  }

  /** @param within the transaction that stores the photo elsewhere: it is never in both places, nor in none */
  async handedOver(within?: DbTarget): Promise<void> {
    await this.store.store(KEY, undefined, within);
  }

  /** The photo, if there is one and the user wants it. */
  async offer(): Promise<KEZImage | undefined> {
    try {
      const image = await this.find();
      if (!image?.filePath) return undefined;
      if (await this.isWanted()) return image;
      await this.handedOver();
      await this.files.deleteDataFile(image.filePath);
    } catch (error) {
      // Also after a reset, which deletes the file. It must not keep anybody from taking a new photo.
      this.logger.warn(NAME, '- the interrupted photo is lost', error);
      await this.handedOver();
    }
    return undefined;
  }

  private async find(): Promise<KEZImage | undefined> {
    const fromCamera = await this.camera.takeRestoredPhoto();
    if (fromCamera) {
      const filePath = await this.files.copyFileToPersistentDataDirectory(fromCamera);
      await this.keep({ filePath, exif: fromCamera.exif });
    }
    const image = await this.store.load<KEZImage>(KEY);
    if (image?.filePath) await this.files.readFileFromPersistentDataDirectory(image.filePath);
    return image;
  }

  private async isWanted(): Promise<boolean> {
    const [title, message, use, discard] = await Promise.all(
      ['TITLE', 'MESSAGE', 'USE', 'DISCARD'].map((key) => loadedText(this.translate, `${TEXTS}.${key}`)),
    );
    return new Promise((resolve, reject) => {
      this.alertService
        .show({
          title: title ?? '',
          message,
          confirm: use,
          onConfirm: () => resolve(true),
          onCancel: () => resolve(false),
          backdropDismiss: false,
          cancel: discard,
        })
        .catch(reject);
    });
  }
}
