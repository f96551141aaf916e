/*
 * Supplies the keyword screen to the builder, whose code is fetched the first time it is needed.
 */
import { ScreenUiStep } from '../../../_services/remote-action-builder/remote-action-builder-ui-step';
import type { KeywordSelectComponent } from './keyword-select.component';

export class KeywordSelectRemoteActionBuilderUIStep extends ScreenUiStep<KeywordSelectComponent> {
  protected async getComponent() {
    return (await import('./keyword-select.component')).KeywordSelectComponent;
  }
}
