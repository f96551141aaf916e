/** As settings and form definitions name them. */
export enum ImageSource {
  Camera = 'CAMERA',
  /** One photo from the gallery. */
  CameraRoll = 'CAMERAROLL',
  DocumentScanner = 'DOCUMENTSCANNER',
}
