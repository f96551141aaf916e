import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { OvernightStayComponent } from '../../../_components/remote-action-step/overnight-stay/overnight-stay.component';

export class OvernightStayRemoteActionBuilderUiStep extends ScreenUiStep<OvernightStayComponent> {
  protected async getComponent() {
    return (await import('../../../_components/remote-action-step/overnight-stay/overnight-stay.component'))
      .OvernightStayComponent;
  }
}
