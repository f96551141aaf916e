/*
 * Wraps the Ionic checkbox so that a parent can bind its state in both directions.
 */
import { ChangeDetectionStrategy, Component, model } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';

/** A box to tick, with its text behind it: `<app-checkbox [(checked)]="isPrivate">Private</app-checkbox>`. */
@Component({
  selector: 'app-checkbox',
  template: `
    <ion-checkbox
      labelPlacement="end"
      justify="start"
      [checked]="checked()"
      (ionChange)="checked.set($event.detail.checked)"
    >
      <ng-content />
    </ion-checkbox>
  `,
  styles: ':host { display: block; }',
  imports: [IonCheckbox],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckboxComponent {
  /**
   * Unticked when nothing is bound. The template writes each `ionChange` into it, which also
   * notifies a bound parent.
   */
  readonly checked = model(false);
}
