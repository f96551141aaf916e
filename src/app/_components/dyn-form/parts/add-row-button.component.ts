/*
 * Draws one full-width outlined button with just an icon in it and emits `added` when it is
 * tapped; the row itself has to be added by whoever listens. The translated `aria-label` gives the
 * button its name, since the icon carries no text.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { KezIcon } from '../../kez-icon/kez-icon.component';

/** Below rows to which the user may add more. */
@Component({
  selector: 'app-add-row-button',
  template: `
    <ion-button
      expand="block"
      fill="outline"
      [attr.aria-label]="'COMPONENT.TABLE-FORM-FIELD.ADD' | translate"
      [disabled]="disabled()"
      (click)="added.emit()"
    >
      <kez-icon slot="icon-only" [name]="icon()" />
    </ion-button>
  `,
  imports: [IonButton, KezIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddRowButtonComponent {
  readonly icon = input('add-outline');
  readonly disabled = input(false);
  readonly added = output<void>();
}
