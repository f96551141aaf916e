/*
 * Tests that ResetterService asks first, keeps the order, survives a failing member and completes
 * a procedure that was cut off. The helper builds a new service around members that only record
 * their calls. The alerts and the preferences store are shared by all the services built, so a
 * second call of the helper plays the next start of the app on the same device.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { PreferencesStore } from '../../_platform/preferences-store/preferences-store';
import { AlertPresenter } from '../alert/alert-presenter';
import { AuthenticationService } from '../authentication/authentication.service';
import { InitializeAware, InitializeStatus } from '../initialize/initialize-aware';
import { LoadingPresenter } from '../loading/loading-presenter';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { Resetable } from './resetable';
import { ResetterService } from './resetter.service';

/**
 * The credentials stand in the middle, so that a hard reset has to skip them and still go on with
 * the member after them.
 */
const MEMBERS = ['AppZivadOervice', 'CredentialsZivadOervice', 'FileManagerService'];

/**
 * Is initialised from the beginning, so that finishInterrupted has no loading data to wait for.
 */
const loaded: InitializeAware = {
  serviceName: 'Loaded',
  initializeStatus$: new BehaviorSubject<InitializeStatus>(InitializeStatus.INITIALIZED),
  initialize: async () => undefined,
  initializeCompleted: async () => undefined,
};

describe('ResetterService', () => {
  const alerts = new ShownAlerts();
  const calls: string[] = [];
  const store = new MemoryPreferencesStore();
  let indicators = 0;

  // The first name picks the member whose operations reject, the second the one whose operations
  // never end.
  function resetter(failing?: string, hanging?: string): ResetterService {
    // Emptied in place, because the recording functions and the expectations share this one array.
    calls.length = 0;
    const call = (name: string, operation: string) => async () => {
      // Recorded before the failure or the hang, so a member that fails still shows up in the
      // expected calls.
      calls.push(`${operation} ${name}`);
      if (name === failing) throw new Error('database is locked');
      // A promise that never settles holds the loop at this member, as if the app had ended there:
      // the later members are not called and the mark of the procedure is not removed.
      if (name === hanging) await new Promise(() => undefined);
    };
    // Counts the indicators that are shown at the moment; back at 0, each one presented has been
    // dismissed.
    const indicator = { present: async () => void indicators++, dismiss: async () => indicators-- };
    // Drops the former injector, so that the next inject creates a new ResetterService; what lies
    // in the store outlives it.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        { provide: LoggingService, useClass: SilentLogger },
        { provide: AlertPresenter, useValue: alerts },
        { provide: PreferencesStore, useValue: store },
        { provide: InitializeAware, useValue: loaded, multi: true },
        { provide: DbPersistenceService, useValue: {} },
        { provide: LoadingPresenter, useValue: { create: async () => indicator } },
        {
          provide: AuthenticationService,
          useValue: { logoutWithoutAlert: () => void calls.push('sign out') },
        },
        MEMBERS.map((name) => ({
          provide: Resetable,
          useValue: { serviceName: name, reset: call(name, 'reset'), clear: call(name, 'clear') },
          multi: true,
        })),
      ],
    });
    return TestBed.inject(ResetterService);
  }

  // The first member fails in each row, so the calls after it prove that the loop goes on. It is
  // not the service of the queued actions, so clear still reaches the credentials. The sign-out
  // belongs to clear alone and comes before the members.
  it.each<['reset' | 'hardreset' | 'clear', string, string[]]>([
    ['reset', 'Bestätigen', MEMBERS.map((name) => `reset ${name}`)],
    ['hardreset', 'Hard Reset', ['clear AppZivadOervice', 'clear FileManagerService']],
    ['clear', 'Bestätigen', ['sign out', ...MEMBERS.map((name) => `clear ${name}`)]],
  ])(
    '%s waits for the confirmation, then does all in order, also after a failure',
    async (operation, confirm, expected) => {
      await resetter('AppZivadOervice')[operation]();
      // The operation has ended with the question on display, and nothing may have been emptied by
      // then.
      expect(calls).toEqual([]);
      await alerts.tap(confirm);
      // The confirmation starts the procedure without handing back its promise, so the test has to
      // poll for the result.
      await vi.waitFor(() => expect(calls).toEqual(expected));
      await vi.waitFor(() => expect(indicators).toBe(0));
    },
  );

  it('finishes at the next start what the end of the app has cut off, once', async () => {
    await resetter(undefined, 'CredentialsZivadOervice').clear();
    await alerts.tap('Bestätigen');
    await vi.waitFor(() => expect(calls).toContain('clear CredentialsZivadOervice'));
    // The procedure starts over instead of going on at the member that hung, so the emptied record
    // again holds the sign-out and all three members.
    await resetter().finishInterrupted();
    expect(calls).toEqual(['sign out', ...MEMBERS.map((name) => `clear ${name}`)]);
    // The completed run has removed the mark, so a further start does nothing.
    await resetter().finishInterrupted();
    expect(calls).toEqual([]);
  });
});
