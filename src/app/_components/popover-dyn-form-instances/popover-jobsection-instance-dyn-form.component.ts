/*
 * Lists the unfinished instances under the labels of their job sections. Beginning and opening
 * both end in the same default action; opening only makes the section of the instance the current
 * one first.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { DynFormData } from '../../_model/dyn-form-data';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { JobSectionsService } from '../../_services/job-section/job-sections.service';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { DataListComponent } from '../data-list/data-list.component';
import { FormInstancesPopover } from './form-instances-popover';

/** The unfinished instances of a form that each section of the job has its own of. */
@Component({
  selector: 'app-popover-jobsection-instance-dyn-form',
  templateUrl: './form-instances-popover.html',
  styleUrl: './form-instances-popover.css',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PopoverJobSectionInstanceDynFormComponent extends FormInstancesPopover {
  protected readonly texts = 'JOBSECTION-MULTIINSTANCE-DYNFORM';
  private readonly jobSections = inject(JobSectionsService);
  private readonly clientState = inject(ClientStateService);
  private readonly actionInterpreter = inject(ActionInterpreterService);

  /** In the current section. */
  protected begin() {
    // Only gives the function, so nothing runs before the tap. The popover is closed before the
    // action starts. Unlike in the base the result is never undefined, which is why open can call
    // it without a check.
    return async () => {
      await this.close();
      await this.actionInterpreter.executeAction(this.defaultAction());
    };
  }

  protected async findInstances() {
    const instances = await this.dynForms.getNotFinishedJobSectionDynFormDataFor(
      this.dynForm(),
      this.targetRef,
    );
    // The section is looked up just for its label; the row itself keeps the form data.
    const labelled = instances.map((data) => {
      const section = this.jobSections.getJobSectionById(sectionOf(data));
      return { data, label: this.jobSections.getFullJobSectionLabel(section) };
    });
    // Sorted by the label that the user reads, since the base shows the rows in this order.
    return sortedByText(labelled, ({ label }) => label);
  }

  /** The form picks the instance of the section that is current then. */
  protected async open(data: DynFormData): Promise<void> {
    // Has to be finished before the action runs. The action is not told which instance was tapped,
    // so the current section is the only link to it.
    await this.clientState.setJobSectionId(sectionOf(data));
    await this.begin()();
  }
}

/**
 * Makes the object id that the lookup and the client state take out of the bare id in the form
 * data: 12 becomes kezId 12 with the objRef of a job section.
 */
function sectionOf({ jobSectionId }: DynFormData): KEZObjectId {
  return { kezId: Number(jobSectionId), objRef: 'kez/JobSection' };
}
