/*
 * Runs the delete option of the day protocol page from the tap on it to the emptied or unchanged
 * list, with stubs for the services around the page. Each example supplies a registration id and
 * what the user enters, and states whether the action goes and how many alerts appear. The action
 * sits in a BehaviorSubject that page and test share, so the result is read there. The last checks
 * look through what was logged, which must not contain the entered code.
 */
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular';
import { BehaviorSubject } from 'rxjs';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { RemoteAction } from '../../_model/remote-action';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { AlertPresenter } from '../../_services/alert/alert-presenter';
import { AppService } from '../../_services/app/app.service';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { CredentialsService } from '../../_services/credentials/credentials.service';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import { EmployeeService } from '../../_services/employee/employee.service';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { NetworkService } from '../../_services/network/network.service';
import { PushNotificationsService } from '../../_services/push-notifications/push-notifications.service';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { DayProtocolPage } from './day-protocol.page';
import { supportCode } from './support-code';

const REGISTRATION = 'cX9:APA91bHkq2Bz';
const TOKEN = '4711';
/**
 * A function, so the code is worked out when the test enters it and not when the table of examples
 * is built; the page takes its own date at that time too.
 */
const code = () => supportCode(REGISTRATION, TOKEN, new Date());

// One alert is the code prompt itself, the second tells of a wrong code. The trailing blank in the
// second example shows that input is compared as typed, without trimming. Without a registration
// id no code can be worked out: supportCode throws, the page logs that, and no second alert
// appears.
it.each([
  { name: 'the right code', regId: REGISTRATION, enter: code, isRemoved: true, alerts: 1 },
  { name: 'a wrong code', regId: REGISTRATION, enter: () => `${code()} `, isRemoved: false, alerts: 2 },
  { name: 'no code in a browser', regId: '', enter: () => '', isRemoved: false, alerts: 1 },
])('deletes a waiting action only with the right code: $name', async (example) => {
  const action = new RemoteAction({ endpoint: 'startofwork', id: 1 });
  const remoteActions$ = new BehaviorSubject<RemoteAction[] | undefined>([action]);
  const presenter = new ShownAlerts();
  const logger = new SilentLogger();
  // Both methods are watched because the page logs a verdict with log and a failure with error.
  const logged = [vi.spyOn(logger, 'log'), vi.spyOn(logger, 'error')];
  const dismissLoading = vi.fn(async () => undefined);
  const outbox: Partial<RemoteActionService> = {
    remoteActions$,
    transmittedRemoteActions$: new BehaviorSubject<RemoteAction[] | undefined>([]),
    isTransmitting$: new BehaviorSubject(false),
    // Stands in for the removal by emptying the list, which is how the test can tell that the page
    // called it.
    removeLocalRemoteAction: async () => remoteActions$.next([]),
  };
  // Partial lets a stub give just the members the page needs here. Naming T, as for AppService,
  // has the compiler check them against the real service.
  const use = <T>(provide: unknown, useValue: Partial<T>) => ({ provide, useValue });
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideTestTexts(),
      use(LoggingService, logger),
      { provide: AlertPresenter, useValue: presenter },
      use<LoadingService>(LoadingService, { showLoading: async () => undefined, dismissLoading }),
      use(RemoteActionService, outbox),
      use(ActionInterpreterService, {}),
      use<AppService>(AppService, { getTokenId: async () => TOKEN }),
      use(AppParameterService, { appParameters$: new BehaviorSubject(undefined) }),
      use(CredentialsService, { credentials$: new BehaviorSubject(undefined) }),
      use(DynFormsService, { dynForms$: new BehaviorSubject([]) }),
      use(EmployeeService, {}),
      use(ExtFilesService, { extFiles$: new BehaviorSubject([]) }),
      use(NetworkService, { connection$: new BehaviorSubject(true) }),
      use<PushNotificationsService>(PushNotificationsService, {
        regId: Promise.resolve({ id: example.regId }),
      }),
    ],
  });
  const page = TestBed.createComponent(DayProtocolPage).componentInstance;

  // The brackets reach a protected member. Awaiting the click lets the prompt's texts load, so the
  // alert is there before the tap below.
  await page['slidingOptions'].get('delete')?.onClick(action);
  const entered = example.enter();
  await presenter.tap('Löschen', { password: entered });
  // The page does not wait for the deletion in its confirm handler, so the test waits for the
  // indicator to be dismissed before it checks the outcome.
  await vi.waitFor(() => expect(dismissLoading).toHaveBeenCalled());

  expect(remoteActions$.value).toEqual(example.isRemoved ? [] : [action]);
  expect(presenter.alerts).toHaveLength(example.alerts);
  const log = JSON.stringify(logged.flatMap(({ mock }) => mock.calls));
  // Proves that something was logged at all; with an empty log the next check would hold for no
  // reason.
  expect(log).toContain('DayProtocolPage');
  // Trimmed, since the wrong code would otherwise be sought with its blank and a logged code
  // missed. The browser example enters nothing, and every text includes the empty text, hence the
  // test for entered first.
  expect(entered && log.includes(entered.trim())).toBeFalsy();
});
