/*
 * Checks what the envelope tells about a phone and how it copes with a push registration that
 * arrives, fails or comes late. Each test hands in its own registration promise, and the device
 * details are fixed, so the expected members follow from these two inputs.
 */
import { EMPTY } from 'rxjs';
import { SignInDevice } from '../../../testing/sign-in-device';
import { AppService, type DeviceInfo } from '../app/app.service';
import type { PushRegistration } from '../push-notifications/push-notifications.service';
import { RequestEnvelopeService } from './request-envelope.service';

const PHONE: DeviceInfo = {
  name: 'Van 7',
  model: 'Pixel 4',
  platform: 'android',
  operatingSystem: 'android',
  osVersion: '16',
  manufacturer: 'Google',
  isVirtual: false,
  memUsed: 1000,
  realDiskFree: 2000,
  realDiskTotal: 3000,
  webViewVersion: '140',
};

describe('RequestEnvelopeService', () => {
  async function envelopeOf(regId: Promise<PushRegistration>): Promise<RequestEnvelopeService> {
    const device = new SignInDevice().start();
    const app = device.get(AppService);
    vi.spyOn(app, 'getDeviceInfo').mockResolvedValue(PHONE);
    // Built by hand instead of injected, so that the test controls when and how the registration
    // settles.
    const envelope = new RequestEnvelopeService(app, device.logger, { regId, notification: EMPTY });
    await app.getTokenId();
    return envelope;
  }

  async function membersFor(regId: Promise<PushRegistration>): Promise<unknown> {
    // The round trip through JSON drops undefined members, as sending does, so that their absence
    // can be checked.
    return JSON.parse(JSON.stringify(await (await envelopeOf(regId)).getMembers()));
  }

  afterEach(() => vi.useRealTimers());

  it('tells what a phone is and where it gets its messages', async () => {
    const members = await membersFor(Promise.resolve({ id: 'registration', type: 'FCM' }));
    expect(members).toMatchObject({
      andversion: '16',
      deviceName: 'Van 7',
      memUsed: 1000,
      realDiskFree: 2000,
      realDiskTotal: 3000,
      webViewVersion: '140',
      operatingSystem: 'OS_ANDROID',
      regId: 'registration',
      reqType: 'CMT_FCM',
    });
  });

  // The registrations are functions, so that the rejected promise comes into being only when its
  // test runs and the service can catch it.
  it.each<[string, () => Promise<PushRegistration>, string | undefined]>([
    ['failed on a phone', async () => ({ id: '', type: 'FCM' }), 'CMT_FCM'],
    ['does not exist in a browser', async () => ({ id: '', type: '' }), undefined],
    ['broke', () => Promise.reject(new Error('broken')), undefined],
  ])('leaves out a registration that %s', async (_case, registration, reqType) => {
    const members = await membersFor(registration());
    expect(members).not.toHaveProperty('regId');
    expect(members).toHaveProperty('appType');
    expect((members as { reqType?: string }).reqType).toBe(reqType);
  });

  it('waits once and not for ever for a registration that the user has to allow', async () => {
    let register = (_registration: PushRegistration) => {};
    // The Promise constructor calls its function at once, so register is the real resolve before
    // envelopeOf is entered.
    const envelope = await envelopeOf(new Promise((resolve) => (register = resolve)));
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const first = envelope.getMembers();
    await vi.advanceTimersByTimeAsync(5000);
    expect((await first)['regId']).toBeUndefined();
    // No timer is advanced for this call: a second wait would leave it hanging.
    expect((await envelope.getMembers())['regId']).toBeUndefined();
    register({ id: 'late', type: 'FCM' });
    // Advancing by 0 lets the pending promise callbacks run, which store the late registration.
    await vi.advanceTimersByTimeAsync(0);
    expect((await envelope.getMembers())['regId']).toBe('late');
  });
});
