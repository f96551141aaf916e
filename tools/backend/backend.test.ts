/*
 * Checks over HTTP what clients of the back end rely on: which tokens open an endpoint, how paging
 * and refresh tokens behave, which actions count as processed when the connection fails, and the
 * developer routes. Each of these tests starts a back end of its own, so switches and received
 * requests do not leak from one into another. The last test needs none and looks only at the form
 * data.
 */
import assert from 'node:assert/strict';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';

import { formDefinitions } from './data/forms.ts';
import { isObject } from './request-body.ts';
import { INVALID_GRANT } from './switches.ts';
import { post, signIn, start, token } from './test-client.ts';

test('only a valid token of this issuer opens an endpoint', async () => {
  const backend = await start();
  const { access, status } = await signIn(backend);
  assert.equal(status, 200);
  assert.equal(
    (await token(backend, { grant_type: 'password', username: 'anna', password: 'x' })).status,
    401,
  );
  assert.equal((await post(backend, access, 'synccars')).status, 200);

  // A lifetime of -1 seconds makes a token stale as soon as it is issued, so the test need not
  // wait.
  backend.identity.accessTokenSeconds = -1;
  const expired = await signIn(backend);
  const foreign = await signIn(await start());
  const [header, , signature] = access.split('.');
  // Header and signature stay as issued while the payload names another user, so the signature no
  // longer fits.
  const forged = `${header}.${Buffer.from('{"preferred_username":"petra"}').toString('base64url')}.${signature}`;
  for (const refused of ['', 'nonsense', forged, expired.access, foreign.access]) {
    assert.equal((await post(backend, refused, 'startofwork')).status, 401, refused);
  }
  // Refused requests must leave no trace among the actions.
  assert.deepEqual(backend.actions, []);
});

test('a refresh token works once, also after a restart', async () => {
  // The process id in the name keeps test runs at the same time from sharing a file.
  const state = join(tmpdir(), `kez-backend-${process.pid}.json`);
  try {
    const before = await start({ state });
    const { refresh } = await signIn(before);
    // The two back ends have only the state file in common, so the second can know the refresh
    // token from nowhere else.
    const after = await start({ state });
    const renewed = await token(after, { grant_type: 'refresh_token', refresh_token: refresh });
    assert.equal((await post(after, renewed.access, 'synccars')).status, 200);

    const repeated = await token(after, { grant_type: 'refresh_token', refresh_token: refresh });
    assert.deepEqual([repeated.status, repeated.reply.error], [400, 'invalid_grant']);

    // `renewed.refresh` has not been used yet, so this refusal comes from the switch alone.
    after.switches.set('auth/token/refresh_token', INVALID_GRANT);
    const refused = await token(after, { grant_type: 'refresh_token', refresh_token: renewed.refresh });
    assert.deepEqual([refused.status, refused.reply.error], [400, 'invalid_grant']);
  } finally {
    await rm(state, { force: true });
  }
});

test('the pages of a list hold every record once', async () => {
  const backend = await start({ branches: 25, pageSize: 10 });
  const { access } = await signIn(backend);
  const ids: unknown[] = [];
  let page = (await post(backend, access, 'syncbranches')).body;
  // 25 branches in pages of 10 make 10, 10 and 5 records; the third page is the first without a
  // '#nextid', which ends the loop.
  for (let pages = 1; ; pages += 1) {
    assert(Array.isArray(page));
    const records = page.filter(isObject);
    ids.push(...records.filter((record) => 'id' in record).map((record) => record.id));
    const next = records.find((record) => '#nextid' in record);
    if (!next) {
      assert.equal(pages, 3);
      break;
    }
    page = (await post(backend, access, 'syncnextpart', { nextid: next['#nextid'] })).body;
  }
  assert.deepEqual(
    ids,
    backend.company.branches.map(({ id }) => id),
  );
  // The comparison above would also hold if the company itself had an id twice, so this is checked
  // separately.
  assert.equal(new Set(ids).size, 25);
});

test('an action counts as received exactly when it was processed', async () => {
  const backend = await start();
  const { access } = await signIn(backend);
  const send = (key: string, patience?: number) => post(backend, access, 'startofwork', { key }, patience);

  // Each request uses up one rule, in this order, so the calls below have to follow it; the sixth
  // finds no rule left.
  backend.switches.set(
    'startofwork',
    { drop: 'request', times: 1 },
    { drop: 'reply', times: 1 },
    { hang: 'reply', times: 1 },
    { status: 401, times: 1 },
    { text: '<html>', times: 1 },
  );
  await assert.rejects(send('lost request'));
  await assert.rejects(send('lost reply'));
  // The reply never comes, so the caller's patience has to end the wait.
  await assert.rejects(send('late reply', 2000));
  assert.equal((await send('refused')).status, 401);
  await assert.rejects(send('nonsense as reply'), SyntaxError);
  assert.deepEqual(await send('usual'), { status: 200, body: { procstate: 'OK' } });

  const processed = backend.actions.map(({ body }) => body.key);
  // The two that are missing were stopped before processing: the dropped request and the one
  // refused with 401. All six were logged, since that happens before the switch is consulted.
  assert.deepEqual(processed, ['lost reply', 'late reply', 'nonsense as reply', 'usual']);
  assert.equal(backend.requests.filter(({ endpoint }) => endpoint === 'startofwork').length, 6);
});

test('a browser test sets switches and reads the code of the text message over HTTP', async () => {
  const backend = await start();
  const { access } = await signIn(backend);
  const dev = async (path: string, body?: object) => {
    const method = body ? 'POST' : 'GET';
    const response = await fetch(`${backend.url}/__dev/${path}`, { method, body: JSON.stringify(body) });
    return (await response.json()) as unknown;
  };

  await dev('switches', { noop: { status: 503, times: 1 } });
  assert.equal((await post(backend, access, 'noop')).status, 503);
  // The request refused with 503 caused no text message; the next one gets through and does.
  assert.deepEqual(await dev('sms'), { code: null });
  await post(backend, access, 'noop');
  const sms = await dev('sms');
  assert(isObject(sms));
  // A wrong code must not use up the right one, which still registers the device afterwards.
  assert.equal((await post(backend, access, 'tokenid', { tokenCode: '00000000' })).status, 400);
  const registered = await post(backend, access, 'tokenid', { tokenCode: sms.code });
  assert(isObject(registered.body) && registered.body.token);
});

test('each form has an id of its own', () => {
  const ids = formDefinitions.map(({ id }) => id);
  // A set keeps the first of equal ids, so a duplicate makes the second list shorter.
  assert.deepEqual(ids, [...new Set(ids)]);
});
