import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { EmpSelectComponent } from '../../../_components/remote-action-step/emp-select/emp-select.component';

export class EmpSelectRemoteActionBuilderUiStep extends ScreenUiStep<EmpSelectComponent> {
  protected async getComponent() {
    return (await import('../../../_components/remote-action-step/emp-select/emp-select.component'))
      .EmpSelectComponent;
  }
}
