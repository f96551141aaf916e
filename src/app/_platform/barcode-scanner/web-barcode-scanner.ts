import { textMember } from '../../_util/functions/values';
import { BarcodeError } from './barcode-error';
import type { BarcodeScanner, ScanOptions } from './barcode-scanner';

const BACK_CAMERA = { video: { facingMode: 'environment', width: { ideal: 1280 } } };

export class WebBarcodeScanner implements BarcodeScanner {
  /** Browsers hide their cameras from pages that come over an unprotected connection. */
  readonly isAvailable = 'mediaDevices' in navigator;

  async scan(options: ScanOptions): Promise<string> {
    const camera = await openCamera();
    try {
      const { CameraDialog } = await import('./camera-dialog');
      return await new CameraDialog(camera, options).readCode();
    } finally {
      camera.getTracks().forEach((track) => track.stop());
    }
  }
}

async function openCamera(): Promise<MediaStream> {
  try {
    return await navigator.mediaDevices.getUserMedia(BACK_CAMERA);
  } catch (error) {
    if (textMember(error, 'name') !== 'NotAllowedError') throw error;
    throw new Error(BarcodeError.CAMERA_PERMISSION_DENIED, { cause: error });
  }
}
