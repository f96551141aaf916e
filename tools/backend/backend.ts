/*
 * Serves an HTTP API for development from data held in memory. A request is read, routed and
 * logged; then a switch rule may delay it, drop it, leave it hanging or answer in its place.
 * Otherwise an endpoint answers, or the request counts as a queued action, whose handler changes
 * the company of the current day. Preflights, unreadable bodies, developer routes and unknown
 * paths are answered before logging, so they do not show up among the requests. `startBackend`
 * returns once the server listens.
 */
import { once } from 'node:events';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';

import { ACTIONS } from './actions/index.ts';
import { Report } from './actions/report.ts';
import { createCompany, LOGIN_NAME, type Company, type CompanySize } from './data/company.ts';
import { today } from './data/today.ts';
import { Devices, type SmsListener } from './devices.ts';
import { devApi } from './dev-api.ts';
import type { Call, JsonObject, Office } from './endpoint.ts';
import { findRoute, type Route } from './endpoints/index.ts';
import { issuerOf } from './endpoints/identity.ts';
import { IdentityServer } from './identity.ts';
import { Pager } from './pager.ts';
import { json, refuse, type Reply } from './reply.ts';
import { readBody } from './request-body.ts';
import { StateFile } from './state-file.ts';
import { refuses, replyOf, Switches } from './switches.ts';

export interface BackendOptions extends CompanySize {
  /** 0 takes any free port. */
  readonly port?: number;
  readonly host?: string;
  readonly password?: string;
  /** The transfer code of anonymous logs. */
  readonly passphrase?: string;
  readonly apiLevel?: number;
  readonly accessTokenSeconds?: number;
  readonly pageSize?: number;
  /** A file that keeps people signed in across restarts. */
  readonly state?: string;
  readonly onSms?: SmsListener;
}

/**
 * Logged before there is a reply; `process` later sets the status on this same object.
 */
export interface ReceivedRequest {
  readonly time: number;
  readonly method: string;
  readonly endpoint: string;
  readonly headers: { authorization?: string; contentType?: string; acceptLanguage?: string };
  readonly body: JsonObject;
  /** Absent while the request is under way, and for good when no reply was sent. */
  status?: number;
}

export interface ReceivedAction {
  readonly time: number;
  readonly endpoint: string;
  readonly username: string;
  readonly body: JsonObject;
}

const API_LEVEL = 6;
const ACCESS_TOKEN_SECONDS = 3600;

/**
 * These go out with each reply, errors included, so that pages of another origin can read it. A
 * browser may reuse a preflight result for 600 seconds.
 */
const HEADERS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST',
  'Access-Control-Allow-Headers': 'Authorization, Content-Type, Accept-Language',
  'Access-Control-Max-Age': '600',
  // Browsers silently repeat a request when a connection that they used before is cut.
  Connection: 'close',
};

/** A running development back end, with everything that it received and every way to make it misbehave. */
export class Backend {
  readonly login: { readonly username: string; readonly password: string };
  readonly passphrase: string;
  readonly identity: IdentityServer;
  readonly switches = new Switches();
  readonly requests: ReceivedRequest[] = [];
  /** The queued actions that were processed, in the order of their arrival, each repetition included. */
  readonly actions: ReceivedAction[] = [];
  /** How many callers wait for a reply that never comes. */
  hanging = 0;
  /**
   * Read anew for each call to an endpoint, so a change holds from the next request on.
   */
  apiLevel: number;

  /**
   * Kept because a new day and a reset build the company from them again.
   */
  private readonly options: BackendOptions;
  /**
   * Date and company are replaced together, so the data cannot outlive the date it was made for.
   */
  private day: { readonly date: number; readonly company: Company };
  /** By what tells a repeated action from a new one. */
  private readonly actionReplies = new Map<string, Reply>();
  private readonly devices: Devices;
  private readonly pager: Pager;
  private readonly server: Server;

  constructor(options: BackendOptions) {
    this.options = options;
    this.login = { username: LOGIN_NAME, password: options.password ?? 'kez' };
    this.passphrase = options.passphrase ?? 'kez-log';
    this.apiLevel = options.apiLevel ?? API_LEVEL;
    // Has to come before the identity server, whose users are read through `company`.
    this.day = this.startDay();
    this.pager = new Pager(options.pageSize ?? 1000);
    this.devices = new Devices(options.onSms ?? (() => undefined));
    // Employees without a login name get no account. The accounts are made once: a new day
    // replaces the company, but not these.
    this.identity = new IdentityServer(
      this.company.employees
        .filter(({ appusername }) => appusername)
        .map((employee) => ({
          username: employee.appusername,
          name: employee.label,
          email: `${employee.appusername}@example.com`,
        })),
      {
        password: this.login.password,
        accessTokenSeconds: options.accessTokenSeconds ?? ACCESS_TOKEN_SECONDS,
      },
      new StateFile(options.state),
    );
    this.server = createServer((request, response) => {
      // Nobody awaits `serve`, so its failures have to be caught here. Once the headers are out,
      // the status can no longer become 500, and cutting the connection is the only way left to
      // show the failure.
      this.serve(request, response).catch((error: unknown) => {
        if (request.errored) return; // the caller went away in the middle of its request
        console.error(error);
        if (response.headersSent) response.destroy();
        else this.send(response, refuse(500, String(error)));
      });
    });
  }

  /** With the data of today: at midnight a new day begins. */
  get company(): Company {
    // The date is compared on access, without a timer: changes of yesterday vanish with the first
    // access after midnight.
    if (this.day.date !== today(0)) this.day = this.startDay();
    return this.day.company;
  }

  get url(): string {
    // The port is known only while the server listens; this is how a caller learns which one port
    // 0 turned into.
    return `http://localhost:${(this.server.address() as AddressInfo).port}`;
  }

  /** The code of the last text message, until it is used. */
  get smsCode(): string | undefined {
    return this.devices.lastCode;
  }

  async listen(port: number, host: string): Promise<void> {
    this.server.listen(port, host);
    // `once` rejects on an 'error' event, so a port that is taken makes the start fail instead of
    // wait forever.
    await once(this.server, 'listening');
  }

  async close(): Promise<void> {
    // Listening for the event begins before closing, so it cannot be missed. Callers left hanging
    // would keep the server open, hence their connections are cut as well.
    const closed = once(this.server, 'close');
    this.server.close();
    this.server.closeAllConnections();
    await closed;
  }

  /** Forgets what was received, also what it changed, and behaves again; who is signed in stays so. */
  reset(): void {
    this.day = this.startDay();
    this.actionReplies.clear();
    // Emptied in place, so whoever holds one of these lists sees it emptied too.
    this.requests.length = 0;
    this.actions.length = 0;
    this.switches.reset();
    this.apiLevel = this.options.apiLevel ?? API_LEVEL;
    this.identity.accessTokenSeconds = this.options.accessTokenSeconds ?? ACCESS_TOKEN_SECONDS;
  }

  private async serve(request: IncomingMessage, response: ServerResponse): Promise<void> {
    // Answered first, so that a preflight neither uses up a switch rule nor appears among the
    // requests.
    if (request.method === 'OPTIONS') return this.send(response, { status: 204, type: '', content: '' });
    const origin = `http://${request.headers.host ?? 'localhost'}`;
    // `request.url` holds just the path, so a base is needed. The same origin later determines the
    // issuer that tokens are checked against.
    const { pathname } = new URL(request.url ?? '/', origin);
    const body = await readBody(request);
    if (!body) return this.send(response, refuse(400, 'The body is neither a JSON object nor a form.'));
    // Developer routes come before the switches, so no rule can lock a test out of them.
    if (pathname.startsWith('/__dev')) {
      return this.send(response, devApi(this, request.method ?? 'GET', pathname, body));
    }
    const route = findRoute(request.method ?? 'GET', pathname, body);
    if (!route) return this.send(response, refuse(404, `There is no ${request.method} ${pathname}`));
    // Logging precedes processing, so a request that gets dropped is listed as well.
    await this.process(route, this.log(request, route.name + route.rest, body), origin, response);
  }

  private async process(
    route: Route,
    received: ReceivedRequest,
    origin: string,
    response: ServerResponse,
  ): Promise<void> {
    // Taken by the name without the rest of the path, and before the sign-in check: a request
    // without a valid token uses up a rule too.
    const rule = this.switches.take(route.name);
    if (rule.delay) await wait(rule.delay);
    if (rule.drop === 'request') return void response.destroy();
    if (rule.hang === 'request') return this.leaveHanging(response);
    // A rule that refuses, such as status 401, replies by itself and nothing is carried out. With
    // any other the work is done first, and the rule may then alter the reply, for instance into
    // the text '<html>'.
    const reply = refuses(rule) ? replyOf(rule) : replyOf(rule, await this.answer(route, received, origin));
    // Only 'reply' is left for both here: the work is done but the caller never hears of it, and
    // the status stays absent.
    if (rule.drop) return void response.destroy();
    if (rule.hang) return this.leaveHanging(response);
    received.status = reply.status;
    this.send(response, reply);
  }

  private leaveHanging(response: ServerResponse): void {
    // A caller who left during the delay has had its 'close' event already, so the count would
    // never go down again.
    if (response.destroyed) return;
    this.hanging += 1;
    response.once('close', () => (this.hanging -= 1));
  }

  private async answer(route: Route, received: ReceivedRequest, origin: string): Promise<Reply> {
    const authorization = received.headers.authorization ?? '';
    const username = this.identity.personOf(issuerOf({ origin }), authorization)?.username ?? '';
    // An open endpoint gets an empty username when nobody is signed in. Queued actions have no
    // endpoint, so they need a person.
    if (!username && !route.endpoint?.open) return refuse(401, 'Sign in first');
    const call: Call = { body: received.body, origin, username, rest: route.rest, authorization };
    if (route.endpoint) return route.endpoint.answer(call, this.office());
    // If the handler throws, the action is neither listed nor its reply remembered, so a
    // repetition tries again.
    const reply = this.carryOut(route.name, username, received.body);
    this.actions.push({ time: Date.now(), endpoint: route.name, username, body: received.body });
    return reply;
  }

  /** A repeated action gets the reply of the first time, and changes nothing more. */
  private carryOut(endpoint: string, username: string, body: JsonObject): Reply {
    // Photos of a series can share their key, but not their id.
    const key = body.actionkey ? JSON.stringify([endpoint, body.actionkey, body.id]) : '';
    const earlier = this.actionReplies.get(key);
    if (earlier) return earlier;
    // An endpoint called 'toString' must not find the function that every object inherits.
    const action = Object.hasOwn(ACTIONS, endpoint) ? ACTIONS[endpoint] : undefined;
    const more = action?.(new Report(this.company, username, body));
    // The action's members come last, so it can also replace `procstate`.
    const reply = json({ procstate: 'OK', ...more });
    // Without an `actionkey` nothing is remembered, and each such request is carried out anew.
    if (key) this.actionReplies.set(key, reply);
    return reply;
  }

  private startDay() {
    return { date: today(0), company: createCompany(this.options) };
  }

  private office(): Office {
    const { company, devices, identity, pager, passphrase, apiLevel } = this;
    return { company, devices, identity, pager, passphrase, apiLevel };
  }

  private log(request: IncomingMessage, endpoint: string, body: JsonObject): ReceivedRequest {
    const { authorization, 'content-type': contentType, 'accept-language': acceptLanguage } = request.headers;
    const received: ReceivedRequest = {
      time: Date.now(),
      method: request.method ?? 'GET',
      endpoint,
      headers: { authorization, contentType, acceptLanguage },
      body,
    };
    this.requests.push(received);
    return received;
  }

  private send(response: ServerResponse, reply: Reply): void {
    // An empty type, as in the reply to a preflight, leaves the header out.
    response.writeHead(reply.status, {
      ...HEADERS,
      ...(reply.type && { 'Content-Type': reply.type }),
    });
    response.end(reply.content);
  }
}

export async function startBackend(options: BackendOptions = {}): Promise<Backend> {
  const backend = new Backend(options);
  await backend.listen(options.port ?? 0, options.host ?? 'localhost');
  return backend;
}
