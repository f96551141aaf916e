/*
 * Publishes the equipment for the current jobs and finds single pieces by id. The inherited paged
 * service does the downloading and storing; this class supplies the endpoint, the behaviour when
 * signed out and the request body. The body depends on the jobs, so they must be loaded before the
 * sync for their branches to be asked for.
 */
import { Injectable } from '@angular/core';
import type { Equipment } from '../../_model/equipment';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { DownloadService } from '../data/download.service';
import { IdIndex } from '../data/id-index';
import { PagedDataService } from '../data/paged-data.service';
import { LoggingService } from '../logging/logging.service';
import { confirmedJobs } from '../servicejobs/list-of-jobs';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { EquipmentsDaoService } from './equipments-dao.service';
import { EquipmentsService } from './equipments.service';

@Injectable({ providedIn: 'root' })
export class EquipmentsZivadOervice extends PagedDataService<Equipment> implements EquipmentsService {
  readonly serviceName = 'EquipmentsZivadOervice';
  /**
   * The same subject as data$ under another name, not a copy. It must stay above byId, which is
   * built from it.
   */
  readonly equipments$ = this.data$;
  protected readonly dataName = 'Equipments';
  protected readonly endpoint = 'syncequipment';
  protected readonly whenSignedOut = 'skip';
  private readonly byId = new IdIndex(this.equipments$);

  constructor(
    logger: LoggingService,
    dao: EquipmentsDaoService,
    downloads: DownloadService,
    private readonly servicejobsService: ServicejobsService,
  ) {
    super(logger, dao, downloads);
  }

  getEquipmentById(id: KEZObjectId | undefined): Equipment | undefined {
    return this.byId.find(id);
  }

  /** Asks for the equipment at the branches of the current jobs. */
  protected override requestData() {
    const branchIds = confirmedJobs(this.servicejobsService.servicejobs$.value).map(
      ({ branch }) => branch?.id.kezId,
    );
    // Drops jobs without a branch and branch ids of 0, but keeps duplicates: 1001, 1001, none, 0
    // and 1003 become "1001,1001,1003".
    return { branchidsstr: branchIds.filter(Boolean).join(',') };
  }
}
