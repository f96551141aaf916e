/*
 * Lets the user pick a section of a job or go down into one, and confirms the step in both cases.
 * What differs is the data: a final pick adds a second key, which is how the two can be told apart
 * later.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { JobSection } from '../../../_model/job-section';
import type { KEZObjectId } from '../../../_model/kez-object-id';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { JobsectionSelectComponent } from '../../jobsection-select/jobsection-select.component';
import { RemoteActionStepComponent } from '../remote-action-step.component';

/** In which part of the job the user works. Each level of parts has a screen of its own. */
@Component({
  selector: 'app-jobsection-select-ra-step',
  template: `
    <h2>{{ 'COMPONENT.JOBSECTION-SELECT-RA-STEP.TITLE' | translate }}</h2>
    <app-jobsection-select-component
      [allowBranchSelection]="allowBranchSelection"
      [servicejobId]="sjobId"
      [parentJobSectionId]="parentJobSectionId"
      (selectedJobSection)="choose($event, true)"
      (diveIntoJobSection)="choose($event, false)"
    />
  `,
  styleUrl: '../step-list.css',
  imports: [JobsectionSelectComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobSectionSelectRaStepComponent extends RemoteActionStepComponent {
  /**
   * These three are handed on to the list as its inputs: which job, below which section, and
   * whether a branch may be picked.
   */
  allowBranchSelection = false;
  parentJobSectionId: KEZObjectId | undefined;
  sjobId: KEZObjectId | undefined;

  private selectedJS: JobSection | undefined;
  private isFinalSelection = false;

  /**
   * Both fields have to be set before confirm, as getDataValues builds its result from them.
   */
  protected choose(section: JobSection, isFinal: boolean): void {
    this.selectedJS = section;
    this.isFinalSelection = isFinal;
    this.confirm();
  }

  /** The next screen lists what is below "curjsid" until there is a "jobsectionid". */
  async getDataValues(): Promise<RemoteActionDataValue[]> {
    // Going down into a section sends just its id object as 'curjsid'; picking it sends that and
    // its getKezId() result as 'jobsectionid'.
    return [
      { key: 'curjsid', value: this.selectedJS?.id },
      ...(this.isFinalSelection ? [{ key: 'jobsectionid', value: this.selectedJS?.getKezId() }] : []),
    ];
  }
}
