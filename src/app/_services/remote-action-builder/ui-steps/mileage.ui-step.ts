import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { MileageComponent } from '../../../_components/remote-action-step/mileage/mileage.component';

export class MilageRemoteActionBuilderUiStep extends ScreenUiStep<MileageComponent> {
  protected async getComponent() {
    return (await import('../../../_components/remote-action-step/mileage/mileage.component'))
      .MileageComponent;
  }
}
