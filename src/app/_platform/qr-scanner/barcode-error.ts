/** What the camera scanner's failures say. */
export enum BarcodeError {
  CANCELLED = 'Scanning cancelled',
  CAMERA_PERMISSION_DENIED = 'Camera access denied',
}
