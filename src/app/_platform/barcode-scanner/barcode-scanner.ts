import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneBarcodeScanner } from './phone-barcode-scanner';
import { WebBarcodeScanner } from './web-barcode-scanner';

export interface ScanOptions {
  instructions: string;
  /** Label of the button that ends the scan, where the system brings none of its own. */
  cancel: string;
  /** Other codes in the picture are then passed over. */
  qrCodesOnly: boolean;
}

@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneBarcodeScanner() : new WebBarcodeScanner()),
})
export abstract class BarcodeScanner {
  abstract readonly isAvailable: boolean;
  /**
   * Opens the back camera until a code is read, and gives its text. Fails with a `BarcodeError` as message when the
   * user cancels or refuses the camera.
   */
  abstract scan(options: ScanOptions): Promise<string>;
}
