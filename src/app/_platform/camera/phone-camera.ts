import { App } from '@capacitor/app';
import {
  CameraDirection,
  CameraResultType,
  CameraSource,
  type GalleryPhoto,
  type ImageOptions,
  type Photo,
  Camera as Plugin,
} from '@capacitor/camera';
import type { KEZImage } from '../../_model/kez-image';
import { isDict, textMember } from '../../_util/functions/values';
import type { Camera, PickOptions } from './camera';

const SINGLE_QUALITY = 90;
const GALLERY_QUALITY = 80;

/**
 * Uses the plugin's earlier calls on purpose. Android's side of their successors (8.2) gives the gallery's own files,
 * which the app would delete, neither scales nor compresses them, and loses a photo when the system closes the app
 * behind the camera.
 */
export class PhoneCamera implements Camera {
  readonly isTapNeeded = false;
  private restored: KEZImage | undefined;

  constructor() {
    void App.addListener('appRestoredResult', ({ pluginId, data }) => {
      const photo: unknown = data;
      const filePath = pluginId === 'Camera' ? textMember(photo, 'path') : undefined;
      if (filePath) this.restored = { filePath, exif: isDict(photo) ? photo['exif'] : undefined };
    });
  }

  takePhoto(saveToGallery: boolean): Promise<KEZImage> {
    return this.getPhoto({ source: CameraSource.Camera, direction: CameraDirection.Rear, saveToGallery });
  }

  pickPhoto(saveToGallery: boolean): Promise<KEZImage> {
    return this.getPhoto({ source: CameraSource.Photos, saveToGallery });
  }

  async pickPhotos({ limit, width, height }: PickOptions): Promise<KEZImage[]> {
    const options = {
      quality: GALLERY_QUALITY,
      presentationStyle: 'fullscreen' as const,
      ...(width ? { width } : {}),
      ...(height ? { height } : {}),
    };
    // Android takes a limit of 1 for none.
    if (limit === 1) return [await this.getPhoto({ ...options, source: CameraSource.Photos })];
    const { photos } = await Plugin.pickImages({ ...options, limit });
    return photos.map(imageOf);
  }

  async takeRestoredPhoto(): Promise<KEZImage | undefined> {
    const photo = this.restored;
    this.restored = undefined;
    return photo;
  }

  private async getPhoto(options: Omit<ImageOptions, 'resultType'>): Promise<KEZImage> {
    const photo = await Plugin.getPhoto({
      quality: SINGLE_QUALITY,
      resultType: CameraResultType.Uri,
      ...options,
    });
    return imageOf(photo);
  }
}

function imageOf({ path, webPath, format, exif }: Photo | GalleryPhoto): KEZImage {
  return { filePath: path, webPath, format, exif: exif as unknown };
}
