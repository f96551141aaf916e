import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { PaidMealsSelectComponent } from '../../../_components/remote-action-step/paid-meals-select/paid-meals-select.component';

export class PaidMealsSelectRemoteActionBuilderUiStep extends ScreenUiStep<PaidMealsSelectComponent> {
  protected async getComponent() {
    return (
      await import('../../../_components/remote-action-step/paid-meals-select/paid-meals-select.component')
    ).PaidMealsSelectComponent;
  }
}
