/*
 * Gives the builder the paid meals screen, whose module is fetched by the dynamic import when
 * `getComponent` is called.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { PaidMealsSelectComponent } from './paid-meals-select.component';

export class PaidMealsSelectRemoteActionBuilderUiStep extends ScreenUiStep<PaidMealsSelectComponent> {
  protected async getComponent() {
    return (await import('./paid-meals-select.component')).PaidMealsSelectComponent;
  }
}
