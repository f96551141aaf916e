import './recent-methods';
// The library's other build needs browsers of the last months.
import { getDocument, type PDFDocumentProxy, PDFWorker } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { messageOf } from '../functions/error-details';

export interface OpenPdf {
  readonly document: PDFDocumentProxy;
  /** Frees its memory; whatever is still drawn is given up. */
  close(): Promise<void>;
}

/** Rejects for bytes that are no PDF, and for one with a password. The bytes are gone afterwards. */
export async function openPdf(data: ArrayBuffer): Promise<OpenPdf> {
  const port = new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' });
  const crash = new Promise<never>((_resolve, reject) => {
    port.onerror = (event) => {
      // Else the page reports it once more, as an error that nobody handled.
      event.preventDefault();
      reject(new Error(`The PDF worker failed: ${messageOf(event)}`));
    };
  });
  // Fonts that documents do not bring, and decoders of scanned pages.
  const resources = new URL('pdf/', document.baseURI).href;
  const loading = getDocument({
    data,
    worker: PDFWorker.create({ port }),
    standardFontDataUrl: resources,
    wasmUrl: resources,
    useWorkerFetch: true,
  });
  const close = async () => {
    try {
      await Promise.race([loading.destroy(), crash]);
    } finally {
      port.terminate();
    }
  };
  try {
    return { document: await Promise.race([loading.promise, crash]), close };
  } catch (error) {
    void close().catch(() => undefined);
    throw error;
  }
}
