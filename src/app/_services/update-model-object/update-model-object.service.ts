/*
 * Takes values into a service job on the device and stores it through `ServicejobsService`.
 * `updateModelObject` picks the way by the type in `objRef`, and `updateServiceJob` can also be
 * called directly with an id. A type that is not handled, or a job that is not there, is logged
 * and does not fail.
 */
import { Injectable } from '@angular/core';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { ServicejobsService } from '../servicejobs/servicejobs.service';

const NAME = 'UpdateModelObjectService';

/** Takes values that the user entered elsewhere into the device's copy of an object. */
@Injectable({ providedIn: 'root' })
export class UpdateModelObjectService {
  constructor(
    private readonly logger: LoggingService,
    private readonly servicejobs: ServicejobsService,
  ) {}

  async updateModelObject(
    { id }: KEZObject,
    values: ReadonlyMap<string, unknown>,
    within?: DbTarget,
  ): Promise<void> {
    if (id.objRef === 'kez/ServiceJob') await this.updateServiceJob(id, values, within);
    else this.logger.log(NAME, '- objects of this type are not updated', id.objRef);
  }

  async updateServiceJob(
    sjobId: KEZObjectId,
    values: ReadonlyMap<string, unknown>,
    within?: DbTarget,
  ): Promise<void> {
    // The lookup gets `within` just as the update below does, so reading and writing belong to the
    // same transaction. The values go into a copy, which `updateServicejob` then takes in.
    const job = this.servicejobs.getServiceJobById(sjobId, within)?.copy();
    if (!job) return this.logger.log(NAME, '- the job is not on the device', sjobId);
    job.updateObject(values);
    await this.servicejobs.updateServicejob(job, within);
  }
}
