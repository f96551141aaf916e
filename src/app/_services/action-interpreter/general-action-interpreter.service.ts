/*
 * Runs actions whatever their source: a caller, a server reply, or a callback from the error,
 * alert, remote action and event services. An action passes the preconditions first; then its type
 * picks a performer, which runs a handler, opens a screen or form, or opens a web page. The
 * constructor registers the callbacks, so this service must exist before those services can run
 * anything. Failures go to the caller of `executeAction`, while those of reply actions are only
 * logged.
 */
import { Injectable, Injector } from '@angular/core';
import type { Params } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { ObjectSelectService } from '../object-select/object-select.service';
import type { KEZObject } from '../../_model/kez-object';
import { InAppBrowser } from '../../_platform/in-app-browser/in-app-browser';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { toText } from '../../_util/functions/values';
import { AlertService } from '../alert/alert.service';
import { ErrorService } from '../error-handler/error.service';
import { EventService } from '../event/event.service';
import { LoadingService } from '../loading/loading.service';
import { LoggingService } from '../logging/logging.service';
import { OtherAppService } from '../other-app/other-app.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ToastService } from '../toast/toast.service';
import { ActionInterpreterService } from './action-interpreter.service';
import { ExportLogAction } from './actions';
import type { KEZAction } from '../../_model/kez-action';
import { ActionPreconditions } from './preconditions/action-preconditions';

const NAME = 'GeneralActionInterpreterService';

/** Screens that show one object, and the type of that. */
const OBJECT_SCREENS = new Map([
  ['servicejob-detail', 'kez/ServiceJob'],
  ['branch-detail', 'kez/Branch'],
  ['stop-detail', 'kez/TourStop'],
  ['deficiency-ticket-detail', 'kez/DeficiencyTicket'],
]);

/**
 * Every performer is offered the label, but only the one for forms uses it, when an object has to
 * be selected.
 */
type Perform = (action: KEZAction, label: string | undefined) => Promise<void>;

@Injectable({ providedIn: 'root' })
export class GeneralActionInterpreterService implements ActionInterpreterService {
  /** By the type of the action. A map: the type may come from anywhere, so that no inherited member may answer to it. */
  private readonly performers = new Map<string, Perform>([
    ['action', (action) => this.performAction(action)],
    ['navigation', (action) => this.performNavigation(action)],
    ['form', (action, label) => this.performFormAction(action, label)],
    ['browser', (action) => this.performBrowserAction(action)],
  ]);

  constructor(
    private readonly logger: LoggingService,
    private readonly injector: Injector,
    private readonly preconditions: ActionPreconditions,
    private readonly navigation: NavController,
    private readonly browser: InAppBrowser,
    private readonly otherApp: OtherAppService,
    private readonly toast: ToastService,
    private readonly loadingService: LoadingService,
    private readonly objectSelect: ObjectSelectService,
    errorService: ErrorService,
    alertService: AlertService,
    remoteActionService: RemoteActionService,
    eventService: EventService,
  ) {
    // `runForReply` catches what goes wrong, so the dropped promise cannot end as an unhandled
    // rejection.
    remoteActionService.actionEvent$.subscribe((action) => void this.runForReply(action));
    // A failure of these has no caller to go to: the global error handler shows it.
    errorService.setExportLogFunction(() => void this.executeAction(ExportLogAction));
    alertService.exportLogFn = () => void this.executeAction(ExportLogAction);
    errorService.setExecuteActionFunction((action) => void this.executeAction(action));
    // The returned promise resolves without waiting for the action, so awaiting it tells neither
    // when the action ended nor whether it failed.
    remoteActionService.setExecuteActionFunction(async (action) => void this.executeAction(action));
    eventService.setExecuteActionFunction(async (action) => void this.executeAction(action));
  }

  async executeAction(action: KEZAction, label?: string): Promise<void> {
    // Lets the preconditions start an action later under the same label. It enters at the top
    // again and is checked anew.
    const runAgain = (again: KEZAction) => this.executeAction(again, label);
    // A refusal resolves quietly, so the caller cannot tell it from an action that was performed.
    if (!(await this.preconditions.canPerformAction(action, runAgain))) return;
    const perform = this.performers.get(action.type);
    if (!perform) {
      this.logger.warn(NAME, '- Unknown action type', action.type);
      throw new Error(`Unknown action type ${action.type}`);
    }
    await perform(action, label);
  }

  /** The reply itself was a success, whatever becomes of the action. */
  private async runForReply(action: KEZAction): Promise<void> {
    try {
      await this.executeAction(action);
      this.logger.log(NAME, '- actionEvent successfull executed');
    } catch (error) {
      this.logger.error(NAME, '- Error executing actionEvent', error);
    }
  }

  private async performAction(action: KEZAction): Promise<void> {
    // Loaded when the first action needs it; later imports get the same module without evaluating
    // it again.
    const { ACTION_HANDLERS } = await import('./action-handlers');
    const handler = ACTION_HANDLERS.get(action.target);
    // Unlike an unknown type, an unknown target does not throw: it ends in a warning and at most a
    // toast.
    if (!handler) return this.reportUnknownTarget(action.target);
    this.logger.log(NAME, '- Executing action', action);
    try {
      // Injected only now, so that a handler and the services it needs are not created before one
      // of its actions runs.
      await this.injector.get(handler).executeAction(action.params);
    } catch (error) {
      this.logger.error(NAME, '- Error executing action', error);
      // Passed on after logging, because the caller still has to learn of the failure. For a reply
      // action, `runForReply` then logs it a second time.
      throw error;
    }
  }

  private async reportUnknownTarget(target: string): Promise<void> {
    this.logger.warn(NAME, 'Unknown Action Target', target);
    // Servers answer "OK" where there is nothing to do.
    if (target.toUpperCase() !== 'OK') await this.toast.show(`#Action not implemented: ${target}`);
  }

  private async performNavigation({ target, params }: KEZAction): Promise<void> {
    // Documenting photos may need a choice first.
    if (target === 'photodocu') return this.performAction({ type: 'action', target, params });
    const objRef = OBJECT_SCREENS.get(target);
    // OBJREF is spread last and so wins over a parameter of that name. For 'branch-detail' with {
    // id: '3' } the query becomes { id: '3', OBJREF: 'kez/Branch' }; for a target outside the map,
    // spreading undefined adds nothing.
    const queryParams = { ...params, ...(objRef && { OBJREF: objRef }) };
    await this.navigation.navigateForward(`/feature/${target}`, { queryParams });
  }

  private async performFormAction({ target, params }: KEZAction, label = ''): Promise<void> {
    const queryParams = { dynFormId: target, targetRef: params?.['targetRef'] };
    // Without the selector the form opens at once, and no object travels with it.
    if (!convertStringBool(params?.['useObjectSelector'])) return this.openForm(queryParams);
    // The menu's indicator would cover the choice.
    await this.loadingService.dismissLoading();
    const object = await this.objectSelect.select(toText(queryParams.targetRef), label, {
      filterType: toText(params?.['filterType']),
      filterObject: toText(params?.['filterObject']),
    });
    // When no object comes back, the action ends here without a form and without an error.
    if (object) await this.openForm(queryParams, object);
  }

  /** The object itself travels with the navigation: an address could only hold a text. */
  private async openForm(queryParams: Params, object?: KEZObject): Promise<void> {
    const state = object && { object };
    await this.navigation.navigateForward('/feature/dyn-form', { queryParams, state });
  }

  private async performBrowserAction({ target }: KEZAction): Promise<void> {
    this.logger.log(NAME, 'Open Browser for action target', target);
    // Checked before anything is opened: 'javascript:' or 'tel:' throws here, and the error goes
    // to the caller.
    if (!isWebAddress(target)) throw new Error(`Not the address of a web page: ${target}`);
    // The browser opens the page only if `open` calls the function it is given. The host leaves
    // out path and query but keeps an explicit port other than the default.
    await this.otherApp.open(new URL(target).host, () => this.browser.open(target));
  }
}

/** Other schemes could start apps or run scripts. */
function isWebAddress(url: string): boolean {
  return /^https?:\/\//i.test(url);
}
