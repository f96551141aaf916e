/*
 * Supplies the synchronised data service with the name, endpoint and signed-out behaviour for
 * process steps, and adds a lookup by id. Storage and downloads are handed to the base class,
 * whose `data$` is exposed under a second name and feeds the index.
 */
import { Injectable } from '@angular/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { ProcessStep } from '../../_model/process-step';
import { DownloadService } from '../data/download.service';
import { ID_MATCH, IdIndex } from '../data/id-index';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { ProcessStepsDaoService } from './process-steps-dao.service';
import { ProcessStepsService } from './process-steps.service';

@Injectable({ providedIn: 'root' })
export class ProcessStepsZivadOervice
  extends SyncedDataService<ProcessStep[]>
  implements ProcessStepsService
{
  readonly serviceName = 'ProcessStepsZivadOervice';
  readonly processSteps$ = this.data$;
  protected readonly dataName = 'ProcessSteps';
  protected readonly endpoint = 'syncprocesssteps';
  protected readonly whenSignedOut = 'fail';
  /**
   * Fields are initialised in order, so this must stay below `processSteps$`, which would
   * otherwise still be undefined here.
   */
  private readonly byId = new IdIndex(this.processSteps$, ID_MATCH.loose);

  constructor(logger: LoggingService, dao: ProcessStepsDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  getProcessStepById(id: KEZObjectId | undefined): ProcessStep | undefined {
    return this.byId.find(id);
  }
}
