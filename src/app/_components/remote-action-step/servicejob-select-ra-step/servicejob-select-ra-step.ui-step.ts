/*
 * Gives the builder the destination screen, loaded on demand, and decides from the current data
 * whether it is shown.
 */
import type { RemoteActionData } from '../../../_model/remote-action';
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { ServicejobSelectRaStepComponent } from './servicejob-select-ra-step.component';

export class ServicejobSelectRemoteActionBuilderUIStep extends ScreenUiStep<ServicejobSelectRaStepComponent> {
  override isVisible(currentData: RemoteActionData): boolean {
    // Just a real `true` hides the step; a missing key or the text 'true' leaves it visible.
    return currentData['privattrip'] !== true;
  }

  protected async getComponent() {
    return (await import('./servicejob-select-ra-step.component')).ServicejobSelectRaStepComponent;
  }
}
