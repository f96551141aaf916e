/*
 * Asks for the name of a place as free text and requires one. Input goes into a plain field,
 * isValid checks it and controls the error message, and getDataValues reports it.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

/** Names a place that is neither a job nor a customer. */
@Component({
  selector: 'app-other-place-text',
  template: `
    <app-step-form [step]="this">
      <ion-input
        labelPlacement="stacked"
        [label]="'COMPONENT.OTHER-PLACE-TEXT.LABEL' | translate"
        (ionInput)="text = $event.detail.value"
      />
      @if (showErrorMessage()) {
        <p class="app-message app-error" role="alert">
          {{ 'COMPONENT.OTHER-PLACE-TEXT.REQUIRED' | translate }}
        </p>
      }
    </app-step-form>
  `,
  imports: [IonInput, StepFormComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OtherPlaceTextComponent extends RemoteActionStepComponent {
  protected text: string | number | null | undefined;
  protected readonly showErrorMessage = signal(false);

  override isValid(): boolean {
    // Set on each check, so the message goes away at the next check after something was entered,
    // not while typing.
    this.showErrorMessage.set(!this.text);
    return !!this.text;
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    // The same text goes out under both keys, so a change to one value most likely concerns the
    // other.
    return [
      { key: 'destinationInfo', value: this.text },
      { key: 'next_destinationInfo', value: this.text },
    ];
  }
}
