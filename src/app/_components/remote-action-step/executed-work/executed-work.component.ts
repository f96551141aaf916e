import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { RemoteActionDataValue } from '../../../_services/remote-action-builder/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

@Component({
  selector: 'app-executed-work',
  template: `<app-step-form [step]="this" />`,
  imports: [StepFormComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExecutedWorkComponent extends RemoteActionStepComponent {
  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [];
  }
}
