import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneShareSheet } from './phone-share-sheet';
import { WebShareSheet } from './web-share-sheet';

export interface SharedFile {
  title: string;
  /** The file's platform URI. */
  uri: string;
}

/** Hands a file to another app that the user chooses. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneShareSheet() : new WebShareSheet()),
})
export abstract class ShareSheet {
  /** Gives the other app's name, where the platform tells it. */
  abstract share(file: SharedFile): Promise<string | undefined>;
}
