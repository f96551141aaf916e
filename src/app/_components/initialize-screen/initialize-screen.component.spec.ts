/*
 * Tests two critical timings of the screen: the app is ready before the modal has come up, and the
 * user taps the retry button twice in a row. `prepare` replaces the services with stubs and uses
 * one subject both as the app status and as the status of the single service, so that one value
 * steers the whole screen. Promises that the tests resolve by hand hold back the modal or the
 * synchronisation for as long as needed.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { ReinitAction, SilentSyncAction } from '../../_services/action-interpreter/actions';
import type { KEZAction } from '../../_model/kez-action';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { InitializeStatus } from '../../_services/initialize/initialize-aware';
import { InitializeService } from '../../_services/initialize/initialize.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { InitializeScreenComponent } from './initialize-screen.component';

/**
 * Has to run before the component is created, since its fields inject the services. The stubbed
 * sign-in is `true`; with `false` the retry would skip the synchronisation.
 */
function prepare(
  status: BehaviorSubject<InitializeStatus>,
  executeAction: (action: KEZAction) => Promise<void>,
) {
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: LoggingService, useValue: new SilentLogger() },
      { provide: ActionInterpreterService, useValue: { executeAction } },
      { provide: AuthenticationService, useValue: { authenticationState: new BehaviorSubject(true) } },
      { provide: ErrorService, useValue: {} },
      { provide: LoadingService, useValue: { showLoading: async () => {}, dismissLoading: async () => {} } },
      {
        provide: InitializeService,
        useValue: { appStatus$: status, serviceStatusMap: new Map([['CarsZivadOervice', status]]) },
      },
    ],
  });
}

it('closes by itself when the data were there before its modal has come up', async () => {
  prepare(new BehaviorSubject<InitializeStatus>(InitializeStatus.INITIALIZED), async () => {});
  let comesUp = () => {};
  // The executor runs at once, so `comesUp` is the real resolver from here on.
  const shown = new Promise<void>((resolve) => (comesUp = resolve));
  const dismiss = vi.fn(() => shown);
  // The screen looks for the closest `ion-modal` and calls its `dismiss`, so a bare element with
  // that one method is enough.
  const modal = Object.assign(document.createElement('ion-modal'), { dismiss });
  const fixture = TestBed.createComponent(InitializeScreenComponent);
  const element = fixture.nativeElement as HTMLElement;
  modal.append(element);
  // The screen waits half a second before it closes, hence the polling.
  await vi.waitFor(() => expect(dismiss).toHaveBeenCalled());
  comesUp();
  await fixture.whenStable();
  expect(element.querySelector('ion-button')).toBeNull();
});

it('tries once when an impatient user taps "Try again" twice', async () => {
  let endSync = () => {};
  const synchronised = new Promise<void>((resolve) => (endSync = resolve));
  const executed: KEZAction[] = [];
  const executeAction = async (action: KEZAction) => {
    // Recorded before the wait, so that a second run would show up even while the first is held
    // back.
    executed.push(action);
    if (action === SilentSyncAction) await synchronised;
  };
  const status = new BehaviorSubject(InitializeStatus.FAILED_INITIALIZE);
  prepare(status, executeAction);
  const fixture = TestBed.createComponent(InitializeScreenComponent);
  await fixture.whenStable();
  const button = (fixture.nativeElement as HTMLElement).querySelector('ion-button');
  button?.click();
  button?.click();
  // Ends the synchronisation only after both clicks, so the second one falls into the running
  // first attempt.
  endSync();
  await vi.waitFor(() => expect(executed).toContain(ReinitAction));
  await fixture.whenStable();
  expect(executed).toEqual([SilentSyncAction, ReinitAction]);
});
