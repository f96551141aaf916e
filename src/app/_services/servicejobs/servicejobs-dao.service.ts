import type { Servicejob, ServicejobDto } from '../../_model/servicejob';
import { DataDaoService } from '../data/data-dao.service';
import type { DbTarget } from '../persistence/db-target';
import type { ServicejobFinish } from './servicejobs.service';

export abstract class ServicejobsDaoService extends DataDaoService<Servicejob[]> {
  /** Makes a job that the user creates, without storing it. */
  abstract fromUser(entered: ServicejobDto): Servicejob;
  /** Stores a new job of this device and gives it its id. */
  abstract create(servicejob: Servicejob, within?: DbTarget): Promise<Servicejob>;
  abstract delete(servicejobs: readonly Servicejob[], within?: DbTarget): Promise<void>;
  abstract clearServerRecords(within?: DbTarget): Promise<void>;

  abstract setFinishWithNextServicejobStatusChange(
    finish: ServicejobFinish | undefined,
    within?: DbTarget,
  ): Promise<void>;
  abstract getFinishWithNextServicejobStatusChange(): Promise<ServicejobFinish | undefined>;
  abstract setNextTourJobEndNotDelivered(notDelivered: boolean, within?: DbTarget): Promise<void>;
  abstract getTourJobStatusEndNotDelivered(within?: DbTarget): Promise<boolean>;
}
