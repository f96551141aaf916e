/*
 * Connects the overnight stay screen to the builder: the type import vanishes at build time, and
 * `getComponent` loads the class on demand.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { OvernightStayComponent } from './overnight-stay.component';

export class OvernightStayRemoteActionBuilderUiStep extends ScreenUiStep<OvernightStayComponent> {
  protected async getComponent() {
    return (await import('./overnight-stay.component')).OvernightStayComponent;
  }
}
