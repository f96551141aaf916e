import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { TestDevice } from '../../../testing/server-link';
import { AuthenticationService } from './authentication.service';

describe('OauthAuthenticationService', () => {
  let backend: Backend;
  let device: TestDevice;

  beforeEach(async () => {
    backend = await startBackend();
    device = new TestDevice().start();
  });

  afterEach(() => backend.close());

  it('signs in', async () => {
    await device.signIn(backend);
    const authentication = device.get(AuthenticationService);
    expect(authentication.authenticationState.value).toBe(true);
    expect(authentication.getUserName()).toBe(backend.login.username);
  });
});
