import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { KeywordSelectComponent } from '../../../_components/remote-action-step/keyword-select/keyword-select.component';

export class KeywordSelectRemoteActionBuilderUIStep extends ScreenUiStep<KeywordSelectComponent> {
  protected async getComponent() {
    return (await import('../../../_components/remote-action-step/keyword-select/keyword-select.component'))
      .KeywordSelectComponent;
  }
}
