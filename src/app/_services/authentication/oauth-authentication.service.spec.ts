/*
 * Signs a test device in at a locally started backend and checks what outlives restarts, failed
 * refreshes, sign-outs and a change of server. Backend and device are made anew before each test;
 * a test bends single endpoints through `backend.switches`, then reads the published state, the
 * stored entries or the requests the backend has recorded. Token writes run on behind the app, so
 * a restart first waits for them and then for the new set-up; a state read earlier would prove
 * nothing.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { INVALID_GRANT } from '../../../../tools/backend/switches.ts';
import { configFor } from '../../../testing/backend-access';
import { SignInDevice } from '../../../testing/sign-in-device';
import { CommunicationService } from '../communication/communication.service';
import { CredentialsService } from '../credentials/credentials.service';
import { AuthenticationService } from './authentication.service';
import { MobileOAuthStorageService } from './mobile-oauth-storage.service';

describe('OauthAuthenticationService', () => {
  // Holds what `afterEach` still has to close; a test that closes its backend itself empties the
  // list.
  const backends: Backend[] = [];
  let backend: Backend;
  let device: SignInDevice;

  async function start(): Promise<Backend> {
    const started = await startBackend();
    backends.push(started);
    return started;
  }

  beforeEach(async () => {
    backend = await start();
    device = new SignInDevice().start();
  });

  afterEach(() => Promise.all(backends.splice(0).map((started) => started.close())));

  // Looked up at each call, because tests start the device anew or put another one in its place.
  const authentication = () => device.get(AuthenticationService);
  const isSignedIn = () => authentication().authenticationState.value;
  /** The app does not wait for those of a sign-out. */
  const writesToEnd = () => device.get(MobileOAuthStorageService).isStored();
  const grants = (type: string) =>
    backend.requests.filter(({ endpoint }) => endpoint === `auth/token/${type}`).length;

  /** The app is started anew; gives whether the user is signed in when its set-up has ended. */
  async function restart(): Promise<boolean> {
    // Otherwise the new start could read the storage before the last token was written or removed.
    await writesToEnd();
    device.start();
    // `finishedSetup()` is undefined until an issuer is set, and awaiting that would end at once,
    // before any set-up ran.
    await vi.waitFor(() => expect(authentication().finishedSetup()).toBeDefined());
    await authentication().finishedSetup();
    return isSignedIn();
  }

  it('keeps the user signed in over a restart without a network, and no token in the clear', async () => {
    await device.signIn(backend);
    const header = authentication().getAuthorizationHeader();
    await backend.close();
    backends.length = 0;

    // Works offline because `useIssuer` publishes a valid access token before it asks for the
    // discovery document.
    expect(await restart()).toBe(true);
    expect(authentication().getAuthorizationHeader()).toBe(header);
    expect(authentication().getUserName()).toBe('anna');
    expect(device.get(CredentialsService).credentials$.value).toEqual({ username: 'anna' });

    const token = header.replace('Bearer ', '');
    expect(token.length).toBeGreaterThan(100);
    const readable = JSON.stringify([...device.preferences.entries, device.logger.lines]);
    expect(readable).not.toContain(token);
    expect(readable).not.toContain(backend.login.password + '"');
    expect([...device.preferences.entries.keys()]).not.toContain('oauth_refresh_token');
  });

  it('takes over the plain tokens of an earlier version once', async () => {
    await device.signIn(backend);
    const header = authentication().getAuthorizationHeader();
    await writesToEnd();
    const old = new SignInDevice();
    for (const [key, text] of device.preferences.entries) await old.preferences.set(key, text);
    // Values are stored as JSON text, so the bare token needs its quotes to be readable.
    await old.preferences.set('oauth_access_token', JSON.stringify(header.replace('Bearer ', '')));

    device = old;
    expect(await restart()).toBe(true);
    await vi.waitFor(() => expect(old.preferences.entries.has('oauth_access_token')).toBe(false));
    // With the plain entry gone, this second start can only succeed if the token was moved and not
    // just deleted.
    expect(await restart()).toBe(true);
    expect(authentication().getAuthorizationHeader()).toBe(header);
  });

  it('passes a wrong password on with its status', async () => {
    const login = device.signIn({ url: backend.url, login: { ...backend.login, password: 'wrong' } });
    await expect(login).rejects.toMatchObject({ status: 401 });
    expect(isSignedIn()).toBe(false);
  });

  it('waits for the running set-up before it signs in', async () => {
    // Keeps the set-up busy while `login` is called. On a device without tokens the set-up ends
    // with `publish(false)`, which would undo a sign-in that had overtaken it.
    backend.switches.set('auth/.well-known/openid-configuration', { delay: 100 });
    await device.get(CommunicationService).loadRemoteIdentityServer(configFor(backend.url));
    await authentication().login(backend.login);
    await authentication().finishedSetup();
    expect(isSignedIn()).toBe(true);
  });

  it('joins refreshes into one grant', async () => {
    await device.signIn(backend);
    const refreshes = Array.from({ length: 3 }, () => authentication().refreshToken());
    expect(await Promise.all(refreshes)).toEqual([true, true, true]);
    // The three calls found the same promise in `refreshing`. It is cleared once settled, so the
    // call below makes a grant of its own.
    expect(grants('refresh_token')).toBe(1);
    expect(await authentication().refreshToken()).toBe(true);
  });

  it('signs out for good when a refresh is refused', async () => {
    await device.signIn(backend);
    backend.switches.set('auth/token/refresh_token', INVALID_GRANT);
    expect(await authentication().refreshToken()).toBe(false);
    expect(isSignedIn()).toBe(false);
    // Shows that the tokens left the storage too, not just the memory.
    expect(await restart()).toBe(false);
    const { credentials$ } = device.get(CredentialsService);
    await vi.waitFor(() => expect(credentials$.value).toEqual({ username: 'anna' }));
  });

  it('stays signed in when a refresh fails otherwise and the token is still valid', async () => {
    await device.signIn(backend);
    backend.switches.set('auth/token/refresh_token', { status: 503 });
    // A 503 is no `invalid_grant`, so `settleFailedRenewal` keeps the tokens and goes by the
    // access token, which has not run out yet.
    expect(await authentication().refreshToken()).toBe(true);
    expect(isSignedIn()).toBe(true);
  });

  // The first two are no objects, the third is one without an `access_token`. `toEvent` turns such
  // a reply with a status below 300 into a failure with status 0.
  it.each(['<html>Please accept the terms of this network</html>', 'null', '{"message": "Welcome"}'])(
    'takes %s for no answer of the identity server',
    async (text) => {
      // Used up by the first attempt, so that the second sign-in gets the real answers.
      backend.switches.set('auth/.well-known/openid-configuration', { text, times: 1 });
      backend.switches.set('auth/token/password', { text, times: 1 });
      await expect(device.signIn(backend)).rejects.toMatchObject({ status: 0 });
      await device.signIn(backend);

      const header = authentication().getAuthorizationHeader();
      backend.switches.set('auth/token/refresh_token', { text });
      expect(await authentication().refreshToken()).toBe(true);
      expect(authentication().getAuthorizationHeader()).toBe(header);
    },
  );

  it('does not wait for ever for the name of a user', async () => {
    backend.switches.set('auth/userinfo', { text: '<html></html>', times: 1 });
    // `loadUserProfile` signs out and passes the failure on, so the login rejects although the
    // password grant succeeded.
    await expect(device.signIn(backend)).rejects.toMatchObject({ status: 0 });
    await device.signIn(backend);
    expect(authentication().getUserName()).toBe('anna');
  });

  it('keeps an expired sign-in without a network for the next start', async () => {
    await device.signIn(backend);
    // Two hours ahead the access token has run out. Only `Date` is faked, so timers and requests
    // go on in real time.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 3600 * 1000 });
    try {
      backend.switches.set('*', { drop: 'request' });
      expect(await restart()).toBe(false);
      await authentication().authenticate();
      expect(isSignedIn()).toBe(false);

      backend.reset();
      // The refresh token survived the failed renewals, and the set-up renews the sign-in with it.
      expect(await restart()).toBe(true);
      await writesToEnd();
      expect(grants('refresh_token')).toBe(1);
    } finally {
      vi.useRealTimers();
    }
  });

  it('shows the login page while the server fails, and signs in by itself once it answers again', async () => {
    await device.signIn(backend);
    // Timers are faked as well here, since the retry planned by `publish` has to be driven by
    // hand.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: Date.now() + 2 * 3600 * 1000 });
    try {
      backend.switches.set('auth/token/refresh_token', { status: 503 });
      expect(await authentication().refreshToken()).toBe(false);
      expect(isSignedIn()).toBe(false);
      backend.switches.reset();
      // Spans the 15,000 ms of `RETRY_MS`, so the planned `authenticate` runs.
      await vi.advanceTimersByTimeAsync(60_000);
      await vi.waitFor(() => expect(isSignedIn()).toBe(true));

      backend.switches.set('auth/token/refresh_token', INVALID_GRANT);
      expect(await authentication().refreshToken()).toBe(false);
      backend.requests.length = 0;
      await vi.advanceTimersByTimeAsync(600_000);
      // 600,000 ms would hold 40 retries, but the refusal deleted the refresh token, and without
      // one `publish` plans none.
      expect(grants('refresh_token')).toBe(0);
    } finally {
      vi.useRealTimers();
    }
  });

  it('does not sign a user in again whose refresh was under way at the sign-out', async () => {
    await device.signIn(backend);
    backend.switches.set('auth/token/refresh_token', { delay: 100 });
    const refresh = authentication().refreshToken();
    // The grant must have reached the server before the sign-out. `renew` noted `signOuts` as 0,
    // finds 1 afterwards and drops the new tokens.
    await vi.waitFor(() => expect(grants('refresh_token')).toBe(1));
    authentication().logoutWithoutAlert();
    expect(await refresh).toBe(false);
    expect(await restart()).toBe(false);
  });

  it('signs out for good also while the app is still starting', async () => {
    await device.signIn(backend);
    await writesToEnd();
    device.start();
    // If the client is not loaded yet, the sign-out is only counted in `signOuts`; `loadClient`
    // then signs the client out as soon as it exists.
    authentication().logoutWithoutAlert();
    await vi.waitFor(() => expect(authentication().finishedSetup()).toBeDefined());
    await authentication().finishedSetup();
    expect(isSignedIn()).toBe(false);
    expect(await restart()).toBe(false);
  });

  it('never shows the tokens to another identity server', async () => {
    await device.signIn(backend);
    const other = await start();
    const connecting = device.connect(other.url);
    await connecting;
    // The stored issuer differs from the new one, so `useIssuer` signs out before it configures
    // the client.
    expect(isSignedIn()).toBe(false);
    expect(authentication().getAuthorizationHeader()).toBe('Bearer ');
    expect(other.requests.filter(({ headers }) => headers.authorization)).toEqual([]);
  });

  it('signs in at an identity server whose endpoints stand at another address', async () => {
    const { url } = await start();
    // The issuer stays that of the first backend, as the client compares it, while the endpoints
    // lie at the second.
    backend.switches.set('auth/.well-known/openid-configuration', {
      body: {
        issuer: `${backend.url}/auth`,
        token_endpoint: `${url}/auth/token`,
        userinfo_endpoint: `${url}/auth/userinfo`,
        jwks_uri: `${url}/auth/jwks`,
      },
    });
    await device.signIn(backend);
    expect(isSignedIn()).toBe(true);
  });

  it('signs in over plain HTTP while the app is being developed, as from a phone in the same network', async () => {
    const { port } = new URL(backend.url);
    await backend.close();
    backends.length = 0;
    backends.push(await startBackend({ port: Number(port), host: '127.0.0.1' }));
    // `remoteOnly` would accept plain HTTP just for `localhost`; this address passes because
    // development mode sets `requireHttps` to false.
    await device.signIn({ url: `http://127.0.0.1:${port}`, login: backend.login });
    expect(isSignedIn()).toBe(true);
  });

  // One of the two spellings differs from the server's own, so `discover` has to try again with
  // the slash added or taken away.
  it.each(['/auth', '/auth/'])('signs in at the issuer %s, whichever way it writes itself', async (path) => {
    backend.switches.set('identityserver', { body: { issuer: backend.url + path } });
    await device.signIn(backend);
    expect(await authentication().refreshToken()).toBe(true);
    expect(await restart()).toBe(true);
  });

  it('reports a set-up without an issuer and recovers with the next one', async () => {
    authentication().setIdentityServer(undefined);
    const message = 'Undefined IdentityServer';
    // Needs no waiting: `setUp` throws before its first `await`, so the error is published before
    // `setIdentityServer` returns.
    expect(authentication().setup.value).toMatchObject({ finished: false, error: { message } });
    for (const refused of [
      authentication().isAuthenticated(),
      authentication().login(backend.login),
      authentication().refreshToken(),
    ]) {
      await expect(refused).rejects.toThrow(message);
    }
    await device.signIn(backend);
    // `toEqual` also proves that the earlier error is gone.
    expect(authentication().setup.value).toEqual({ finished: true });
  });

  it('signs out only when the user confirms', async () => {
    await device.signIn(backend);
    await authentication().logout();
    // The cancel button carries no handler; the confirm button tapped next runs
    // `logoutWithoutAlert`.
    await device.alerts.tap('Abbrechen');
    expect(isSignedIn()).toBe(true);
    await device.alerts.tap('Abmelden');
    expect(isSignedIn()).toBe(false);
  });
});
