/*
 * Tests the export of the log without a sign-in against a backend that is started anew for each
 * test and closed after it. One test follows a successful export down to the request that arrived,
 * the other checks the texts for a missing connection and for a refusal.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { SignInDevice } from '../../../testing/sign-in-device';
import { ResourceManagerService } from './resource-manager.service';

describe('ResourceManagerZivadOervice', () => {
  let backend: Backend;
  let device: SignInDevice;

  beforeEach(async () => {
    backend = await startBackend();
    device = new SignInDevice().start();
  });

  afterEach(() => backend.close());

  const shown = () => [device.alerts.last.header, device.alerts.last.subHeader, device.alerts.last.message];

  it('transmits the log of a user who is not signed in', async () => {
    const entry = { level: 2, timestamp: 1, message: 'Broken' };
    // The null must arrive as an empty string, which the expected body below checks.
    vi.spyOn(device.logger, 'exportLogs').mockResolvedValue([{ ...entry, stacktrace: null }]);
    await device.connect(backend.url);
    await device.get(ResourceManagerService).transmitAnonymousLogs(backend.passphrase);
    expect(shown()).toEqual(['Success', undefined, 'Erfolgreich exportiert.']);
    // Without a request the body is undefined, so the next expectation fails with a readable
    // difference instead of a TypeError here.
    const { body, headers } = backend.requests.at(-1) ?? {};
    expect(body).toEqual({ passphrase: backend.passphrase, logs: [{ ...entry, stacktrace: '' }] });
    // expect.anything() matches neither null nor undefined, so a header that is present without a
    // value passes too.
    expect(headers).not.toHaveProperty('authorization', expect.anything());
    expect(JSON.stringify(device.logger.lines)).not.toContain(backend.passphrase);
  });

  it('says why the log was not transmitted', async () => {
    const resources = device.get(ResourceManagerService);
    await resources.transmitAnonymousLogs('code');
    // No server is connected yet, so there is no status and the general text is shown.
    expect(shown()[1]).toBe('Unbekannter Fehler aufgetreten. Logs wurden nicht exportiert.');
    await device.connect(backend.url);
    await resources.transmitAnonymousLogs('wrong');
    // The wrong passphrase is answered with 403, the one status that has a text of its own.
    expect(shown()[1]).toMatch(/^Zugriff verweigert/);
  });
});
