/*
 * Has the plugin photograph a single sheet and turns its answer into a `DocumentScan`.
 */
import {
  DocumentScanner as Plugin,
  ResponseType,
  ScanDocumentResponseStatus,
} from '@capgo/capacitor-document-scanner';
import type { DocumentScan, DocumentScanner } from './document-scanner';

export class PhoneDocumentScanner implements DocumentScanner {
  readonly isAvailable = true;

  async scanPage(): Promise<DocumentScan> {
    const { status, scannedImages } = await Plugin.scanDocument({
      maxNumDocuments: 1,
      responseType: ResponseType.ImageFilePath,
    });
    // The list of images may be missing or empty; `filePath` is then undefined.
    return { isCancelled: status === ScanDocumentResponseStatus.Cancel, filePath: scannedImages?.[0] };
  }
}
