import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';

/** Stands above what a pin has of one kind, with a button that adds another one. */
@Component({
  selector: 'app-pin-sheet-heading',
  template: `
    <ion-item>
      <ion-label>
        <h3><ng-content /></h3>
      </ion-label>
      @if (canAdd()) {
        <ion-button slot="end" fill="clear" [attr.aria-label]="addText()" (click)="add.emit()">
          <ion-icon slot="icon-only" [name]="icon()" />
        </ion-button>
      }
    </ion-item>
  `,
  styles: `
    h3 {
      font-weight: 700;
    }
  `,
  imports: [IonButton, IonIcon, IonItem, IonLabel],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PinSheetHeadingComponent {
  readonly icon = input.required<string>();
  /** What the button does, for screen readers. */
  readonly addText = input.required<string>();
  readonly canAdd = input(true);
  readonly add = output();
}
