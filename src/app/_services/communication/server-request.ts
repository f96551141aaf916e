export interface ServerRequest {
  url: string;
  headers: Record<string, string>;
  body: Record<string, unknown>;
  httpMethod: string;
  /** Paths of the device files whose contents the body carries. */
  filesToDelete: string[];
}
