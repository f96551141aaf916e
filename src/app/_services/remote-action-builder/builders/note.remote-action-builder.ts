/*
 * Builds a note on the current job, with the ids of a pin if the text is about a point on a plan.
 * The constructor settles data and labels, service steps add the job and its section, and a
 * request id is set once the action has been generated.
 */
import type { Pin } from '../../../_model/pin';
import type { RemoteAction } from '../../../_model/remote-action';
import type { ExtFilesService } from '../../ext-files/ext-files.service';
import { addRequestId, pinIds, pinLabel } from '../documentation';
import type { PageBuilderContext } from '../page-builder-context';
import { currentJobStep } from '../page-builder-parts';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';
import { JobSectionIdRemoteActionBuilderServiceStep } from '../steps/job-section-id.service-step';

/** A text about the current job, or about a point on one of its plans. */
export class NoteRemoteActionBuilder extends ServiceRemoteActionBuilder {
  /** @throws while there is no current job */
  constructor(
    private readonly context: PageBuilderContext,
    extFilesService: ExtFilesService,
    text: string,
    mType: string,
    pin?: Pin,
  ) {
    const { clientStateService, servicejobsService } = context;
    // Looked up before the call to super, because the long label needs the job. An id for which no
    // job is found ends in the same error as a missing id.
    const job = servicejobsService.getServiceJobById(clientStateService.theState.value?.serviceJobId);
    if (!job) throw new Error('A note needs a current job');
    super(
      context,
      {
        endpoint: 'note',
        data: { text, type: 'NOTE', mType, ...pinIds(pin) },
        cachable: true,
        fifo: false,
        shortLabel: 'NOTE.RA.SHORTLABEL',
        shortLabelTranslate: true,
        longLabel: job.label + pinLabel(pin, extFilesService),
        longLabelTranslate: false,
      },
      [currentJobStep(context), new JobSectionIdRemoteActionBuilderServiceStep(clientStateService)],
    );
  }

  override async generateRemoteAction(
    dataValues: readonly RemoteActionDataValue[] = [],
  ): Promise<RemoteAction> {
    const action = await super.generateRemoteAction(dataValues);
    // The id is put on the finished action, so the base class must have generated it first. A note
    // stands alone and passes the fixed number 1, whereas photos pass their place in the series.
    addRequestId(this.context, action, 1);
    return action;
  }
}
