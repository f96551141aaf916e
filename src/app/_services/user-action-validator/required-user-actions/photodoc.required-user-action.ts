/*
 * Looks for a photo among the remote actions, both those waiting and those already transmitted,
 * and words the warnings for when there is none. Whether the photo must belong to the current job
 * section depends on the params, which also decide whether a warning names the section or the job.
 * The warnings themselves, with their texts and buttons, are left to the shared warning service.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { RemoteAction } from '../../../_model/remote-action';
import type { RequiredUserActionParams } from '../../../_model/required-user-action';
import { isDefinedAndNotNull, toText } from '../../../_util/functions/values';
import { ClientStateService } from '../../client-state/client-state.service';
import { JobSectionsService } from '../../job-section/job-sections.service';
import { RemoteActionService } from '../../remote-action/remote-action.service';
import { ServicejobsService } from '../../servicejobs/servicejobs.service';
import { loadedText } from '../../texts/texts';
import type { RequiredUserActionValidator } from '../required-user-action-validator';
import { RequirementWarningService } from '../requirement-warning.service';

/**
 * Common start of the translation keys below.
 */
const TEXTS = 'REQUIRED-USER-ACTION.PHOTODOC';

/** At least one photo was taken today, whatever it shows; with `forjobsections` one for the current section. */
@Injectable({ providedIn: 'root' })
export class PhotodocRequiredUserAction implements RequiredUserActionValidator {
  /**
   * Matched against the `type` of a required action.
   */
  readonly type = 'photodoc';

  constructor(
    private readonly remoteActions: RemoteActionService,
    private readonly clientState: ClientStateService,
    private readonly servicejobs: ServicejobsService,
    private readonly jobSections: JobSectionsService,
    private readonly warning: RequirementWarningService,
    private readonly translate: TranslateService,
  ) {}

  async isFullfilled(params: RequiredUserActionParams): Promise<boolean> {
    // A photo counts as soon as it is queued, so a device without connection does not hold the
    // user up.
    const { remoteActions$, transmittedRemoteActions$ } = this.remoteActions;
    // Null params ask for no section, and then any photo will do.
    const ofSection = isDefinedAndNotNull(params?.['forjobsections']);
    // Outside any section those count that belong to none.
    const sectionId = toText(this.state?.jobSectionId?.kezId);
    // Both ids are compared as text: '4' in the data matches a section id of 4.
    const counts = ({ endpoint, data }: RemoteAction) =>
      endpoint === 'photodoc' && (!ofSection || toText(data?.['jobsectionid']) === sectionId);
    // A stream without a list yet counts as having no photo.
    return [remoteActions$, transmittedRemoteActions$].some(({ value }) => value?.some(counts));
  }

  async showSoftWarning(params: RequiredUserActionParams): Promise<boolean> {
    return this.warning.show({
      title: `${TEXTS}.SOFT.TITLE`,
      message: `${TEXTS}.SOFT.MESSAGE`,
      values: { object: await this.nameObject(params) },
      confirm: `${TEXTS}.SOFT.CONFIRM`,
      cancel: `${TEXTS}.SOFT.CANCEL`,
    });
  }

  /**
   * Without `confirm` there is no way to go on, so the answer is dropped.
   */
  async showHardWarning(params: RequiredUserActionParams): Promise<void> {
    await this.warning.show({
      title: `${TEXTS}.HARD.TITLE`,
      message: `${TEXTS}.HARD.MESSAGE`,
      values: { object: await this.nameObject(params) },
      cancel: `${TEXTS}.HARD.CANCEL`,
    });
  }

  private get state() {
    return this.clientState.theState.value;
  }

  /**
   * With section 4 current and `forjobsections` set this is the label of section 4; with no
   * section current it is that of the current job.
   */
  private async nameObject(params: RequiredUserActionParams): Promise<string> {
    const { jobSectionId, serviceJobId } = this.state ?? {};
    const object =
      params?.['forjobsections'] && jobSectionId
        ? this.jobSections.getJobSectionById(jobSectionId)
        : this.servicejobs.getServiceJobById(serviceJobId);
    // Also used when the object cannot be found, so the message never has a gap.
    return object?.displayLabel ?? loadedText(this.translate, `${TEXTS}.UNKNOWN-OBJECT`);
  }
}
