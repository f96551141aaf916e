/*
 * Asks for a number of meals from 0 to 10 and reports it under one key. The number field writes
 * straight into the `paidMeals` signal, which `getDataValues` reads once the confirm button has
 * ended the screen.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';
import { StepNumberComponent } from '../step-number.component';

/** How many meals the employer paid on the trip. */
@Component({
  selector: 'app-paid-meals-select',
  template: `
    <app-step-form [step]="this">
      <app-step-number
        [label]="'COMPONENT.PAID-MEALS-SELECT.PAID-MEALS-AMOUNT' | translate"
        [min]="0"
        [max]="10"
        [(value)]="paidMeals"
      />
    </app-step-form>
  `,
  imports: [StepFormComponent, StepNumberComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaidMealsSelectComponent extends RemoteActionStepComponent {
  /**
   * Starts at 0, so a user who changes nothing reports 0 and not null.
   */
  protected readonly paidMeals = signal<number | undefined>(0);

  /** An emptied field is sent as such. */
  async getDataValues(): Promise<RemoteActionDataValue[]> {
    // `??` replaces undefined but not 0, so an emptied field goes out as null and a 0 as 0.
    return [{ key: 'paidmeals', value: this.paidMeals() ?? null }];
  }
}
