/*
 * Scans with the native scanner through a plugin proxy and translates the failures it knows into
 * `BarcodeError` messages, so that callers can compare texts without knowing the system.
 */
import { registerPlugin } from '@capacitor/core';
import { textMember } from '../../_util/functions/values';
import { BarcodeError } from './barcode-error';
import type { BarcodeScanner, ScanOptions } from './barcode-scanner';

/**
 * The phone side of `@capacitor/barcode-scanner`. The package itself is not imported: it would bring a whole
 * browser scanner along.
 */
interface BarcodeScannerPlugin {
  scanBarcode(options: {
    hint: number;
    scanInstructions: string;
    scanButton: boolean;
    scanText: string;
    cameraDirection: number;
    scanOrientation: number;
    android: { scanningLibrary: 'mlkit' | 'zxing' };
  }): Promise<{ ScanResult: string }>;
}

/**
 * These numbers go to the native side unchanged and have to agree with what the plugin expects
 * there.
 */
const QR_CODE = 0;
const ALL_CODES = 17;
const BACK_CAMERA = 1;
const ADAPTIVE_ORIENTATION = 3;

/** By code, since the messages differ between the systems. */
const FAILURES = new Map([
  ['OS-PLUG-BARC-0006', BarcodeError.CANCELLED],
  ['OS-PLUG-BARC-0007', BarcodeError.CAMERA_PERMISSION_DENIED],
]);

export class PhoneBarcodeScanner implements BarcodeScanner {
  readonly isAvailable = true;
  private readonly plugin = registerPlugin<BarcodeScannerPlugin>('CapacitorBarcodeScanner');

  /**
   * Leaves out `cancel` from the options, as no scan button or label is requested from the native
   * screen.
   */
  async scan({ instructions, qrCodesOnly }: ScanOptions): Promise<string> {
    try {
      const { ScanResult } = await this.plugin.scanBarcode({
        hint: qrCodesOnly ? QR_CODE : ALL_CODES,
        scanInstructions: instructions,
        scanButton: false,
        scanText: ' ',
        cameraDirection: BACK_CAMERA,
        scanOrientation: ADAPTIVE_ORIENTATION,
        android: { scanningLibrary: 'mlkit' },
      });
      return ScanResult;
    } catch (error) {
      // Code 'OS-PLUG-BARC-0006' becomes an error with the message 'Scanning cancelled' that keeps
      // the original as its cause. A failure with another code, or with none, is thrown on
      // unchanged.
      const known = FAILURES.get(textMember(error, 'code') ?? '');
      throw known ? new Error(known, { cause: error }) : error;
    }
  }
}
