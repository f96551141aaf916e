/*
 * Runs the app parameter service with its real module and storage DAO over an in-memory
 * preferences store. Each startApp builds a new injector, while the store stays, so calling it
 * twice in a test acts as a restart of the app. The outbox and the communication service are plain
 * objects on which the service sets its values, and the tests read them back from there. What the
 * back end answers is whatever reply holds when sync asks for it.
 */
import { TestBed } from '@angular/core/testing';
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { SilentLogger } from '../../../testing/silent-logger';
import { PreferencesStore } from '../../_platform/preferences-store/preferences-store';
import { AuthenticationService } from '../authentication/authentication.service';
import { APILevel } from '../communication/api-level';
import { CommunicationService } from '../communication/communication.service';
import { InitializeStatus } from '../initialize/initialize-aware';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { AppParameterZivadOervice } from './app-parameter-zivad-oervice';
import { AppParameterModule } from './app-parameter.module';

describe('AppParameterZivadOervice', () => {
  // Shared by the starts within a test, so that the second start finds what the first one stored.
  // It is emptied before each test.
  const device = new MemoryPreferencesStore();
  let reply: unknown;
  let outbox: Partial<RemoteActionService>;
  let rest: Partial<CommunicationService>;

  async function startApp(): Promise<AppParameterZivadOervice> {
    TestBed.resetTestingModule();
    // Reads reply at the time of the call, so a test may set it before or after the start.
    outbox = { sendRemoteAction: async () => reply };
    rest = {};
    TestBed.configureTestingModule({
      imports: [AppParameterModule],
      providers: [
        { provide: LoggingService, useClass: SilentLogger },
        { provide: PreferencesStore, useValue: device },
        { provide: RemoteActionService, useValue: outbox },
        { provide: CommunicationService, useValue: rest },
        { provide: AuthenticationService, useValue: { authenticationState: { value: true } } },
      ],
    });
    const service = TestBed.inject(AppParameterZivadOervice);
    // The stored parameters are read asynchronously. Without this wait a test could look at the
    // settings before they are set.
    await vi.waitFor(() => expect(service.initializeStatus$.value).toBe(InitializeStatus.INITIALIZED));
    return service;
  }

  beforeEach(() => {
    device.entries.clear();
  });

  it('begins with the built-in values and steers the outbox and the requests with them', async () => {
    const service = await startApp();
    expect(service.appParameters$.value?.['kezmc.objectbased']).toBe(false);
    expect(outbox).toMatchObject({
      maxTransmission: 15,
      enableLocalNotification: true,
      minimumAge: 300_000,
      holdBackFilesDays: 30,
    });
    // 60_000 is the built-in parameter, not the 30_000 that the service falls back to when the
    // parameter gives no usable number.
    expect(rest).toEqual({ timeout: 60_000, maxWidth: 1280, maxHeight: 1280 });
  });

  it('lays the server values over them and keeps them for the next start', async () => {
    reply = {
      'kezmc.objectbased': 'true',
      'kezmc.app.close-on-backbutton': 'TRUE',
      'kezmc.remoteaction.maxtransmission': '7',
      'kezmc.remoteaction.holdbackfilesdays': 'soon',
      'kezmc.connection.timeout': '',
      'kezmc.service.imageservice.scaling.maxwidth': 0,
    };
    // The first start fetches and stores the reply. The second one does not sync, so its values
    // come from the store.
    await (await startApp()).sync(APILevel.UNKNOWN);
    const { appParameters$ } = await startApp();

    // Only the exact text "true" becomes a boolean, so "TRUE" stays text. The location age is not
    // in the reply and keeps its built-in value.
    expect(appParameters$.value).toMatchObject({
      'kezmc.objectbased': true,
      'kezmc.app.close-on-backbutton': 'TRUE',
      'kezmc.location.maxage': 10_000,
    });
    expect(outbox).toMatchObject({ maxTransmission: 7, holdBackFilesDays: 30 });
    // The empty timeout hides the built-in 60_000 and ends at the fallback of 30_000. A width of 0
    // is kept because it has no fallback.
    expect(rest).toEqual({ timeout: 30_000, maxWidth: 0, maxHeight: 1280 });
  });

  it('refuses a reply that holds no parameters', async () => {
    reply = '<html>Please accept the terms of this network</html>';
    await expect((await startApp()).sync(APILevel.UNKNOWN)).rejects.toThrow();
    // The reply is refused in fromServer before anything is stored, so a later start is not left
    // with a web page as its parameters.
    expect(device.entries.has('app_parameters')).toBe(false);
  });

  it('has nothing after a change of user', async () => {
    const service = await startApp();
    expect(service.appParameters$.value).toBeDefined();
    await service.clear();
    expect(service.appParameters$.value).toBeUndefined();
    expect(service.getFormatLabelForObject('kez/Branch')).toBeUndefined();
  });

  it('reads how lists show a type, each part only with its own keys', async () => {
    reply = {
      'kezmc.labels.branch.format': '{0}',
      'kezmc.labels.branch.icon.staticicon': 'home',
      'kezmc.labels.branch.grouping.attribute': '',
      'kezmc.labels.servicejob.format': '{0} {1}',
      'kezmc.labels.servicejob.keys': 'name, label',
    };
    const service = await startApp();
    await service.sync(APILevel.UNKNOWN);

    const branch = service.getFormatLabelForObject('kez/Branch');
    // The branch has a format but no keys for it, so the format is left out and just the icon
    // remains.
    expect(branch).toEqual({ icon: { staticIcon: 'home' } });
    // An empty attribute still counts as grouping information. The missing prefix is undefined,
    // which toEqual ignores.
    expect(service.getGroupingInfoForObject('kez/Branch')).toEqual({ attribute: '' });
    // The keys are split at the comma without trimming, which is why the second one begins with a
    // blank.
    expect(service.getFormatLabelForObject('kez/ServiceJob')?.primary).toEqual({
      value: '{0} {1}',
      databagKeys: ['name', ' label'],
    });
    // The type must be given in full: "branch" without "kez/" finds nothing, though there are
    // labels for it.
    expect(service.getFormatLabelForObject('branch')).toBeUndefined();
    expect(service.getGroupingInfoForObject('kez/ServiceJob')).toBeUndefined();
  });
});
