import type { RemoteActionData } from '../../../_model/remote-action';
import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { ServicejobSelectRaStepComponent } from '../../../_components/remote-action-step/servicejob-select-ra-step/servicejob-select-ra-step.component';

export class ServicejobSelectRemoteActionBuilderUIStep extends ScreenUiStep<ServicejobSelectRaStepComponent> {
  override isVisible(currentData: RemoteActionData): boolean {
    return currentData['privattrip'] !== true;
  }

  protected async getComponent() {
    return (
      await import('../../../_components/remote-action-step/servicejob-select-ra-step/servicejob-select-ra-step.component')
    ).ServicejobSelectRaStepComponent;
  }
}
