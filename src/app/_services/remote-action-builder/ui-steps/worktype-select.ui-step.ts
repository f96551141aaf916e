import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { WorktypeSelectComponent } from '../../../_components/remote-action-step/worktype-select/worktype-select.component';

export class WorktypeSelectRemoteActionBuilderUIStep extends ScreenUiStep<WorktypeSelectComponent> {
  protected async getComponent() {
    return (await import('../../../_components/remote-action-step/worktype-select/worktype-select.component'))
      .WorktypeSelectComponent;
  }
}
