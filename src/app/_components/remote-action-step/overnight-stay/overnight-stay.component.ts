/*
 * Asks with a single checkbox whether the overnight stay is without a receipt and reports the
 * answer as 'onswr'. The checkbox is bound both ways to a plain field that getDataValues reads.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { CheckboxComponent } from '../../checkbox/checkbox.component';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

/** Whether the user stayed overnight privately, so that there is no receipt. */
@Component({
  selector: 'app-overnight-stay',
  template: `
    <app-step-form [step]="this">
      <h2>{{ 'COMPONENT.OVERNIGHT-STAY.HEADER' | translate }}</h2>
      <app-checkbox [(checked)]="withoutReceipt">
        {{ 'COMPONENT.OVERNIGHT-STAY.WITHOUT-RECEIPT' | translate }}
      </app-checkbox>
    </app-step-form>
  `,
  imports: [CheckboxComponent, StepFormComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OvernightStayComponent extends RemoteActionStepComponent {
  /**
   * Starts as false, so a user who goes on without touching the box sends an explicit false rather
   * than no value.
   */
  protected withoutReceipt = false;

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [{ key: 'onswr', value: this.withoutReceipt }];
  }
}
