/*
 * Marks scanning as unavailable in a browser: `scanPage` always rejects, so ask `isAvailable`
 * first.
 */
import type { DocumentScan, DocumentScanner } from './document-scanner';

export class WebDocumentScanner implements DocumentScanner {
  readonly isAvailable = false;

  async scanPage(): Promise<DocumentScan> {
    throw new Error('There is no document scanner in the browser');
  }
}
