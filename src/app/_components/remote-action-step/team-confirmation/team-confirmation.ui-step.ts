/*
 * Gives the builder the team confirmation screen; its class is imported when `getComponent` runs,
 * not when this module loads.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { TeamConfirmationComponent } from './team-confirmation.component';

export class TeamConfirmationRemoteActionBuilderUiStep extends ScreenUiStep<TeamConfirmationComponent> {
  protected async getComponent() {
    return (await import('./team-confirmation.component')).TeamConfirmationComponent;
  }
}
