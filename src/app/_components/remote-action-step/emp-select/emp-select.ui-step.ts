/*
 * Supplies the crew screen to the builder, importing its code only when the component is asked
 * for.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { EmpSelectComponent } from './emp-select.component';

export class EmpSelectRemoteActionBuilderUiStep extends ScreenUiStep<EmpSelectComponent> {
  protected async getComponent() {
    return (await import('./emp-select.component')).EmpSelectComponent;
  }
}
