import type { RemoteActionData } from '../../../_model/remote-action';
import { PlaceType } from '../../../_model/place';
import { ScreenUiStep } from '../remote-action-builder-ui-step';
import type { OtherPlaceTextComponent } from '../../../_components/remote-action-step/other-place-text/other-place-text.component';

export class OtherPlaceTextRemoteActionBuilderUiStep extends ScreenUiStep<OtherPlaceTextComponent> {
  override isVisible(currentData: RemoteActionData): boolean {
    const text = currentData['destinationInfo'];
    const isNamed = text !== undefined && text !== 'Sonstiges Ziel';
    return currentData['selected_pt'] === PlaceType.PLACE_TEXT && !isNamed;
  }

  protected async getComponent() {
    return (
      await import('../../../_components/remote-action-step/other-place-text/other-place-text.component')
    ).OtherPlaceTextComponent;
  }
}
