import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneFileView } from './phone-file-view';
import { WebFileView } from './web-file-view';

/** Lets pages show pictures out of the app's file areas. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneFileView() : new WebFileView()),
})
export abstract class FileView {
  /** An address that an image element can load, for a file's platform URI. */
  abstract addressOf(uri: string): Promise<string>;
}
