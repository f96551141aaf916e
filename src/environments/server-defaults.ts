import type { ServerConfig } from '../app/_services/communication/server-config';

export const PROTOCOL = 'https://';
export const DEFAULT_PORT = '443';
export const DEFAULT_QS = '/kezapi/rest/kezapp/';

/** The server entered by hand. What the user types stays in it until the app is closed, saved or not. */
export const CUSTOM_SERVER: ServerConfig = {
  name: 'CUSTOM',
  host: PROTOCOL,
  port: DEFAULT_PORT,
  queryString: DEFAULT_QS,
};

/** Shown while no server is in use. */
export const DEFAULT_SERVER = CUSTOM_SERVER;
