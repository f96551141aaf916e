/*
 * Supplies the mileage screen to the builder and loads it when asked.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { MileageComponent } from './mileage.component';

export class MilageRemoteActionBuilderUiStep extends ScreenUiStep<MileageComponent> {
  protected async getComponent() {
    return (await import('./mileage.component')).MileageComponent;
  }
}
