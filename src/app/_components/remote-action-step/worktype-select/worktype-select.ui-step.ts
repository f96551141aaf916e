/*
 * Gives the builder the worktype screen and keeps its code out of this module until `getComponent`
 * imports it.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { WorktypeSelectComponent } from './worktype-select.component';

export class WorktypeSelectRemoteActionBuilderUIStep extends ScreenUiStep<WorktypeSelectComponent> {
  protected async getComponent() {
    return (await import('./worktype-select.component')).WorktypeSelectComponent;
  }
}
