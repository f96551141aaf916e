import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneQrScanner } from './phone-qr-scanner';
import { WebQrScanner } from './web-qr-scanner';

@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneQrScanner() : new WebQrScanner()),
})
export abstract class QrScanner {
  abstract readonly isAvailable: boolean;
  /**
   * Opens the camera until a QR code is read, and gives its text. Fails with a `BarcodeError` as message when the
   * user cancels or refuses the camera.
   */
  abstract scan(instructions: string): Promise<string>;
}
