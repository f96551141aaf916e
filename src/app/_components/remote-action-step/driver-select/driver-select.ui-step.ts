/*
 * Supplies the driver screen, but skips it when the data already has a private trip or a role, the
 * keys a scanned vehicle code can yield.
 */
import type { RemoteActionData } from '../../../_model/remote-action';
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { DriverSelectComponent } from './driver-select.component';

export class DriverSelectRemoteActionBuilderUiStep extends ScreenUiStep<DriverSelectComponent> {
  override isVisible(currentData: RemoteActionData): boolean {
    return currentData['privattrip'] !== true && !currentData['dpflag'];
  }

  protected async getComponent() {
    return (await import('./driver-select.component')).DriverSelectComponent;
  }
}
