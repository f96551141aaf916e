/*
 * Starts back ends for tests and sends them requests the way a signed-in device does. Started back
 * ends gather in one module-wide list, which the hook after each test empties and closes, so a
 * test closes nothing itself. Signing in yields an access token, which later requests carry as a
 * bearer token. The device builds its calls in layers: a report is an ask with a key and a time,
 * and an ask is a post with the device token that must be answered with 200.
 */
import assert from 'node:assert/strict';
import { afterEach } from 'node:test';

import { startBackend, type Backend, type BackendOptions } from './backend.ts';
import type { JsonObject } from './endpoint.ts';
import { isObject } from './request-body.ts';

/** What the tests share: back ends that end with their test, and a device that talks to one. */

const running: Backend[] = [];

// Taking the whole list out at once leaves it empty for the next test, so no back end is closed
// twice.
afterEach(() => Promise.all(running.splice(0).map((backend) => backend.close())));

export async function start(options?: BackendOptions): Promise<Backend> {
  const backend = await startBackend(options);
  running.push(backend);
  return backend;
}

export async function token(backend: Backend, grant: Record<string, string>) {
  // As URLSearchParams the body goes out with the form content type, which `readBody` needs to
  // read it as a form.
  const body = new URLSearchParams({ client_id: 'kez.app', ...grant });
  const response = await fetch(`${backend.url}/auth/token`, { method: 'POST', body });
  const reply: unknown = await response.json();
  assert(isObject(reply));
  // A refused grant does not throw: its missing tokens become the text "undefined", so look at
  // `status` before using them.
  return {
    status: response.status,
    access: String(reply.access_token),
    refresh: String(reply.refresh_token),
    reply,
  };
}

export function signIn(backend: Backend) {
  return token(backend, { grant_type: 'password', scope: 'openid', ...backend.login });
}

export async function post(
  backend: Backend,
  accessToken: string,
  endpoint: string,
  body: object = {},
  patience = 60_000,
) {
  const response = await request(backend, accessToken, endpoint, body, patience);
  return { status: response.status, body: (await response.json()) as unknown };
}

function request(
  backend: Backend,
  accessToken: string,
  endpoint: string,
  body: object = {},
  patience = 60_000,
) {
  // The body is JSON but goes out without the form type, so `readBody` parses it. The timeout ends
  // a request that a `hang` rule would leave open; the fetch then rejects.
  return fetch(`${backend.url}/kezapi/rest/kezapp/${endpoint}`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${accessToken}` },
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(patience),
  });
}

export const DEVICE_TOKEN = '4711';

/** A signed-in device that has its token. */
export class TestDevice {
  private sent = 0;
  private readonly backend: Backend;
  private readonly access: string;

  private constructor(backend: Backend, access: string) {
    this.backend = backend;
    this.access = access;
  }

  static async of(backend: Backend): Promise<TestDevice> {
    return new TestDevice(backend, (await signIn(backend)).access);
  }

  /** A queued action, with a key of its own unless the body names one. */
  async report(endpoint: string, body: JsonObject = {}): Promise<JsonObject> {
    this.sent += 1;
    // The body comes last, so its own `actionkey` or `ts` wins; repeating a key this way sends the
    // same action twice. The count belongs to one device: a second device starts at "key 1" too.
    const reply = await this.ask(endpoint, { actionkey: `key ${this.sent}`, ts: Date.now(), ...body });
    assert(isObject(reply));
    assert.equal(reply.procstate, 'OK');
    return reply;
  }

  async ask(endpoint: string, body: JsonObject = {}): Promise<unknown> {
    const reply = await post(this.backend, this.access, endpoint, { tokenid: DEVICE_TOKEN, ...body });
    assert.equal(reply.status, 200, JSON.stringify(reply.body));
    return reply.body;
  }

  /** The records of a list, or of a member of the reply. */
  async list(endpoint: string, member?: string, body: JsonObject = {}): Promise<JsonObject[]> {
    const reply = await this.ask(endpoint, body);
    // A bare array is no object for `isObject`, so it is taken as the list even if a member is
    // named.
    const list = member && isObject(reply) ? reply[member] : reply;
    assert(Array.isArray(list));
    return list.filter(isObject);
  }

  /** A file as its bytes. */
  async download(id: unknown): Promise<Buffer> {
    const response = await request(this.backend, this.access, `downloadextfile/${String(id)}`);
    assert.equal(response.status, 200);
    return Buffer.from(await response.arrayBuffer());
  }
}
