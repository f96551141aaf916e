/*
 * Keeps the jobs on the device in step between the local database, the published list and the
 * requests to the back end. A job that is created, removed or brought by a ticket is written
 * through the DAO and published with the same transaction, so that both belong to one step. A
 * download clears the former server records and hands the jobs still in use to `receive` along
 * with the new ones. `dropTakenOverJobs` later looks for their successors: the registered
 * followers move to the new id first, and only then is the old copy removed.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, filter } from 'rxjs';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { Servicejob, ServicejobDto, ServicejobStatus } from '../../_model/servicejob';
import { AppState } from '../../_platform/app-state/app-state';
import { BadgesService } from '../badges/badges.service';
import { BranchesService } from '../branches/branches.service';
import { hasId, IdIndex } from '../data/id-index';
import { ListIndex } from '../data/list-index';
import { keyOf, ReceivedDataService } from '../data/received-data.service';
import { uniqueRecords } from '../data/unique-records';
import { EmpJobMappingsService } from '../emp-job-mapping/emp-job-mappings.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { JobCreateRemoteActionBuilder } from '../remote-action-builder/builders/job-create.remote-action-builder';
import { UnassignServicejobRemoteActionBuilder } from '../remote-action-builder/builders/unassign-servicejob.remote-action-builder';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { newServicejob } from './new-servicejob';
import { PlannedServicejobs } from './planned-servicejobs';
import { ServicejobsDaoService } from './servicejobs-dao.service';
import { FollowJob, ServicejobCreateDto, ServicejobFinish, ServicejobsService } from './servicejobs.service';
import { takenOver } from './taken-over';

@Injectable({ providedIn: 'root' })
export class ServicejobsZivadOervice extends ReceivedDataService<Servicejob> implements ServicejobsService {
  readonly serviceName = 'ServicejobsZivadOervice';
  readonly servicejobs$ = this.data$;
  readonly plannedServicejobs$: BehaviorSubject<Servicejob[]>;
  protected readonly dataName = 'Servicejobs';
  private readonly byId = new IdIndex(this.servicejobs$);
  /**
   * A job without a tour has `undefined` as its key here. The lookup by tour gives an empty list
   * for an id without `kezId` before it asks the index, so such jobs are never handed out as those
   * of a tour.
   */
  private readonly byTour = new ListIndex(this.servicejobs$, ({ tour }) => tour?.id.kezId);
  private readonly byTourStop = new ListIndex(this.servicejobs$, ({ tourStop }) => tourStop?.id.kezId);
  /**
   * Called one after the other in the order of registration. Nothing removes an entry, so a
   * follower stays for as long as this service lives.
   */
  private readonly followers: FollowJob[] = [];
  /** Kept from the last download, which lacked them. */
  private dropped: readonly Servicejob[] = [];

  constructor(
    logger: LoggingService,
    protected override readonly dao: ServicejobsDaoService,
    private readonly badgesService: BadgesService,
    private readonly branchesService: BranchesService,
    empJobMappingsService: EmpJobMappingsService,
    private readonly remoteActionService: RemoteActionService,
    private readonly builderContext: RemoteActionBuilderContext,
    appState: AppState,
  ) {
    super(logger, dao);
    // `this` is passed on while the constructor still runs. That works for the list and its
    // indexes, because field initializers run as soon as `super` returns.
    this.plannedServicejobs$ = new PlannedServicejobs(logger, this, empJobMappingsService).planned$;
    // The finish mark holds a job id of its own and has to move along. If it names job A and A is
    // now B, it is saved again with B and the same `isReported`; a mark for another job is left
    // alone.
    this.whenTakenOver(async (old, { id }) => {
      const finish = await this.getFinishWithNextServicejobStatusChange();
      if (finish && KEZObject.equals(finish.job, old.id))
        await this.setFinishWithNextServicejobStatusChange({ ...finish, job: id });
    });
    appState.changes$.pipe(filter(Boolean)).subscribe(() => void this.refresh());
  }

  getServiceJobById(id: KEZObjectId | undefined, within?: DbTarget): Servicejob | undefined {
    // The index follows the published list, which does not show what an open transaction has
    // changed. With `within` the records of that transaction are searched one by one instead.
    if (!within) return this.byId.find(id);
    return id && this.recordsIn(within).find((job) => hasId(job, id));
  }

  getServiceJobsForTourId(tourId: KEZObjectId | undefined): Servicejob[] {
    // A `kezId` of 0 counts as no id, just like a missing one, and gives an empty list.
    return tourId?.kezId ? this.byTour.get(tourId.kezId) : [];
  }

  getServiceJobsForTourStopId(tourStopId: KEZObjectId | undefined): Servicejob[] {
    return tourStopId?.kezId ? this.byTourStop.get(tourStopId.kezId) : [];
  }

  async createServicejob(entered: ServicejobCreateDto): Promise<void> {
    const builder = new JobCreateRemoteActionBuilder(this.builderContext, entered);
    const action = await builder.generateRemoteAction();
    const branch = this.branchesService.getBranchById({ kezId: entered.branchid, objRef: 'kez/Branch' });
    const job = this.dao.fromUser(newServicejob(entered, branch));
    // Request, record and list change share one transaction. The request is queued first: if that
    // fails, the error leaves the callback before the job is stored or shown, and the caller gets
    // it.
    await this.dao.transaction(async (transaction) => {
      await this.remoteActionService.sendRemoteAction(action, transaction);
      await this.dao.create(job, transaction);
      await this.publishChange((before) => [...before, job], transaction);
    });
  }

  async updateStatusOfServicejob(
    id: KEZObjectId | undefined,
    status: ServicejobStatus,
    within?: DbTarget,
  ): Promise<void> {
    // The user works on it: it stays, whatever the tickets bring.
    if (id) await this.changeRecord(id, { status, isFromEarlierTickets: false }, within);
  }

  async updateServicejob(servicejob: Servicejob, within?: DbTarget): Promise<void> {
    await this.updateServicejobs([servicejob], within);
  }

  async updateServicejobs(servicejobs: readonly Servicejob[], within?: DbTarget): Promise<void> {
    // The callback does not look at the current records: the jobs are saved as given. A caller
    // with an outdated copy therefore writes its old values back, so take a fresh copy, within the
    // transaction if there is one.
    await this.changeRecords(() => [...servicejobs], within);
  }

  async unassignServicejob(servicejob: Servicejob): Promise<void> {
    const builder = new UnassignServicejobRemoteActionBuilder(this.builderContext, servicejob);
    const action = await builder.generateRemoteAction();
    await this.dao.transaction(async (transaction) => {
      // The request goes out for a job of the device as well, although `removeServicejob` then
      // keeps that job.
      await this.remoteActionService.sendRemoteAction(action, transaction);
      await this.removeServicejob(servicejob, transaction);
    });
  }

  async removeServicejob(servicejob: Servicejob, within?: DbTarget): Promise<void> {
    // A local job exists on this device only, so it is not removed here. `dropTakenOverJobs` calls
    // `removeJobs` directly, because by then the back end has a copy of it.
    if (!servicejob.isLocal()) await this.removeJobs([servicejob], within);
  }

  /** They take the place of those that came with earlier tickets. */
  async addDeficiencyTicketServicejobs(
    servicejobsDto: readonly ServicejobDto[],
    within?: DbTarget,
  ): Promise<void> {
    await this.dao.transaction(async (transaction) => {
      // Collected before anything changes. Jobs that came with tickets are not the user's own, so
      // one that arrives a second time is marked again, while one from the normal download stays
      // unmarked.
      const own = new Set(
        this.servicejobs$.value.filter((job) => !job.loadedByDeficiencyTicket).map(({ id }) => id.kezId),
      );
      const jobs = await this.dao.fromServer(servicejobsDto, transaction);
      for (const job of jobs)
        if (!own.has(job.id.kezId)) job.setValueInDatabag('loadedbydeficiencyticket', true);
      const isLeft = (job: Servicejob) => !job.isFromEarlierTickets;
      // Deleting comes before saving: a job that is in the earlier tickets and in the new ones
      // would otherwise lose the record just written.
      await this.dao.delete(
        this.servicejobs$.value.filter((job) => !isLeft(job)),
        transaction,
      );
      await this.dao.save(jobs, transaction);
      await this.publishChange((before) => uniqueRecords(before.filter(isLeft), jobs), transaction);
    }, within);
  }

  /**
   * Replaces the jobs of the last download. Those that came with tickets stay until the tickets are downloaded, too.
   * @param inUse the jobs that the user is at or travels to stay, though the download may lack them
   */
  async receiveServicejobs(
    servicejobsDto: unknown,
    inUse: readonly KEZObjectId[],
    within?: DbTarget,
  ): Promise<void> {
    // Ids that are not found drop out through the empty array. The flag is set on copies, so the
    // published jobs stay as they are; `false` keeps these jobs when the next tickets replace the
    // earlier ones.
    const kept = inUse
      .flatMap((id) => this.getServiceJobById(id) ?? [])
      .filter((job) => !job.isLocal())
      .map((job) => Object.assign(job.copy(), { isFromEarlierTickets: false }));
    // With this flag a job survives the present download but goes with the next call of
    // `addDeficiencyTicketServicejobs`, unless the user changes its status before and so clears
    // the flag.
    const ofTickets = this.servicejobs$.value
      .filter((job) => job.loadedByDeficiencyTicket)
      .map((job) => Object.assign(job.copy(), { isFromEarlierTickets: true }));
    await this.dao.clearServerRecords(within);
    await this.receive(servicejobsDto, within, [...ofTickets, ...kept]);
    // Within a transaction this waits for the commit. After a rollback `dropped` must still
    // describe the download before, since the list does so too.
    const markDropped = () => void (this.dropped = kept);
    if (within) within.afterCommit(markDropped);
    else markDropped();
  }

  whenTakenOver(follow: FollowJob): void {
    this.followers.push(follow);
  }

  /** Drops the jobs that the back end has taken over under another id, once everybody uses that. */
  async dropTakenOverJobs(): Promise<void> {
    // Compared by key and not by reference, because the list may hold another object for the same
    // job.
    const old = this.servicejobs$.value.filter(
      (job) => job.isLocal() || this.dropped.some((other) => keyOf(other) === keyOf(job)),
    );
    const done: Servicejob[] = [];
    // One job after the other, and only those that all followers have moved away from are
    // collected. The others stay in the list and are tried again at the next call.
    for (const job of old) if (await this.follow(job)) done.push(job);
    if (done.length) await this.removeJobs(done);
  }

  setFinishWithNextServicejobStatusChange(
    finish: ServicejobFinish | undefined,
    within?: DbTarget,
  ): Promise<void> {
    return this.dao.setFinishWithNextServicejobStatusChange(finish, within);
  }

  getFinishWithNextServicejobStatusChange(): Promise<ServicejobFinish | undefined> {
    return this.dao.getFinishWithNextServicejobStatusChange();
  }

  setNextTourJobEndNotDelivered(notDelivered: boolean, within?: DbTarget): Promise<void> {
    return this.dao.setNextTourJobEndNotDelivered(notDelivered, within);
  }

  getTourJobStatusEndNotDelivered(within?: DbTarget): Promise<boolean> {
    return this.dao.getTourJobStatusEndNotDelivered(within);
  }

  override async reset(): Promise<void> {
    await super.reset();
    await this.loadLocalData();
  }

  /** The app may have ended between a download and the work that follows it. */
  override async initializeCompleted(): Promise<void> {
    await this.dropTakenOverJobs();
  }

  override async postsync(): Promise<void> {
    await this.badgesService.clearBadgesFromNotAvailableServiceJobs(this.servicejobs$.value);
  }

  protected override async loadLocalData(): Promise<void> {
    // The list has to be loaded first: the badges are compared with it, and an old or empty list
    // would clear the counters of jobs that exist.
    await super.loadLocalData();
    await this.badgesService.clearBadgesFromNotAvailableServiceJobs(this.servicejobs$.value);
  }

  private async refresh(): Promise<void> {
    try {
      // The subscription that starts this does not wait for it, so a loading error has to end
      // here.
      await this.loadLocalData();
    } catch (error) {
      this.logger.error(this.serviceName, 'Error loading local Servicejobs: ', error);
    }
  }

  private async removeJobs(jobs: readonly Servicejob[], within?: DbTarget): Promise<void> {
    await this.dao.transaction(async (transaction) => {
      await this.dao.delete(jobs, transaction);
      // Compared by id, since a caller may pass objects from an earlier state of the list.
      const isLeft = ({ id }: Servicejob) => !jobs.some((job) => KEZObject.equals(job.id, id));
      await this.publishChange((before) => before.filter(isLeft), transaction);
    }, within);
  }

  /** Gives whether the job has another id now, which is in use everywhere. */
  private async follow(job: Servicejob): Promise<boolean> {
    const taken = takenOver(job, this.servicejobs$.value);
    if (!taken) return false;
    this.logger.log(this.serviceName, '- the back end has taken over', job.id, 'as', taken.id);
    try {
      // If one follower throws, those after it do not run and the job stays. The next attempt
      // starts with the first follower again, so each has to bear a second call for the same pair.
      for (const follow of this.followers) await follow(job, taken);
      return true;
    } catch (error) {
      this.logger.error(this.serviceName, '- the old copy stays until the next download', job.id, error);
      return false;
    }
  }
}
