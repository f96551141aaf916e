import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { TeamConfirmationComponent } from '../../../_components/remote-action-step/team-confirmation/team-confirmation.component';

export class TeamConfirmationRemoteActionBuilderUiStep extends ScreenUiStep<TeamConfirmationComponent> {
  protected async getComponent() {
    return (
      await import('../../../_components/remote-action-step/team-confirmation/team-confirmation.component')
    ).TeamConfirmationComponent;
  }
}
