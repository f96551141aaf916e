import type { ServerConfig } from '../app/_services/communication/server-config';

/** The servers that this build offers. A single one is used without asking. */
export const PRECONF_SERVERS: readonly ServerConfig[] = [];
