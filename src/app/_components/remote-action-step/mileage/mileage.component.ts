/*
 * Asks for the mileage of a vehicle as a whole number and reports it under a single key. The
 * signal is bound both ways to the number field, so getDataValues reads what the field holds.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';
import { StepNumberComponent } from '../step-number.component';

/** What the odometer of a vehicle shows. */
@Component({
  selector: 'app-mileage',
  template: `
    <app-step-form [step]="this">
      <app-step-number
        [label]="'COMPONENT.PAID-MEALS-SELECT.MILEAGE' | translate"
        [isDecimal]="false"
        [(value)]="mileage"
      />
    </app-step-form>
  `,
  imports: [StepFormComponent, StepNumberComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MileageComponent extends RemoteActionStepComponent {
  protected readonly mileage = signal<number | undefined>(0);

  /** An emptied field is sent as such. */
  async getDataValues(): Promise<RemoteActionDataValue[]> {
    // Tells zero from empty: an untouched field sends its initial 0, an emptied one turns from
    // undefined into null.
    return [{ key: 'mileage', value: this.mileage() ?? null }];
  }
}
