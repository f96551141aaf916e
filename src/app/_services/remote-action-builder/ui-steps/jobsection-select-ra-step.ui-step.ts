import type { KEZObjectId } from '../../../_model/kez-object-id';
import type { RemoteActionData } from '../../../_model/remote-action';
import type { JobSectionsService } from '../../job-section/job-sections.service';
import { type ConfigureScreen, ScreenUiStep } from '../remote-action-builder-ui-step';
import type { JobSectionSelectRaStepComponent } from '../../../_components/remote-action-step/jobsection-select-ra-step/jobsection-select-ra-step.component';

export class JobSectionRemoteActionBuilderUiStep extends ScreenUiStep<JobSectionSelectRaStepComponent> {
  constructor(
    private readonly jobSectionsService: JobSectionsService,
    configure: ConfigureScreen<JobSectionSelectRaStepComponent>,
  ) {
    super(configure);
  }

  override isVisible(currentData: RemoteActionData): boolean {
    const job = currentData['next_sjobid'] as KEZObjectId | undefined;
    if (!job || currentData['jobsectionid'] !== undefined) return false;
    return this.jobSectionsService.getJobSectionsByServicejobId(job).length > 0;
  }

  protected async getComponent() {
    return (
      await import('../../../_components/remote-action-step/jobsection-select-ra-step/jobsection-select-ra-step.component')
    ).JobSectionSelectRaStepComponent;
  }
}
