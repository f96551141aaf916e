/** What the camera scanner's failures say; the wording differs between the systems. */
export enum BarcodeError {
  CANCELLED = 'Scanning cancelled',
  CANCELLED_ANDROID = "Couldn't scan because the process was cancelled.",
  NO_CAMERA = 'No camera found',
  CAMERA_PERMISSION_DENIED = 'Camera access denied',
  CAMERA_PERMISSION_DENIED_ANDROID = "Couldn't scan because camera access wasn't provided. Check your camera permissions and try again.",
}
