import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { CarSelectRaStepComponent } from '../../../_components/remote-action-step/car-select-ra-step/car-select-ra-step.component';

export class CarSelectRemoteActionBuilderUiStep extends ScreenUiStep<CarSelectRaStepComponent> {
  protected async getComponent() {
    return (
      await import('../../../_components/remote-action-step/car-select-ra-step/car-select-ra-step.component')
    ).CarSelectRaStepComponent;
  }
}
