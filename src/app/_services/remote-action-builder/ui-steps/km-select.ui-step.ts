import type { RemoteActionData } from '../../../_model/remote-action';
import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { KmSelectComponent } from '../../../_components/remote-action-step/km-select/km-select.component';

export class KmSelectRemoteActionBuilderUiStep extends ScreenUiStep<KmSelectComponent> {
  override isVisible(currentData: RemoteActionData): boolean {
    return currentData['dpflag'] !== 'dpp';
  }

  protected async getComponent() {
    return (await import('../../../_components/remote-action-step/km-select/km-select.component'))
      .KmSelectComponent;
  }
}
