/*
 * Finds the endpoint for a request by its method and path. Paths under the REST root are looked up
 * in the merged tables, others among the identity and tile endpoints. A POST under that root with
 * an unknown name still gets a route, but one without an endpoint.
 */
import type { Endpoint, Endpoints, JsonObject } from '../endpoint.ts';
import { deviceEndpoints } from './device.ts';
import { documentEndpoints } from './documents.ts';
import { goodsEndpoints } from './goods.ts';
import { identityEndpoints } from './identity.ts';
import { jobEndpoints } from './jobs.ts';
import { masterDataEndpoints } from './master-data.ts';
import { reportEndpoints } from './reports.ts';
import { tileEndpoints } from './tiles.ts';

const REST_ROOT = '/kezapi/rest/kezapp/';

const REST_ENDPOINTS: Endpoints = {
  ...deviceEndpoints,
  ...masterDataEndpoints,
  ...jobEndpoints,
  ...reportEndpoints,
  ...goodsEndpoints,
  ...documentEndpoints,
};

export interface Route {
  /** The name in switches. */
  readonly name: string;
  /** What follows a name that ends in "/". */
  readonly rest: string;
  /** Absent for a queued action: those are recorded, whatever they are called. */
  readonly endpoint?: Endpoint;
}

export function findRoute(method: string, path: string, body: JsonObject): Route | undefined {
  if (!path.startsWith(REST_ROOT)) {
    // The grant type "password" leads to the entry "auth/token/password"; a grant without an entry
    // finds no route.
    const name = path === '/auth/token' ? `auth/token/${String(body.grant_type)}` : path.slice(1);
    return findEndpoint({ ...identityEndpoints, ...tileEndpoints }, method, name);
  }
  const name = path.slice(REST_ROOT.length);
  const isAction = method === 'POST' && name !== '' && !Object.hasOwn(REST_ENDPOINTS, name);
  return findEndpoint(REST_ENDPOINTS, method, name) ?? (isAction ? { name, rest: '' } : undefined);
}

function findEndpoint(endpoints: Endpoints, method: string, path: string): Route | undefined {
  // For "image/a.png" the whole path is no key, so the name becomes "image/" and the rest "a.png".
  // Only the first slash counts.
  const name = Object.hasOwn(endpoints, path) ? path : path.slice(0, path.indexOf('/') + 1);
  const endpoint = Object.hasOwn(endpoints, name) ? endpoints[name] : undefined;
  // An endpoint that names no method answers to POST alone.
  if (!endpoint || (endpoint.method ?? 'POST') !== method) return undefined;
  return { name, rest: path.slice(name.length), endpoint };
}
