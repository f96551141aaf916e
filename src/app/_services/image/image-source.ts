/** As settings and form definitions name them. */
export enum ImageSource {
  Camera = 'CAMERA',
  /** One photo from the gallery. */
  CameraRoll = 'CAMERAROLL',
  DocumentScanner = 'DOCUMENTSCANNER',
}

const SOURCES = new Map<string, ImageSource>(Object.values(ImageSource).map((source) => [source, source]));

/** What a list of sources names and the app does not know is the camera. */
export function toImageSource(name: string): ImageSource {
  return SOURCES.get(name) ?? ImageSource.Camera;
}
