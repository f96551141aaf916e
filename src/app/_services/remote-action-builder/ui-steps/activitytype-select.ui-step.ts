import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { ActivityTypeSelectComponent } from '../../../_components/remote-action-step/activitytype-select/activitytype-select.component';

export class ActivityTypeSelectRemoteActionBuilderUIStep extends ScreenUiStep<ActivityTypeSelectComponent> {
  protected async getComponent() {
    return (
      await import('../../../_components/remote-action-step/activitytype-select/activitytype-select.component')
    ).ActivityTypeSelectComponent;
  }
}
