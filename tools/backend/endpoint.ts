import type { Company } from './data/company.ts';
import type { Devices } from './devices.ts';
import type { IdentityServer } from './identity.ts';
import type { Pager } from './pager.ts';
import type { Reply } from './reply.ts';

export type JsonObject = Record<string, unknown>;

export interface Call {
  readonly body: JsonObject;
  /** Address under which the caller reached this server, without a trailing slash. */
  readonly origin: string;
  /** The signed-in user; empty where the endpoint is open to everybody. */
  readonly username: string;
  /** What follows the name of an endpoint that ends in "/", such as the number of a file. */
  readonly rest: string;
  readonly authorization: string;
}

/** Everything an endpoint may need to answer. */
export interface Office {
  readonly company: Company;
  readonly devices: Devices;
  readonly identity: IdentityServer;
  readonly pager: Pager;
  readonly passphrase: string;
  readonly apiLevel: number;
}

export interface Endpoint {
  /** POST unless given. */
  readonly method?: 'GET';
  /** Answers without a bearer token. */
  readonly open?: true;
  answer(call: Call, office: Office): Reply | Promise<Reply>;
}

/** By name; a name that ends in "/" takes every address that begins with it. */
export type Endpoints = Readonly<Record<string, Endpoint>>;
