/*
 * Lets a caller inspect and steer a running backend over HTTP. Method and remaining path form the
 * key of a command table, and the result of the command is sent as JSON. The commands work
 * directly on the live backend, so changes apply to the requests that follow until something
 * changes them again.
 */
import type { Backend } from './backend.ts';
import type { JsonObject } from './endpoint.ts';
import { json, refuse, type Reply } from './reply.ts';
import { readRule } from './switches.ts';
import { idsOf } from './values.ts';

type DevCommand = (backend: Backend, body: JsonObject) => unknown;

/** What a test or a person can ask and change over HTTP, by method and the path behind "/__dev/". */
const COMMANDS: Readonly<Record<string, DevCommand>> = {
  'GET ': ({ url, login, apiLevel, switches }) => ({ url, login, apiLevel, switches: switches.list() }),
  'GET requests': ({ requests }) => requests,
  'GET actions': ({ actions }) => actions,
  'GET sms': ({ smsCode }) => ({ code: smsCode ?? null }),
  'POST switches': ({ switches }, body) => {
    for (const [endpoint, rules] of Object.entries(body)) {
      // Accepts a single rule as well as a list, since flat() makes both a list.
      switches.set(endpoint, ...[rules].flat().map(readRule));
    }
    return switches.list();
  },
  'POST settings': (backend, { apiLevel, accessTokenSeconds }) => {
    // A setting that is missing or not a number leaves the current value alone.
    if (typeof apiLevel === 'number') backend.apiLevel = apiLevel;
    if (typeof accessTokenSeconds === 'number') backend.identity.accessTokenSeconds = accessTokenSeconds;
    return { apiLevel: backend.apiLevel, accessTokenSeconds: backend.identity.accessTokenSeconds };
  },
  'POST articles': ({ company: { articles } }, body) => {
    for (const id of idsOf(body.change)) {
      const article = articles.get(id);
      // Appends an apostrophe to the unit, "kg" becoming "kg'", so each call makes a real change.
      // Unknown ids are skipped.
      if (article) articles.save({ ...article, unit: `${article.unit}'` });
    }
    for (const id of idsOf(body.delete)) articles.delete(id);
    return {};
  },
  'POST reset': (backend) => {
    backend.reset();
    return {};
  },
};

export function devApi(backend: Backend, method: string, path: string, body: JsonObject): Reply {
  // The bare address leaves an empty path, which is why one key is "GET " with a space at its end.
  const name = `${method} ${path.replace(/^\/__dev\/?/, '')}`;
  const command = Object.hasOwn(COMMANDS, name) ? COMMANDS[name] : undefined;
  if (!command) return refuse(404, `Known are: ${Object.keys(COMMANDS).join(', ')}`);
  try {
    return json(command(backend, body));
  } catch (error) {
    return refuse(400, String(error));
  }
}
