import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { RemoteActionDataValue } from '../../../_services/remote-action-builder/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

@Component({
  selector: 'app-servicejob-select-ra-step',
  template: `<app-step-form [step]="this" />`,
  imports: [StepFormComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicejobSelectRaStepComponent extends RemoteActionStepComponent {
  hideFinishedServicejobs = false;
  showPlacetypes = false;
  hideServicejobs = false;
  allowPreselection = false;
  allowGpTarget = false;
  isTravelSelector = false;
  requestParamName = 'selected_sjob';

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [];
  }
}
