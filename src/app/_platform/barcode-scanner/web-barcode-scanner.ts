/*
 * Opens the camera, lets the camera dialog read a code from its stream, and switches the camera
 * off again.
 */
import { textMember } from '../../_util/functions/values';
import { BarcodeError } from './barcode-error';
import type { BarcodeScanner, ScanOptions } from './barcode-scanner';

/**
 * Both are wishes, not demands: a computer with just a front camera still gives a stream.
 */
const BACK_CAMERA = { video: { facingMode: 'environment', width: { ideal: 1280 } } };

const FAILURES = new Map([
  ['NotAllowedError', BarcodeError.CAMERA_PERMISSION_DENIED],
  ['NotFoundError', BarcodeError.NO_CAMERA],
]);

export class WebBarcodeScanner implements BarcodeScanner {
  /** Browsers hide their cameras from pages that come over an unprotected connection. */
  readonly isAvailable = 'mediaDevices' in navigator;

  async scan(options: ScanOptions): Promise<string> {
    // Stays outside the try, since a refused camera leaves nothing to stop.
    const camera = await openCamera();
    try {
      // Loaded at the first scan, and inside the try so that a failed load also releases the
      // camera.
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
    const known = FAILURES.get(textMember(error, 'name') ?? '');
    throw known ? new Error(known, { cause: error }) : error;
  }
}
