/*
 * Runs the service with its real store and real texts, and replaces what lies around it: the back
 * end, the sign-in and the device's storage. `startApp` builds the services anew, while `device`
 * lives for a whole test, so a second call acts as a restart with the data still stored. What the
 * user would see is read with `shown`.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { getDefaultOptions, startOfWeek } from 'date-fns';
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { PreferencesStore } from '../../_platform/preferences-store/preferences-store';
import { AuthenticationService } from '../authentication/authentication.service';
import { APILevel } from '../communication/api-level';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ServerTexts } from '../texts/server-texts';
import { TranslationsZivadOervice } from './translations-zivad-oervice';
import { TranslationsModule } from './translations.module';

describe('TranslationsZivadOervice', () => {
  let device: MemoryPreferencesStore;
  // The stub reads this variable at each request, so a test can change the answer between two
  // syncs.
  let reply: unknown;
  let texts: TranslateService;

  function startApp(): TranslationsZivadOervice {
    // Discards the services of an earlier start, and with them the texts they had laid over the
    // built-in ones.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      imports: [TranslationsModule],
      providers: [
        provideTestTexts(),
        { provide: LoggingService, useClass: SilentLogger },
        { provide: PreferencesStore, useValue: device },
        { provide: RemoteActionService, useValue: { sendRemoteAction: async () => reply } },
        { provide: AuthenticationService, useValue: { authenticationState: { value: true } } },
      ],
    });
    texts = TestBed.inject(TranslateService);
    texts.use('en');
    return TestBed.inject(TranslationsZivadOervice);
  }

  const shown = (...keys: string[]): unknown[] => keys.map((key): unknown => texts.instant(key));

  beforeEach(() => {
    device = new MemoryPreferencesStore();
    reply = {
      kezlabels: {
        en: { COMMON: { SYNC: { TITLE: 'Refresh' } }, MENU: { FORMS: 'Forms' } },
        it: { COMMON: { SYNC: { TITLE: 'Aggiorna' } } },
      },
    };
  });

  it('lays the server texts over the built-in ones, also after a restart and for a language chosen later', async () => {
    await startApp().sync(APILevel.CUSTOMTRANSLATIONS);
    expect(shown('COMMON.SYNC.TITLE', 'COMMON.SYNC.CONFIRM', 'MENU.FORMS')).toEqual([
      'Refresh',
      'Confirm',
      'Forms',
    ]);

    // The new services share nothing with the old ones but `device`.
    const restarted = startApp();
    // The stored texts are not in effect before `initializeCompleted`, so the built-in one shows.
    expect(shown('COMMON.SYNC.TITLE')).toEqual(['Synchronize']);
    await restarted.initializeCompleted();
    expect(shown('COMMON.SYNC.TITLE')).toEqual(['Refresh']);
    // Italian was not in use when the stored texts were laid; the change of language makes
    // `ServerTexts` lay them again. `CONFIRM` is not among the server's texts and keeps its
    // built-in wording.
    texts.use('it');
    expect(shown('COMMON.SYNC.TITLE', 'COMMON.SYNC.CONFIRM')).toEqual(['Aggiorna', 'Conferma']);
  });

  it('takes back the earlier texts only when the new ones are there', async () => {
    const service = startApp();
    await service.sync(APILevel.CUSTOMTRANSLATIONS);
    // A plain string is no dictionary, so the store rejects it and the texts of the first sync
    // stay.
    reply = 'Maintenance';
    await expect(service.sync(APILevel.CUSTOMTRANSLATIONS)).rejects.toThrow('did not answer');
    expect(shown('COMMON.SYNC.TITLE', 'MENU.FORMS')).toEqual(['Refresh', 'Forms']);
    reply = { kezlabels: { en: { MENU: { FORMS: 'Papers' } } } };
    await service.sync(APILevel.CUSTOMTRANSLATIONS);
    // The new document lacks `COMMON`, so the built-in title is back, while `FORMS` has its new
    // wording.
    expect(shown('COMMON.SYNC.TITLE', 'MENU.FORMS')).toEqual(['Synchronize', 'Papers']);
  });

  it('takes back its own texts and leaves those of others', async () => {
    const service = startApp();
    await service.sync(APILevel.CUSTOMTRANSLATIONS);
    // Hands in texts under another area name, which `clear` must not affect.
    TestBed.inject(ServerTexts).put('articles', { en: { SCREW: 'Screw' } });
    await service.clear();
    // `MENU.FORMS` exists in the server's texts alone, so without them it is empty and not the key
    // itself.
    expect(shown('COMMON.SYNC.TITLE', 'MENU.FORMS', 'SCREW')).toEqual(['Synchronize', '', 'Screw']);
    expect(device.entries.size).toBe(0);
  });

  it('asks no back end that has no texts', async () => {
    const service = startApp();
    await service.sync(APILevel.CUSTOMTRANSLATIONS);
    // At this level the service does without the request: `reply` still holds texts, yet the
    // built-in title returns.
    await service.sync(APILevel.REQUIREDUSERACTIONS);
    expect(shown('COMMON.SYNC.TITLE')).toEqual(['Synchronize']);
    // Encoded twice: `save` turns the empty document into the text `{}`, and the store's entry is
    // the JSON of that text, hence the quotes.
    expect(device.entries.get('_custom_translations')).toBe('"{}"');
  });

  it('lets every week of the app begin on Monday', async () => {
    startApp();
    // The setting is made during the start, which `startApp` does not wait for.
    await vi.waitFor(() => expect(getDefaultOptions().weekStartsOn).toBe(1));
    // Months count from zero, and the day tested is a Sunday. A week that begins on Sunday would
    // start on that same day; one that begins on Monday starts six days earlier.
    expect(startOfWeek(new Date(2026, 2, 1))).toEqual(new Date(2026, 1, 23));
  });
});
