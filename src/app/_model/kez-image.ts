/** A photo on its way from the camera, the gallery or a scanner to a form or a request. */
export interface KEZImage {
  /** Where the facility put the file; once the app has taken it over, the path of the data file. */
  filePath?: string | undefined;
  /** An address that the browser can load. */
  webPath?: string | undefined;
  /** Such as "jpeg". */
  format?: string | undefined;
  exif?: unknown;
  /** The image itself, without the head of a data URL. */
  base64String?: string | undefined;
  /** Epoch milliseconds. */
  timeStampTaken?: number | undefined;
}
