/*
 * Supplies the vehicle screen to the builder and defers loading its code until getComponent is
 * called.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { CarSelectRaStepComponent } from './car-select-ra-step.component';

export class CarSelectRemoteActionBuilderUiStep extends ScreenUiStep<CarSelectRaStepComponent> {
  protected async getComponent() {
    return (await import('./car-select-ra-step.component')).CarSelectRaStepComponent;
  }
}
