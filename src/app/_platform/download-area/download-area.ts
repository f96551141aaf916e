import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Directory } from '@capacitor/filesystem';

/** Where the downloader puts documents and temporary files. Its native sides know these places, too. */
@Injectable({
  providedIn: 'root',
  useFactory: () =>
    Capacitor.getPlatform() === 'android'
      ? new DownloadArea(Directory.External, 'Documents/')
      : new DownloadArea(Directory.Cache, '', !Capacitor.isNativePlatform()),
})
export class DownloadArea {
  constructor(
    readonly directory: Directory,
    /** Stands before the folder's name. */
    readonly prefix: string,
    /** Whether the end of the app ends its downloads. Phones go on with them, and tell the end at the next start. */
    readonly endsWithApp = false,
  ) {}
}
