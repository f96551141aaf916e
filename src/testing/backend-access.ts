import type { Backend } from '../../tools/backend/backend.ts';
import { issuerOf } from '../../tools/backend/endpoints/identity.ts';
import type { ServerConfig } from '../app/_services/communication/server-config';

/** What a user enters to reach the back end of that address. */
export function configFor(address: string): ServerConfig {
  const { protocol, hostname, port } = new URL(address);
  return { name: 'CUSTOM', host: `${protocol}//${hostname}`, port, queryString: '/kezapi/rest/kezapp/' };
}

/** Signs in past the app. */
export function authorizationFor({ url, login, identity }: Backend): string {
  const tokens = identity.signIn(issuerOf({ origin: url }), login.username, login.password, 'openid');
  return `Bearer ${String(tokens?.['access_token'])}`;
}
