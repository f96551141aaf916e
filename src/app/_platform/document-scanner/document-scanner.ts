import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneDocumentScanner } from './phone-document-scanner';
import { WebDocumentScanner } from './web-document-scanner';

export interface DocumentScan {
  isCancelled: boolean;
  /** Of the page's picture, a file that the app may delete. */
  filePath?: string | undefined;
}

/** Photographs a sheet of paper, cut to its edges. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneDocumentScanner() : new WebDocumentScanner()),
})
export abstract class DocumentScanner {
  abstract readonly isAvailable: boolean;
  abstract scanPage(): Promise<DocumentScan>;
}
