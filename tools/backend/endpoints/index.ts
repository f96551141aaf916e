import type { Endpoint, Endpoints, JsonObject } from '../endpoint.ts';
import { deviceEndpoints } from './device.ts';
import { identityEndpoints } from './identity.ts';
import { jobEndpoints } from './jobs.ts';
import { masterDataEndpoints } from './master-data.ts';

const REST_ROOT = '/kezapi/rest/kezapp/';

const ENDPOINTS: Endpoints = {
  ...identityEndpoints,
  ...deviceEndpoints,
  ...masterDataEndpoints,
  ...jobEndpoints,
};

export interface Route {
  /** The name in logs and switches. */
  readonly name: string;
  readonly rest: string;
  /** Absent for a queued action: those are recorded, whatever they are called. */
  readonly endpoint?: Endpoint;
}

export function findEndpoint(method: string, path: string, body: JsonObject): Route | undefined {
  const restName = path.startsWith(REST_ROOT) ? path.slice(REST_ROOT.length) : undefined;
  const name = restName ?? (path === '/auth/token' ? `auth/token/${String(body.grant_type)}` : path.slice(1));
  const prefix = name.slice(0, name.indexOf('/') + 1);
  const found = Object.hasOwn(ENDPOINTS, name) ? name : prefix;
  const endpoint = Object.hasOwn(ENDPOINTS, found) ? ENDPOINTS[found] : undefined;
  if (endpoint)
    return (endpoint.method ?? 'POST') === method
      ? { name, rest: name.slice(found.length), endpoint }
      : undefined;
  return restName && method === 'POST' ? { name, rest: '' } : undefined;
}
