/*
 * Supplies the screen for the executed work to the builder, with its code loaded only on request.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { ExecutedWorkComponent } from './executed-work.component';

export class ExecutedWorkRemoteActionBuilderUiStep extends ScreenUiStep<ExecutedWorkComponent> {
  protected async getComponent() {
    return (await import('./executed-work.component')).ExecutedWorkComponent;
  }
}
