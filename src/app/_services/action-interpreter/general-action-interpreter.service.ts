import { Inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { AlertService } from '../alert/alert.service';
import { ErrorService } from '../error-handler/error.service';
import { EventService } from '../event/event.service';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ToastService } from '../toast/toast.service';
import { ActionHandler } from './action-handler';
import { ActionInterpreterService } from './action-interpreter.service';
import { ExportLogAction } from './actions';
import type { KEZAction, KEZActionType } from './kez-action';

const NAME = 'GeneralActionInterpreterService';

@Injectable({ providedIn: 'root' })
export class GeneralActionInterpreterService implements ActionInterpreterService {
  private readonly performers: Partial<Record<KEZActionType, (action: KEZAction) => Promise<void>>> = {
    action: (action) => this.performAction(action),
    navigation: (action) => this.performNavigation(action),
  };

  constructor(
    private readonly logger: LoggingService,
    @Inject(ActionHandler) private readonly handlers: readonly ActionHandler[],
    private readonly navigation: NavController,
    private readonly toast: ToastService,
    errorService: ErrorService,
    alertService: AlertService,
    remoteActionService: RemoteActionService,
    eventService: EventService,
  ) {
    // A failure of these has no caller to go to: the global error handler shows it.
    errorService.setExportLogFunction(() => void this.executeAction(ExportLogAction));
    alertService.exportLogFn = () => void this.executeAction(ExportLogAction);
    errorService.setExecuteActionFunction((action) => void this.executeAction(action));
    remoteActionService.setExecuteActionFunction(async (action) => void this.executeAction(action));
    eventService.setExecuteActionFunction(async (action) => void this.executeAction(action));
  }

  async executeAction(action: KEZAction): Promise<void> {
    const perform = this.performers[action.type];
    if (!perform) {
      this.logger.warn(NAME, '- Unknown action type', action.type);
      throw new Error(`Unknown action type ${action.type}`);
    }
    await perform(action);
  }

  private async performAction(action: KEZAction): Promise<void> {
    const handler = this.handlers.find(({ name }) => name === action.target);
    if (!handler) return this.reportUnknownTarget(action.target);
    this.logger.log(NAME, '- Executing action', action, handler.name);
    try {
      await handler.executeAction(action.params);
    } catch (error) {
      this.logger.error(NAME, '- Error executing action', error);
      throw error;
    }
  }

  private async reportUnknownTarget(target: string): Promise<void> {
    this.logger.warn(NAME, 'Unknown Action Target', target);
    // Servers answer "OK" where there is nothing to do.
    if (target.toUpperCase() !== 'OK') await this.toast.show(`#Action not implemented: ${target}`);
  }

  private async performNavigation({ target, params }: KEZAction): Promise<void> {
    await this.navigation.navigateForward(`/feature/${target}`, { queryParams: params });
  }
}
