/*
 * Supplies the kilometre screen and skips it for a passenger ('dpp'); when no role is known yet,
 * it is shown.
 */
import type { RemoteActionData } from '../../../_model/remote-action';
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { KmSelectComponent } from './km-select.component';

export class KmSelectRemoteActionBuilderUiStep extends ScreenUiStep<KmSelectComponent> {
  override isVisible(currentData: RemoteActionData): boolean {
    return currentData['dpflag'] !== 'dpp';
  }

  protected async getComponent() {
    return (await import('./km-select.component')).KmSelectComponent;
  }
}
