/*
 * Checks which user a device still knows once its key-value entries are gone and only the
 * databases remain. Each case signs in, signs out, runs one step, empties the preferences and
 * starts the app again. The name has to survive everything but a completed change of user. A
 * further test covers a key that cannot be read.
 */
import { importProvidersFrom } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { SignInDevice } from '../../../testing/sign-in-device';
import { AREAS } from '../../app.config';
import { AuthenticationService } from '../authentication/authentication.service';
import { MobileOAuthStorageService } from '../authentication/mobile-oauth-storage.service';
import { InitializeStatus } from '../initialize/initialize-aware';
import { InitializeService } from '../initialize/initialize.service';
import { CachedFifoRemoteActionService } from '../remote-action/cached-fifo-remote-action.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { ResetterService } from '../reset/resetter.service';
import { CredentialsDaoService } from './credentials-dao.service';
import { CredentialsService } from './credentials.service';

describe('the user of a device', () => {
  let backend: Backend;
  let device: SignInDevice;

  // Called again on the same device it acts as a restart: what the device holds in preferences and
  // databases is there for the next start. It returns only when initialisation is complete, so the
  // stored user has been loaded.
  async function startApp(): Promise<void> {
    device.start(importProvidersFrom(AREAS), { provide: ModalController, useValue: {} });
    const { appStatus$ } = device.get(InitializeService);
    await vi.waitFor(() => expect(appStatus$.value).toBe(InitializeStatus.INITIALIZED));
  }

  /** Without `isCutOff` to its end. */
  async function empty(
    procedure: 'hardreset' | 'clear',
    { clearOutbox, isCutOff }: { clearOutbox?: () => Promise<void>; isCutOff?: boolean } = {},
  ): Promise<void> {
    // The spy alone calls the real method; only a given clearOutbox replaces it, to make the
    // procedure hang or fail at this point.
    const outbox = vi.spyOn(device.get(CachedFifoRemoteActionService), 'clear');
    if (clearOutbox) outbox.mockImplementation(clearOutbox);
    await device.get(ResetterService)[procedure]();
    await device.alerts.tap(procedure === 'clear' ? 'Bestätigen' : 'Hard Reset');
    await vi.waitFor(() => expect(outbox).toHaveBeenCalled());
    // A procedure that is cut off never gets as far as removing this entry, so waiting for it
    // would run into the time-out.
    if (!isCutOff)
      await vi.waitFor(() => expect(device.preferences.entries.has('resetUnderWay')).toBe(false));
  }

  async function updateApp(): Promise<void> {
    // Imitates a device that had the key only: the start that follows has to create the table and
    // copy the name into it.
    device.databases.open('kez').exec('DROP TABLE IF EXISTS credentials');
    await startApp();
  }

  beforeAll(async () => {
    backend = await startBackend();
  });
  // Otherwise the replaced outbox of one case would still be at work in the next.
  afterEach(() => vi.restoreAllMocks());
  afterAll(() => backend.close());

  // Each row holds the case, the step between sign-out and loss, and the user name expected
  // afterwards. The promise that never settles stands for an app that ends midway, the rejected
  // one for a failing step.
  it.each<[string, () => Promise<void> | void, string | undefined]>([
    ['a sign-out', () => undefined, 'anna'],
    ['an update from a version that had the name under its key only', updateApp, 'anna'],
    ['a hard reset', () => empty('hardreset'), 'anna'],
    [
      'a change of user that was cut off',
      () => empty('clear', { clearOutbox: () => new Promise(() => undefined), isCutOff: true }),
      'anna',
    ],
    [
      'a change of user that could not empty the outbox',
      () => empty('clear', { clearOutbox: () => Promise.reject(new Error('The disk is full')) }),
      'anna',
    ],
    ['a change of user', () => empty('clear'), undefined],
  ])('when all but the databases is lost after %s', async (_, before, expected) => {
    device = new SignInDevice();
    await startApp();
    await device.signIn(backend);
    device.get(AuthenticationService).logoutWithoutAlert();
    await device.get(MobileOAuthStorageService).isStored();
    // The service stores the user without waiting for it, so the test has to wait for the entry
    // before it goes on.
    await vi.waitFor(() => expect(device.preferences.entries.has('credentials')).toBe(true));
    await before();

    // From here on only the database row can supply the name.
    device.preferences.entries.clear();
    await startApp();
    expect(device.get(CredentialsService).credentials$.value?.username).toBe(expected);
  });

  it('is known while the key cannot be read, and told when it cannot be changed', async () => {
    device = new SignInDevice();
    await startApp();
    await device.signIn(backend);
    await vi.waitFor(() => expect(device.preferences.entries.has('credentials')).toBe(true));
    // The change of user fails at the outbox, so the user must remain and the alert must say so.
    await empty('clear', { clearOutbox: () => Promise.reject(new Error('The disk is full')) });
    expect(device.alerts.last.message).toMatch(/nicht gewechselt/);

    // With the key unreadable, the name can come only from the table.
    vi.spyOn(device.get(KeyValuePersistenceService), 'load').mockRejectedValue(new Error('UnknownError'));
    expect(await device.get(CredentialsDaoService).getCredentials()).toMatchObject({ username: 'anna' });
  });
});
