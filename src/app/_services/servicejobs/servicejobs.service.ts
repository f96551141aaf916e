import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Servicejob, ServicejobDto, ServicejobStatus } from '../../_model/servicejob';
import type { DbTarget } from '../persistence/db-target';

/** What the user enters to create a job. */
export interface ServicejobCreateDto {
  /** The number that stands for the job until the back end has given it one. */
  appaccountingnumber: string;
  accountingnumber?: string;
  name?: string;
  description?: string;
  street?: string;
  streetnumber?: string | number;
  zipcode?: number;
  place?: string;
  customername?: string;
  branchid?: number;
}

/** The user has said in a form that a job is finished. */
export interface ServicejobFinish {
  /** Earlier versions did not note it and meant the one at work. */
  job?: KEZObjectId | undefined;
  /** A request about the job has told it. */
  isReported: boolean;
}

export type FollowJob = (old: Servicejob, taken: Servicejob) => Promise<void>;

/** The jobs on the device: those of the last download and those that the user created. */
export abstract class ServicejobsService {
  abstract readonly servicejobs$: BehaviorSubject<Servicejob[]>;
  /** Those planned for today, one that is planned twice also twice. */
  abstract readonly plannedServicejobs$: BehaviorSubject<Servicejob[]>;
  /**
   * Both parts of the id must match exactly; its `objRef` is not compared. With `within` as that transaction has changed
   * the job so far: whoever saves a changed copy would else undo what came before it.
   */
  abstract getServiceJobById(id: KEZObjectId | undefined, within?: DbTarget): Servicejob | undefined;
  abstract getServiceJobsForTourId(tourId: KEZObjectId | undefined): Servicejob[];
  abstract getServiceJobsForTourStopId(tourStopId: KEZObjectId | undefined): Servicejob[];

  /** @throws when the request for it could not be queued */
  abstract createServicejob(dto: ServicejobCreateDto): Promise<void>;
  abstract updateStatusOfServicejob(
    id: KEZObjectId | undefined,
    status: ServicejobStatus,
    within?: DbTarget,
  ): Promise<void>;
  /** Saves a job that was changed on this device. */
  abstract updateServicejob(servicejob: Servicejob, within?: DbTarget): Promise<void>;
  abstract updateServicejobs(servicejobs: readonly Servicejob[], within?: DbTarget): Promise<void>;
  /** Tells the back end that the user does not do the job, and removes it. */
  abstract unassignServicejob(servicejob: Servicejob): Promise<void>;
  abstract removeServicejob(servicejob: Servicejob): Promise<void>;
  /** Takes over the jobs to which deficiency tickets belong. */
  abstract addDeficiencyTicketServicejobs(servicejobsDto: readonly ServicejobDto[]): Promise<void>;

  /**
   * For whoever stores something about a job under its id: it must follow when the back end has taken over a job of
   * this device, or gives a job another id. The old copy of the job stays until then.
   */
  abstract whenTakenOver(follow: FollowJob): void;

  /** A form says so. The requests about the job take this mark along, and the one that leaves the job uses it up. */
  abstract setFinishWithNextServicejobStatusChange(
    finish: ServicejobFinish | undefined,
    within?: DbTarget,
  ): Promise<void>;
  abstract getFinishWithNextServicejobStatusChange(): Promise<ServicejobFinish | undefined>;
  /** A form says so. The request that ends the work at a tour stop uses this mark up. */
  abstract setNextTourJobEndNotDelivered(notDelivered: boolean, within?: DbTarget): Promise<void>;
  abstract getTourJobStatusEndNotDelivered(within?: DbTarget): Promise<boolean>;
}
