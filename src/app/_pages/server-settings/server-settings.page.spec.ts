/*
 * Drives the settings page through its class against a back end that is started and closed around
 * each test. Edits go in as `ionChange` events and scans through the replaceable `scan`. The
 * outcome is read from the signals of the page, the alerts of the device and the addresses
 * collected in `opened`. The device is connected before a test creates the page, because the page
 * takes over the server in use as it is built.
 */
import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { configFor } from '../../../testing/backend-access';
import { SignInDevice } from '../../../testing/sign-in-device';
import { BarcodeError } from '../../_platform/barcode-scanner/barcode-error';
import { BarcodeScanner } from '../../_platform/barcode-scanner/barcode-scanner';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { CommunicationDaoService } from '../../_services/communication/communication-dao.service';
import { CommunicationService } from '../../_services/communication/communication.service';
import { NOXErrorHandlerModule } from '../../_services/error-handler/nox-error-handler.module';
import { LoadingService } from '../../_services/loading/loading.service';
import { ServerSettingsPage } from './server-settings.page';

describe('ServerSettingsPage', () => {
  let device: SignInDevice;
  let backend: Backend;
  let opened: string[];
  let scannedText: string;
  // The provider calls this variable anew at each scan, so a test can exchange it after the page
  // was created.
  let scan: () => Promise<string>;

  function openPage(): ServerSettingsPage {
    return TestBed.createComponent(ServerSettingsPage).componentInstance;
  }

  const typed = (value: string) => new CustomEvent('ionChange', { detail: { value } });

  beforeEach(async () => {
    backend = await startBackend();
    opened = [];
    scan = async () => scannedText;
    device = new SignInDevice().start(
      importProvidersFrom(NOXErrorHandlerModule),
      { provide: NavController, useValue: { navigateBack: async (url: string) => opened.push(url) } },
      { provide: LoadingService, useValue: { showLoading: async () => {}, dismissLoading: async () => {} } },
      { provide: BarcodeScanner, useValue: { isAvailable: true, scan: () => scan() } },
    );
    await device.connect(backend.url);
  });

  afterEach(() => backend.close());

  it('starts the first edit from the server in use, so that a new host keeps the port', async () => {
    const inUse = configFor(backend.url);
    const page = openPage();
    // Names under `.invalid` never resolve, so the save fails at the connection and the server in
    // use has to stay.
    page.hostEdited(typed('http://nowhere.invalid'));
    await page.onSave();
    expect(page.errorMessage()).toContain('Die Servereinstellungen sind fehlerhaft: ');
    expect(device.get(CommunicationService).serverConfig$.value).toEqual(inUse);

    // The edit trims the blank and the clean-up at saving strips the outer slashes, so the stored
    // record equals the first one again.
    page.hostEdited(typed(`/${inUse.host}// `));
    expect(page.shownConfig().port).toBe(inUse.port);
    await page.onSave();
    expect(page.errorMessage()).toBe('');
    expect(opened).toEqual(['/login']);
    expect(device.get(CommunicationService).serverConfig$.value).toEqual(inUse);
  });

  it.each(['localhost', 'HTTP:localhost', 'http:/localhost', 'http:////localhost/'])(
    'understands the host "%s" as users type it',
    async (typedHost) => {
      const load = vi.spyOn(device.get(CommunicationService), 'loadRemoteIdentityServer').mockResolvedValue();
      const page = openPage();
      page.hostEdited(typed(typedHost));
      await page.onSave();
      const scheme = typedHost === 'localhost' ? 'https' : 'http';
      expect(load.mock.calls[0]?.[0].host.toLowerCase()).toBe(`${scheme}://localhost`);
    },
  );

  it('gives up on an address that stays silent', async () => {
    // The answer would come after a minute, the client gives up after 50 ms; so it is the timeout
    // that ends the save.
    device.get(CommunicationService).timeout = 50;
    backend.switches.set('identityserver', { delay: 60_000 });
    const page = openPage();
    await page.onSave();
    expect(page.errorMessage()).toContain('Keine Verbindung zum Server möglich!');
    expect(opened).toEqual([]);
  });

  it('returns to the old identity server when the new configuration cannot be stored', async () => {
    const other = await startBackend();
    const setIdentityServer = vi.spyOn(device.get(AuthenticationService), 'setIdentityServer');
    // The new server answers and becomes the identity server before the storing fails. This is why
    // two calls are expected below: the new origin, then the old one.
    vi.spyOn(device.get(CommunicationDaoService), 'saveServerConfig').mockRejectedValue(new Error('full'));
    const page = openPage();
    page.portEdited(typed(new URL(other.url).port));
    await page.onSave();
    expect(page.errorMessage()).toContain('full');
    expect(opened).toEqual([]);
    expect(setIdentityServer.mock.calls.map(([issuer]) => issuer && new URL(issuer).origin)).toEqual([
      new URL(other.url).origin,
      new URL(backend.url).origin,
    ]);
    await other.close();
  });

  it('takes over a scanned configuration and refuses any other code', async () => {
    const page = openPage();
    // The loop assigns to the outer variable that `scan` reads. The first text is no JSON at all;
    // the other three can be parsed but are no object with members.
    for (scannedText of ['https://example.org', 'null', '[]', '7']) await page.scanQR();
    expect(device.alerts.alerts).toHaveLength(4);
    expect(device.alerts.last.subHeader).toContain('Dieser QR-Code enthält keine Servereinstellungen.');
    expect(page.isDirty()).toBe(false);

    // The numeric port has to arrive as text and the absent query string as an empty one, since
    // the fields hold texts.
    scannedText = JSON.stringify({ name: 'CUSTOM', host: 'example.org', port: 8443 });
    await page.scanQR();
    expect(page.shownConfig()).toEqual({
      name: 'CUSTOM',
      host: 'example.org',
      port: '8443',
      queryString: '',
    });
    expect(device.alerts.alerts).toHaveLength(4);
  });

  it('asks no other host than the one that it shows', async () => {
    const load = vi.spyOn(device.get(CommunicationService), 'loadRemoteIdentityServer').mockResolvedValue();
    const page = openPage();
    // In a URL all that precedes an "@" is user name and password, so such a port would turn
    // `example.org` into a user name and `evil.example` into the host.
    for (const port of ['443@evil.example', '@evil.example']) {
      scannedText = JSON.stringify({ name: 'CUSTOM', host: 'example.org', port, queryString: '/' });
      await page.scanQR();
      await page.onSave();
      expect(page.errorMessage()).toContain('Die Servereinstellungen sind fehlerhaft: ');
    }
    // Neither a request nor a change of page may have happened, though the save was tried twice.
    expect([load.mock.calls, opened]).toEqual([[], []]);
  });

  it('stays silent when the scan is cancelled, and explains a refused or missing camera', async () => {
    const page = openPage();
    scan = () => Promise.reject(new Error(BarcodeError.CANCELLED));
    await page.scanQR();
    expect(device.alerts.alerts).toEqual([]);
    scan = () => Promise.reject(new Error(BarcodeError.CAMERA_PERMISSION_DENIED));
    await page.scanQR();
    scan = () => Promise.reject(new Error(BarcodeError.NO_CAMERA));
    await page.scanQR();
    // The cancelled scan added nothing, so the list holds just the two later failures, in their
    // order.
    expect(device.alerts.alerts.map(({ header }) => header)).toEqual(['Berechtigung', 'Keine Kamera']);
    expect(page.isDirty()).toBe(false);
  });
});
