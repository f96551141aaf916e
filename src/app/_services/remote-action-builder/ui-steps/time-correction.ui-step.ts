import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { TimeCorrectionComponent } from '../../../_components/remote-action-step/time-correction/time-correction.component';

export class TimeCorrectionRemoteActionBuilderUiStep extends ScreenUiStep<TimeCorrectionComponent> {
  protected async getComponent() {
    return (await import('../../../_components/remote-action-step/time-correction/time-correction.component'))
      .TimeCorrectionComponent;
  }
}
