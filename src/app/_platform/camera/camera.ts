import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { KEZImage } from '../../_model/kez-image';
import { PhoneCamera } from './phone-camera';
import { WebCamera } from './web-camera';

export interface PickOptions {
  /** 0 allows any number. A browser and old phones let the user pick more all the same. */
  limit: number;
  /** Pixels into which a phone scales the photos; absent: no bound. */
  width?: number | undefined;
  height?: number | undefined;
}

/**
 * Photos from the camera and the device's gallery. Each is a file of its own that the app may delete. Failures carry
 * one of the `CAMERA_ERROR_MESSAGES`, or another text where something unforeseen happened.
 */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneCamera() : new WebCamera()),
})
export abstract class Camera {
  /** A browser opens nothing, and says nothing, when the user's last tap is some seconds old. */
  abstract readonly isTapNeeded: boolean;
  abstract takePhoto(saveToGallery: boolean): Promise<KEZImage>;
  abstract pickPhoto(saveToGallery: boolean): Promise<KEZImage>;
  abstract pickPhotos(options: PickOptions): Promise<KEZImage[]>;
  /** The photo for which the phone closed the app behind the camera; it is given once. */
  abstract takeRestoredPhoto(): Promise<KEZImage | undefined>;
}
