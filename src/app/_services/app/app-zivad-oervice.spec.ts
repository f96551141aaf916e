import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { SignInDevice } from '../../../testing/sign-in-device';
import { AppInfo } from '../../_platform/app-info/app-info';
import { NOXUtils } from '../../_util/nox-utils';
import { AuthenticationService } from '../authentication/authentication.service';
import { AppZivadOervice } from './app-zivad-oervice';

describe('AppZivadOervice', () => {
  let backend: Backend;
  let device: SignInDevice;

  beforeEach(async () => {
    backend = await startBackend();
    device = new SignInDevice().start();
  });

  afterEach(() => backend.close());

  it('blocks a signed-in user without a token id with one page at a time', async () => {
    const app = device.get(AppZivadOervice);
    const { tokenIdPages } = device;
    await NOXUtils.wait(0);
    expect(tokenIdPages.opened).toBe(0);

    await device.signIn(backend);
    await app.clear();
    await app.clear();
    await vi.waitFor(() => expect(tokenIdPages.opened).toBe(1));

    await app.updateTokenId('');
    tokenIdPages.close();
    await NOXUtils.wait(0);
    expect(tokenIdPages.opened).toBe(1);

    await app.clear();
    await vi.waitFor(() => expect(tokenIdPages.opened).toBe(2));
    device.get(AuthenticationService).logoutWithoutAlert();
    tokenIdPages.close();
    await NOXUtils.wait(0);
    expect(tokenIdPages.opened).toBe(2);
  });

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
    await NOXUtils.wait(50);

    device.start({ provide: AppInfo, useValue: { load: async () => ({ build }) } });
    const app = device.get(AppZivadOervice);
    await vi.waitFor(() => expect(device.get(AuthenticationService).authenticationState.value).toBe(true));
    await vi.waitFor(() => expect(device.preferences.entries.get(key)).toBe(JSON.stringify(build)));
    await NOXUtils.wait(10);
    expect(await app.isVersionUpdate()).toBe(expected);
  });
});
