/*
 * Collects each secret that the app sent to the back end and searches for it in the storage of the
 * phone and in the addresses it requested. Errors are provoked on the way, so that the log has
 * something to tell.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { RunningApp } from './lib/app.ts';
import { signIn, synchronise } from './lib/roads.ts';

const SECRET_MEMBERS = ['password', 'refresh_token', 'tokenid', 'tokenCode'];

let app: RunningApp;
before(async () => {
  app = await RunningApp.start({ password: 'Zitronenfalter' });
});
after(() => app.close());

test('keeps passwords, tokens and codes out of its log, its addresses and the clear of its storage', async () => {
  const phone = await app.phone();
  const addresses: string[] = [];
  // Listens from before the sign-in, whose addresses matter as well.
  phone.page.on('request', (request) => addresses.push(request.url()));
  await signIn(app, phone.page);

  // A back end may repeat in its refusal what it was sent.
  const request = app.backend.requests.at(-1);
  // One refusal makes the app renew its sign-in, which adds further tokens to look for.
  app.backend.switches.set('api', { status: 401, times: 1 });
  app.backend.switches.set('synccars', { status: 500, body: { message: 'Out of order', request } });
  await synchronise(phone.page);
  await phone.page.getByText('Out of order').waitFor();
  await phone.switchOff();

  const secrets = app.backend.requests.flatMap(({ headers, body }) => [
    headers.authorization?.slice(-40),
    ...SECRET_MEMBERS.map((member) => body[member]),
  ]);
  // The same secret is sent many times, and many requests lack some of the members.
  const known = [...new Set(secrets)].filter((secret) => typeof secret === 'string');
  // Guards the search below, which would succeed with an empty list, too.
  assert.equal(
    known.length,
    6,
    'the password, two sign-ins, their renewal, the code and the id of the device',
  );
  const left = phone.readStorage() + addresses.join('\n');
  assert.ok(left.includes('Out of order'), 'the log is there');
  assert.deepEqual(
    known.filter((secret) => left.includes(secret)),
    [],
  );
});
