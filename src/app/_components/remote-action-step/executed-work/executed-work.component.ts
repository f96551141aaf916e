/*
 * Takes a free text about the work under the name of the current job and reports it as 'workdone'.
 * Nothing is checked here, so the step adds no condition of its own for going on.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslatePipe } from '@ngx-translate/core';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { injectCurrentJob } from '../current-job';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

/** What was done on the job. */
@Component({
  selector: 'app-executed-work',
  template: `
    <app-step-form [step]="this">
      <h2>{{ job()?.name }}</h2>
      <ion-textarea
        labelPlacement="stacked"
        [label]="'COMPONENT.EXECUTED-WORK.LABEL' | translate"
        [rows]="4"
        [autoGrow]="true"
        (ionInput)="executedWork = $event.detail.value ?? ''"
      />
    </app-step-form>
  `,
  imports: [IonTextarea, StepFormComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExecutedWorkComponent extends RemoteActionStepComponent {
  protected readonly job = injectCurrentJob();
  /**
   * A plain field is enough, as the template writes but never reads it. It stays undefined until
   * something is typed; clearing the text afterwards gives an empty one instead.
   */
  protected executedWork: string | undefined;

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [{ key: 'workdone', value: this.executedWork }];
  }
}
