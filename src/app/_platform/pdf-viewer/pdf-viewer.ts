import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { NOXPdf, type ViewPdfOptions } from '../../../../plugins/nox-pdf/src';

/** A screen of the system on iOS, another app on Android. */
export type PdfViewerKind = 'system' | 'other app';

const KINDS: Readonly<Record<string, PdfViewerKind>> = { ios: 'system', android: 'other app' };

/** What the device has to show a PDF, beside the app's own page. */
@Injectable({ providedIn: 'root', useFactory: () => new PdfViewer(KINDS[Capacitor.getPlatform()]) })
export class PdfViewer {
  /** @param kind nothing in a browser */
  constructor(readonly kind: PdfViewerKind | undefined) {}

  /** Fails with one of the `ExtFileError` messages. */
  view(options: ViewPdfOptions): Promise<void> {
    return NOXPdf.viewPdf(options);
  }
}
