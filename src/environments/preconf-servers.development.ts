import type { ServerConfig } from '../app/_services/communication/server-config';
import { DEFAULT_QS } from './server-defaults';

/** The development back end of `npm start`. Named as one entered by hand, so that it can be changed. */
export const PRECONF_SERVERS: readonly ServerConfig[] = [
  { name: 'CUSTOM', host: 'http://localhost', port: '8100', queryString: DEFAULT_QS },
];
