import type { ServerConfig } from '../../_services/communication/server-config';
import { isDict } from '../../_util/functions/values';

/**
 * Reads the text of a configuration QR code, whose members are those of the stored record. A missing one becomes
 * an empty text, which the user sees in its field. Throws for a text that is no JSON object.
 */
export function readScannedServerConfig(text: string): ServerConfig {
  const scanned: unknown = JSON.parse(text);
  if (!isDict(scanned)) throw new Error('The code holds no JSON object');
  const member = (name: keyof ServerConfig) => {
    const value = scanned[name];
    return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
  };
  return {
    name: member('name'),
    host: member('host'),
    port: member('port'),
    queryString: member('queryString'),
  };
}
