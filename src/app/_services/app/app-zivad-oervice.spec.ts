/*
 * Runs the app service against a started back end and a device whose storage outlives a restart.
 * Calling device.start again begins a new run of the app, and device.get takes services from that
 * run. The tests cover when the page for the token id opens, what happens when the key store
 * fails, and how a changed build is recognised. The update tests move the clock on by two hours,
 * so that the sign-in has to be renewed before the answer is known.
 */
import { createStore, del } from 'idb-keyval';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { SignInDevice } from '../../../testing/sign-in-device';
import { AppInfo } from '../../_platform/app-info/app-info';
import { SecureStore } from '../../_platform/secure-store/secure-store';
import { NOXUtils } from '../../_util/nox-utils';
import { AuthenticationService } from '../authentication/authentication.service';
import { ResourceManagerService } from '../resource-manager/resource-manager.service';
import { AppZivadOervice } from './app-zivad-oervice';

describe('AppZivadOervice', () => {
  let backend: Backend;
  let device: SignInDevice;

  beforeEach(async () => {
    backend = await startBackend();
    device = new SignInDevice().start();
  });

  afterEach(async () => {
    vi.useRealTimers();
    await backend.close();
  });

  it('blocks a signed-in user without a token id with one page at a time', async () => {
    const app = device.get(AppZivadOervice);
    const { tokenIdPages } = device;
    // Lets pending work run first, as a page opened by mistake would otherwise be missed by the
    // next check.
    await NOXUtils.wait(0);
    expect(tokenIdPages.opened).toBe(0);

    await device.signIn(backend);
    // Both calls announce that the token id is gone, but they must lead to one page, not two.
    await app.clear();
    await app.clear();
    await vi.waitFor(() => expect(tokenIdPages.opened).toBe(1));

    // Only undefined counts as missing, so even an empty token id keeps the page from opening
    // again once it is closed.
    await app.updateTokenId('');
    tokenIdPages.close();
    await NOXUtils.wait(0);
    expect(tokenIdPages.opened).toBe(1);

    await app.clear();
    await vi.waitFor(() => expect(tokenIdPages.opened).toBe(2));
    // The check that follows the closing finds nobody signed in, so the missing token id opens no
    // third page.
    device.get(AuthenticationService).logoutWithoutAlert();
    tokenIdPages.close();
    await NOXUtils.wait(0);
    expect(tokenIdPages.opened).toBe(2);
  });

  it('fails while the key store does, and asks nobody for a new token id', async () => {
    await device.signIn(backend);
    await device.get(AppZivadOervice).updateTokenId('device-1');
    // From here on, just the pages of the next start are counted.
    device.tokenIdPages.opened = 0;
    device.start();
    // Must come before the app service is created, because its constructor reads the token id at
    // once.
    const get = vi.spyOn(device.get(SecureStore), 'get').mockRejectedValue(new Error('locked'));
    const app = device.get(AppZivadOervice);
    await expect(app.getTokenId()).rejects.toThrow('locked');
    get.mockRestore();
    // The failed read is not remembered: the next call reads again and finds the stored id.
    expect(await app.getTokenId()).toBe('device-1');
    await vi.waitFor(() => expect(device.get(AuthenticationService).authenticationState.value).toBe(true));
    expect(device.tokenIdPages.opened).toBe(0);
  });

  it('takes a token id that can never be decrypted for none', async () => {
    await device.get(AppZivadOervice).updateTokenId('device-1');
    // The stored token id stays while the key is gone. That must end in undefined, not in an error
    // at each start.
    await del('#key', createStore('kez.secrets', 'entries'));
    expect(await device.start().get(AppZivadOervice).getTokenId()).toBeUndefined();
  });

  // Each row gives the stored build, the running build and the answer. 99 to 100 is an update
  // because digits are compared as numbers; as text, "100" would come before "99". An older build
  // gives undefined, the same build false.
  it.each([
    [undefined, '42', true],
    ['41', '42', true],
    ['99', '100', true],
    ['42', '42', false],
    ['100', '99', undefined],
    ['1.0.b', '1.0.a', undefined],
  ])('after build %s takes build %s for an update: %s', async (stored, build, expected) => {
    await device.signIn(backend);
    const key = 'app-service_buildVersion';
    if (stored) await device.preferences.set(key, JSON.stringify(stored));
    else await device.preferences.remove(key);
    // The sign-in is to be renewed first, over a slow network.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 3600 * 1000 });
    backend.switches.set('*', { delay: 30 });

    device.start({ provide: AppInfo, useValue: { load: async () => ({ build }) } });
    const app = device.get(AppZivadOervice);
    // Until the stored server is in use, isVersionUpdate may have no promise to give.
    await device.get(ResourceManagerService).storedServerInUse;
    expect(await app.isVersionUpdate()).toBe(expected);
    if (expected) await app.settleVersionUpdate();
    // The running build is stored in the end in each row: at once for a new or older one, through
    // settleVersionUpdate after an update.
    expect(device.preferences.entries.get(key)).toBe(JSON.stringify(build));
  });

  it('decides anew at the next start when the sign-in could not be renewed, or the app ended, after an update', async () => {
    const isUpdate = async () => {
      device.start({ provide: AppInfo, useValue: { load: async () => ({ build: '42' }) } });
      const app = device.get(AppZivadOervice);
      await device.get(ResourceManagerService).storedServerInUse;
      return app.isVersionUpdate();
    };
    await device.signIn(backend);
    await device.preferences.set('app-service_buildVersion', '"41"');
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 3600 * 1000 });
    // The renewal fails for want of a network, which leaves the question open: the answer is
    // undefined and "41" stays stored.
    backend.switches.set('*', { drop: 'request' });
    expect(await isUpdate()).toBeUndefined();
    backend.switches.reset();
    // Asking does not settle the update, so a second start still compares "41" with "42" and
    // answers true again.
    for (let start = 0; start < 2; start++) expect(await isUpdate()).toBe(true);
    await device.get(AppZivadOervice).settleVersionUpdate();
    expect(await isUpdate()).toBe(false);
  });
});
