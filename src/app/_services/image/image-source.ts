import type { XmlElement } from '../../_util/functions/xml-element';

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

/** The sources that a form definition offers, in its order. */
export function readImageSources(
  element: XmlElement,
  defaults: readonly ImageSource[],
): readonly ImageSource[] {
  const sources = element.list('imageSources').map(toImageSource);
  return sources.length ? sources : defaults;
}
