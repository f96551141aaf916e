import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { KEZObjectId } from '../../../_model/kez-object-id';
import type { RemoteActionDataValue } from '../../../_services/remote-action-builder/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

@Component({
  selector: 'app-jobsection-select-ra-step',
  template: `<app-step-form [step]="this" />`,
  imports: [StepFormComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobSectionSelectRaStepComponent extends RemoteActionStepComponent {
  allowBranchSelection = false;
  parentJobSectionId: KEZObjectId | undefined;
  sjobId: KEZObjectId | undefined;

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [];
  }
}
