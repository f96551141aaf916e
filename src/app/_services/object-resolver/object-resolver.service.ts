import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { ObjectResolver } from '../../_util/functions/label-format';
import { NLSTranslatePipe } from '../../_util/nls-translate.pipe';
import { BranchesService } from '../branches/branches.service';
import { CarsService } from '../cars/cars.service';
import { DeficiencyTicketsService } from '../deficiency-ticket/deficiency-tickets.service';
import { JobSectionsService } from '../job-section/job-sections.service';
import { LoggingService } from '../logging/logging.service';
import { MaterialDemandInfosService } from '../material-demand-infos/material-demand-infos.service';
import { MaterialsService } from '../materials/materials.service';
import { PinsService } from '../pins/pins.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourService } from '../tour/tour.service';

type Lookup = (id: KEZObjectId) => KEZObject | undefined;

/** Turns the id of an object back into the loaded object. */
@Injectable({ providedIn: 'root' })
export class ObjectResolverService implements ObjectResolver {
  readonly nlsPipe: NLSTranslatePipe;

  private readonly lookups = new Map<string, Lookup>([
    ['kez/ServiceJob', (id) => this.servicejobsService.getServiceJobById(id)],
    ['kez/Branch', (id) => this.branchesService.getBranchById(id)],
    ['kez/Tour', (id) => this.tourService.getTourById(id)],
    ['kez/Material', (id) => this.materialsService.getMaterialById(id)],
    ['kez/JobSection', (id) => this.jobSectionsService.getJobSectionById(id)],
    ['kez/DeficiencyTicket', (id) => this.ticketsService.getDeficiencyTicketById(id)],
    ['kez/Pin', (id) => this.pinsService.getPinById(id)],
    ['kez/Car', (id) => this.carsService.getCarById(id)],
    ['kez/MaterialDelivery', (id) => this.materialDemandInfosService.getMaterialDeliveryById(id)],
    ['kez/MaterialDemand', (id) => this.materialDemandInfosService.getMaterialDemandById(id)],
    ['kez/MaterialDemandPosition', (id) => this.materialDemandInfosService.getMaterialDemandPositionById(id)],
  ]);

  constructor(
    private readonly logger: LoggingService,
    readonly translate: TranslateService,
    private readonly branchesService: BranchesService,
    private readonly carsService: CarsService,
    private readonly servicejobsService: ServicejobsService,
    private readonly tourService: TourService,
    private readonly jobSectionsService: JobSectionsService,
    private readonly materialsService: MaterialsService,
    private readonly materialDemandInfosService: MaterialDemandInfosService,
    private readonly ticketsService: DeficiencyTicketsService,
    private readonly pinsService: PinsService,
  ) {
    this.nlsPipe = new NLSTranslatePipe(translate);
  }

  getObject(id: KEZObjectId | undefined): KEZObject | undefined {
    this.logger.log('getObject called for id', id?.kezId, id?.secondaryId, id?.objRef);
    const lookup = id && this.lookups.get(id.objRef);
    if (lookup) return lookup(id);
    this.logger.warn('object resolving for obj of typ', id?.objRef, 'not implemented');
    return undefined;
  }
}
