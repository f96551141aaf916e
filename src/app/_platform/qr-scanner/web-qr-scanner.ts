/*
 * Reports scanning as unavailable and rejects each attempt to scan.
 */
import type { QrScanner } from './qr-scanner';

export class WebQrScanner implements QrScanner {
  readonly isAvailable = false;

  async scan(): Promise<string> {
    throw new Error('There is no camera scanner in the browser');
  }
}
