import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { ExecutedWorkComponent } from '../../../_components/remote-action-step/executed-work/executed-work.component';

export class ExecutedWorkRemoteActionBuilderUiStep extends ScreenUiStep<ExecutedWorkComponent> {
  protected async getComponent() {
    return (await import('../../../_components/remote-action-step/executed-work/executed-work.component'))
      .ExecutedWorkComponent;
  }
}
