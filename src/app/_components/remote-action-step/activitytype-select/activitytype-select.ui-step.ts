/*
 * Supplies the activity type screen to the builder; only the type is imported statically, so the
 * screen loads on demand.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { ActivityTypeSelectComponent } from './activitytype-select.component';

export class ActivityTypeSelectRemoteActionBuilderUIStep extends ScreenUiStep<ActivityTypeSelectComponent> {
  protected async getComponent() {
    return (await import('./activitytype-select.component')).ActivityTypeSelectComponent;
  }
}
