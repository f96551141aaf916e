/*
 * Gives the builder the time correction screen, with its code loaded by the dynamic import once
 * `getComponent` is called.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { TimeCorrectionComponent } from './time-correction.component';

export class TimeCorrectionRemoteActionBuilderUiStep extends ScreenUiStep<TimeCorrectionComponent> {
  protected async getComponent() {
    return (await import('./time-correction.component')).TimeCorrectionComponent;
  }
}
