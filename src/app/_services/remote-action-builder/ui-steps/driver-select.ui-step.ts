import type { RemoteActionData } from '../../../_model/remote-action';
import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { DriverSelectComponent } from '../../../_components/remote-action-step/driver-select/driver-select.component';

export class DriverSelectRemoteActionBuilderUiStep extends ScreenUiStep<DriverSelectComponent> {
  override isVisible(currentData: RemoteActionData): boolean {
    return currentData['privattrip'] !== true && !currentData['dpflag'];
  }

  protected async getComponent() {
    return (await import('../../../_components/remote-action-step/driver-select/driver-select.component'))
      .DriverSelectComponent;
  }
}
