import { Injectable } from '@angular/core';
import { DomSanitizer, type SafeUrl } from '@angular/platform-browser';
import type { ActionSheetButton } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { isValid, parse } from 'date-fns';
import { barcode, camera, close, image as picture } from 'ionicons/icons';
import { AppParameter } from '../../_model/app-parameter';
import { BASE64_PREFIX, BINARYFILE_PREFIX } from '../../_model/file-reference';
import type { KEZImage } from '../../_model/kez-image';
import { Camera } from '../../_platform/camera/camera';
import { DocumentScanner } from '../../_platform/document-scanner/document-scanner';
import { FileView } from '../../_platform/file-view/file-view';
import { PageCapture } from '../../_platform/page-capture/page-capture';
import { messageOf } from '../../_util/functions/error-details';
import { textMember } from '../../_util/functions/values';
import { NOXUtils } from '../../_util/nox-utils';
import { ActionSheetPresenter } from '../action-sheet/action-sheet-presenter';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { ErrorService } from '../error-handler/error.service';
import { FileManagerService } from '../file-manager/file-manager.service';
import { LoadingService } from '../loading/loading.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { loadedText } from '../texts/texts';
import { ImageServiceError } from './image-service-error';
import { ImageSource, toImageSource } from './image-source';
import { InterruptedPhoto } from './interrupted-photo';
import { PhotoIntake } from './photo-intake';

const NAME = 'ImageService';
const DEFAULT_MAX_SELECT_COUNT = 15;
const BASE64_SRC_PREFRIX = 'data:image/jpg;base64,';
const EXIF_TIME = 'yyyy:MM:dd HH:mm:ss';

const SHEET_TEXTS = 'SERVICE.IMAGESERVICE.IMAGESOURCE';
const SOURCE_ICONS: Readonly<Record<ImageSource, string>> = {
  [ImageSource.Camera]: camera,
  [ImageSource.CameraRoll]: picture,
  [ImageSource.DocumentScanner]: barcode,
};

/**
 * The app's photos. Each that it returns is a data file already, named by `filePath`. Whoever leaves the camera gets
 * the failure "User cancelled photos app".
 */
@Injectable({ providedIn: 'root' })
export class ImageService {
  private readonly acquisitions: Readonly<
    Record<ImageSource, (allowEdit: boolean) => Promise<KEZImage | undefined>>
  > = {
    [ImageSource.Camera]: (allowEdit) => this.takeWithCamera(allowEdit),
    [ImageSource.CameraRoll]: (allowEdit) => this.takeFromCameraRoll(allowEdit),
    [ImageSource.DocumentScanner]: (allowEdit) => this.scanDocument(allowEdit),
  };

  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly parameterService: AppParameterService,
    private readonly actionSheets: ActionSheetPresenter,
    private readonly files: FileManagerService,
    private readonly fileView: FileView,
    private readonly loadingService: LoadingService,
    private readonly errorService: ErrorService,
    private readonly sanitizer: DomSanitizer,
    private readonly pageCapture: PageCapture,
    private readonly camera: Camera,
    private readonly scanner: DocumentScanner,
    private readonly intake: PhotoIntake,
    private readonly interrupted: InterruptedPhoto,
  ) {}

  /** Asks for the source when there are several. Nothing when the user cancels the question or the scanner. */
  getPhotoWithPromt(sources?: readonly ImageSource[], allowEdit?: boolean): Promise<KEZImage | undefined> {
    return this.handOver(this.getKeptPhotoWithPromt(sources, allowEdit));
  }

  /**
   * The same for a caller that stores the photo at once. Until it calls `handedOver`, an app that ends offers the photo
   * again.
   */
  async getKeptPhotoWithPromt(
    sources: readonly ImageSource[] = Object.values(ImageSource),
    allowEdit = false,
  ): Promise<KEZImage | undefined> {
    const usable = sources.filter(
      (source) => this.scanner.isAvailable || source !== ImageSource.DocumentScanner,
    );
    const [only] = usable;
    const image =
      only && usable.length === 1 && !this.camera.isTapNeeded
        ? await this.acquisitions[only](allowEdit)
        : await this.askForSource(usable.length ? usable : [ImageSource.Camera], allowEdit);
    if (!image?.base64String) return image;
    const bound = (side: string) =>
      this.parameters.getNumberParameter(`kezmc.service.imageservice.scaling.${side}`);
    const base64String = await NOXUtils.resizeBase64EncodedImage(
      image.base64String,
      bound('maxwidth'),
      bound('maxheight'),
    );
    return { ...image, base64String };
  }

  /** @param within the transaction that stores the photo of `getKeptPhotoWithPromt` */
  handedOver(within: DbTarget): Promise<void> {
    return this.interrupted.handedOver(within);
  }

  getPhotoFromCamera(allowEdit = false): Promise<KEZImage> {
    return this.handOver(this.takeWithCamera(allowEdit));
  }

  getPhotoFromCameraRoll(allowEdit = false): Promise<KEZImage> {
    return this.handOver(this.takeFromCameraRoll(allowEdit));
  }

  /** Nothing when the scan is cancelled or gives no page. */
  getPhotoByDocumentScanner(allowEdit = false): Promise<KEZImage | undefined> {
    return this.handOver(this.scanDocument(allowEdit));
  }

  /**
   * In the order of the pick; a limit of 0 allows any number. Fails with an `ImageServiceError` when the gallery
   * does. Only a single photo can be edited.
   */
  async getPhotosFromGallery(allowEdit = false, limit?: number): Promise<KEZImage[]> {
    const maximum =
      limit ?? this.parameters.getNumberParameter('photodoc.gallery.selectlimit') ?? DEFAULT_MAX_SELECT_COUNT;
    await this.loadingService.showLoading();
    try {
      const picked = await this.pickPhotos(maximum);
      const wanted = maximum > 0 ? picked.slice(0, maximum) : picked;
      if (wanted.length < picked.length) void this.tellOfLimit(maximum);
      const images = await this.copyAll(wanted);
      const [only] = images;
      return allowEdit && only && images.length === 1 ? [await this.editInBetween(only)] : images;
    } finally {
      await this.loadingService.dismissLoading();
    }
  }

  /** Never fails. */
  async getImageOfContainer(container: HTMLElement): Promise<string | undefined> {
    try {
      const dataUrl = await this.pageCapture.capture(container);
      return dataUrl.split(',')[1] || undefined;
    } catch (error) {
      this.logger.error(NAME, '- getImageOfContainer error', error);
      return undefined;
    }
  }

  async getBase64StringForImageInDataDirectory(
    path: string,
    maxHeight?: number,
    maxWidth?: number,
  ): Promise<string> {
    const content = await this.files.readFileFromPersistentDataDirectory(path);
    if (maxHeight === undefined && maxWidth === undefined) return content;
    return NOXUtils.resizeBase64EncodedImage(content, maxWidth, maxHeight);
  }

  async getSrcStringForImageInDataDirectory(path: string): Promise<string> {
    return this.files.getPersistentDataFileUri(path);
  }

  getFormValueFromKEZImage(image: KEZImage | undefined): string | undefined {
    if (image?.filePath) return BINARYFILE_PREFIX + image.filePath;
    return image?.base64String ? BASE64_PREFIX + image.base64String : undefined;
  }

  async getDisplayableSrcFromFormValue(value: string | undefined): Promise<string | SafeUrl | undefined> {
    if (value?.startsWith(BASE64_PREFIX)) return BASE64_SRC_PREFRIX + value.slice(BASE64_PREFIX.length);
    if (!value?.startsWith(BINARYFILE_PREFIX)) return undefined;
    const uri = await this.getSrcStringForImageInDataDirectory(value.slice(BINARYFILE_PREFIX.length));
    return this.sanitizer.bypassSecurityTrustUrl(await this.fileView.addressOf(uri));
  }

  /** From a comma list of a setting or a form; what it does not know is the camera. */
  getImageSources(list: string | null | undefined): ImageSource[] | undefined {
    if (list == null) return undefined;
    return NOXUtils.csl(list).map(toImageSource);
  }

  private get parameters(): AppParameter {
    return this.parameterService.appParameters$.value ?? new AppParameter();
  }

  private get isSavedToGallery(): boolean {
    return !!this.parameters['photodoc.gallery.save'];
  }

  private async handOver<T extends KEZImage | undefined>(acquisition: Promise<T>): Promise<T> {
    const image = await acquisition;
    if (image) await this.interrupted.handedOver();
    return image;
  }

  private takeWithCamera(allowEdit: boolean): Promise<KEZImage> {
    return this.acquire(allowEdit, () => this.camera.takePhoto(this.isSavedToGallery));
  }

  private takeFromCameraRoll(allowEdit: boolean): Promise<KEZImage> {
    return this.acquire(allowEdit, () => this.camera.pickPhoto(this.isSavedToGallery));
  }

  private scanDocument(allowEdit: boolean): Promise<KEZImage | undefined> {
    return this.acquire(allowEdit, async () => {
      const { isCancelled, filePath } = await this.scanner.scanPage();
      if (filePath && !isCancelled) return { filePath };
      const reason = isCancelled ? 'User cancelled document scan' : 'No Image returned by scanner';
      this.logger.log(NAME, 'getPhotoByDocumentScanner -', reason);
      return undefined;
    });
  }

  /** An interrupted photo comes first, whatever its source: the next one takes its place. */
  private async acquire<T extends KEZImage | undefined>(
    allowEdit: boolean,
    take: () => Promise<T>,
  ): Promise<KEZImage | T> {
    const interrupted = await this.interrupted.offer();
    if (interrupted) return this.intake.finish(interrupted, allowEdit);
    const image = await take();
    return image && this.intake.takeOver(image, allowEdit);
  }

  /** The sheet stays until the source is done, so that the user comes back to it and not to the page. */
  private async askForSource(
    sources: readonly ImageSource[],
    allowEdit: boolean,
  ): Promise<KEZImage | undefined> {
    let acquisition: Promise<KEZImage | undefined> | undefined;
    const button = async (source: ImageSource): Promise<ActionSheetButton> => ({
      text: await loadedText(this.translate, `${SHEET_TEXTS}.${source}`),
      icon: SOURCE_ICONS[source],
      handler: async () => {
        acquisition ??= this.acquisitions[source](allowEdit);
        // The caller hears of a failure below.
        await acquisition.catch(() => undefined);
      },
    });
    await this.actionSheets.present({
      header: await loadedText(this.translate, `${SHEET_TEXTS}.HEADER`),
      backdropDismiss: false,
      buttons: [
        ...(await Promise.all(sources.map(button))),
        { text: await loadedText(this.translate, `${SHEET_TEXTS}.CANCEL`), icon: close, role: 'cancel' },
      ],
    });
    return acquisition;
  }

  private async pickPhotos(limit: number): Promise<KEZImage[]> {
    const bound = (side: string) =>
      this.parameters.getNumberParameter(`kezmc.service.imageservice.external.scaling.${side}`) || undefined;
    const [width, height] = [bound('maxwidth'), bound('maxheight')];
    if (width || height) this.logger.log(NAME, '- Apply external scaling to w:', width, 'h:', height);
    try {
      return await this.camera.pickPhotos({ limit, width, height });
    } catch (error) {
      throw new ImageServiceError(messageOf(error) ?? '');
    }
  }

  /** One after the other: a phone has no memory for many at once. */
  private async copyAll(picked: readonly KEZImage[]): Promise<KEZImage[]> {
    const images: KEZImage[] = [];
    try {
      for (const photo of picked) {
        const filePath = await this.intake.copy(photo);
        images.push({ filePath, exif: photo.exif, timeStampTaken: timeTaken(photo.exif) });
      }
      return images;
    } catch (error) {
      for (const { filePath = '' } of images) await this.files.deleteDataFile(filePath);
      throw error;
    }
  }

  private async editInBetween(image: KEZImage): Promise<KEZImage> {
    await this.loadingService.dismissLoading();
    const edited = await this.intake.edit(image);
    if (edited !== image && image.filePath) await this.files.deleteDataFile(image.filePath);
    await this.loadingService.showLoading();
    return edited;
  }

  private async tellOfLimit(limit: number): Promise<void> {
    const text = await loadedText(this.translate, 'SERVICE.IMAGESERVICE.TOO-MANY-PHOTOS', { limit });
    await this.errorService.showWarningAlert(text);
  }
}

/** A photo without its time, or with an unreadable one, has none. */
function timeTaken(exif: unknown): number | undefined {
  const time = parse(textMember(exif, 'DateTimeOriginal') ?? '', EXIF_TIME, new Date());
  return isValid(time) ? time.getTime() : undefined;
}
