export interface ServerConfig {
  /** "CUSTOM" for a server entered by hand, else the name of a preconfigured one. */
  name: string;
  /** With its scheme, without a trailing "/". */
  host: string;
  port: string;
  /** Path of the REST interface with a leading and a trailing "/". */
  queryString: string;
}

/** Base address of the REST interface. */
export function serverAddress({ host, port, queryString }: ServerConfig): string {
  return `${host}:${port}${queryString}`;
}
