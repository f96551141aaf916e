/*
 * Holds the one object that says where the user's working day stands, and passes its changes on to
 * subscribers and storage. A change runs through modify(), which alters the state in place,
 * usually by way of change(), which then emits and saves it; enter() also sets the system state.
 * The part in memory runs before anything is awaited, so calls made one after the other see each
 * other's results. With a transaction passed as within, a rollback takes back only the members
 * that changed there. Without a loaded state a change does nothing or, inside a transaction,
 * throws.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, filter } from 'rxjs';
import type { AppParameter } from '../../_model/app-parameter';
import { ClientState, DpFlag, SystemState } from '../../_model/client-state';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { isBaseOfTrips, Place, PlaceRecord, PlaceType } from '../../_model/place';
import { Servicejob, ServicejobStatus } from '../../_model/servicejob';
import { AppState } from '../../_platform/app-state/app-state';
import { TimeUtils } from '../../_util/functions/time-utils';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { BranchesService } from '../branches/branches.service';
import { DeficiencyTicketsService } from '../deficiency-ticket/deficiency-tickets.service';
import { EmpJobMappingsService } from '../emp-job-mapping/emp-job-mappings.service';
import { EmployeeService } from '../employee/employee.service';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import type { DbTarget } from '../persistence/db-target';
import { PreferencesService } from '../preferences/preferences.service';
import { Resetable } from '../reset/resetable';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourStopsService } from '../tour-stop/tour-stops.service';
import { TourService } from '../tour/tour.service';
import { ClientStateService } from './client-state.service';

/**
 * readState() and save() have to agree on this key; a state stored under another one would not be
 * found.
 */
const STATE_KEY = 'state';

type MaybeId = KEZObjectId | undefined;
/**
 * The given id wins over the one in the state. It is undefined when the id handed in belongs to
 * another type of object.
 */
type CurrentObject = (given: MaybeId, state: ClientState) => KEZObject | undefined;

/**
 * Members of the state may be replaced but not altered inside: modify() compares shallow copies,
 * so an object or a Set changed in place would look unchanged and survive a rollback.
 */
@Injectable({ providedIn: 'root' })
export class GeneralClientStateService extends LocalDataService implements ClientStateService, Resetable {
  readonly serviceName = 'GeneralClientStateService';
  /**
   * Undefined until the state is loaded. Changes emit the same instance again, so comparing two
   * emissions by reference shows no difference; whoever needs old values has to copy them.
   */
  readonly theState = new BehaviorSubject<ClientState | undefined>(undefined);
  readonly tabBarEnabled$ = new BehaviorSubject(true);

  /**
   * Keyed by the type name a form asks for. The entries are functions, so the injected services
   * are read at the call and not while the fields are being set up. The employee entry ignores a
   * given id and answers with the value of me$.
   */
  private readonly objectsOfForms = new Map<string | undefined, CurrentObject>([
    ['kez/ServiceJob', (given, state) => this.servicejobs.getServiceJobById(given ?? state.serviceJobId)],
    ['kez/Employee', () => this.employeeService.me$.value],
    ['kez/Tour', (given, { tourId }) => this.tourService.getTourById(given ?? tourId)],
    ['kez/TourStop', (given, { tourStopId }) => this.tourStopsService.getTourStopById(given ?? tourStopId)],
    ['kez/Branch', (given, { branchId }) => this.branchesService.getBranchById(given ?? branchId)],
    [
      'kez/DeficiencyTicket',
      (given, { deficiencyTicketId }) =>
        this.ticketsService.getDeficiencyTicketById(given ?? deficiencyTicketId),
    ],
  ]);

  constructor(
    logger: LoggingService,
    private readonly storage: CommittedKeyValuesService,
    private readonly appParameterService: AppParameterService,
    private readonly preferencesService: PreferencesService,
    private readonly employeeService: EmployeeService,
    private readonly branchesService: BranchesService,
    private readonly servicejobs: ServicejobsService,
    private readonly tourService: TourService,
    private readonly tourStopsService: TourStopsService,
    private readonly ticketsService: DeficiencyTicketsService,
    empJobMappingsService: EmpJobMappingsService,
    appState: AppState,
  ) {
    super(logger);
    // Nobody awaits the promises of these subscriptions, so without unattended() a failure would
    // end as an unhandled rejection.
    appParameterService.appParameters$.subscribe(() => void this.unattended(this.beginDay()));
    // Only truthy values pass. They let an app that stayed open overnight notice the new day
    // without a restart.
    appState.changes$.pipe(filter(Boolean)).subscribe(() => void this.unattended(this.beginDay()));
    empJobMappingsService.crewLeader$.subscribe((id) => void this.unattended(this.setCurrentTeamLeader(id)));
    // Here the promise goes back to the caller, so a failure of followJob() is not swallowed as it
    // is for the subscriptions.
    servicejobs.whenTakenOver((old, taken) => this.followJob(old, taken));
    ticketsService.deficiencyTickets$.subscribe(() => void this.unattended(this.followTicket()));
  }

  /**
   * Undefined in object-based mode even if the state holds a job, so returnToJobAtWork() then
   * deselects the current one.
   */
  get jobAtWorkId(): MaybeId {
    return this.isObjectBased ? undefined : this.theState.value?.jobAtWorkId;
  }

  enableTabBar(): void {
    this.tabBarEnabled$.next(true);
  }

  disableTabBar(): void {
    this.tabBarEnabled$.next(false);
  }

  /**
   * An id of another type is no error: it is dropped, and the state's own id is used. For
   * 'kez/Tour' with the id of a tour stop, given stays undefined and the state's tour is looked
   * up. The result is undefined while no state is loaded and for a type name without an entry.
   */
  getKezObjectForForm(targetRef: string | undefined, id: MaybeId): KEZObject | undefined {
    const state = this.theState.value;
    const given = id?.objRef === targetRef ? id : undefined;
    return state && this.objectsOfForms.get(targetRef)?.(given, state);
  }

  startWorking(within?: DbTarget): Promise<void> {
    return this.enter(SystemState.WORKSTARTED, within);
  }

  /**
   * The job is stopped first, because leaveWork() does not clear it and stopServicejob() ends in
   * WORKSTARTED. Both changes reach memory before a save is awaited, so subscribers see
   * WORKSTARTED and then NONE. In the opposite order the user would be left at work.
   */
  async stopWorking(within?: DbTarget): Promise<void> {
    const stopped = this.theState.value?.serviceJobId && this.stopServicejob(false, within);
    await Promise.all([
      stopped,
      this.change((state) => leaveWork(state, this.appParameterService.appParameters$.value), within),
    ]);
  }

  startPause(within?: DbTarget): Promise<void> {
    return this.enter(SystemState.PAUSESTARTED, within);
  }

  stopPause(within?: DbTarget): Promise<void> {
    return this.backToWork(within);
  }

  startWait(within?: DbTarget): Promise<void> {
    return this.enter(SystemState.WAITSTARTED, within);
  }

  stopWait(within?: DbTarget): Promise<void> {
    return this.backToWork(within);
  }

  /**
   * The id is set in the callback because enter() clears customWorkTypeId just before it.
   */
  startCustomWorkType(id: MaybeId, within?: DbTarget): Promise<void> {
    return this.enter(SystemState.CUSTOMWORKTYPE, within, (state) => (state.customWorkTypeId = id));
  }

  stopCustomWorkType(within?: DbTarget): Promise<void> {
    return this.backToWork(within);
  }

  /**
   * Turns the selected job into the job at work, the one that returnToJobAtWork() and a restart
   * come back to. Looking at another job later changes serviceJobId but not jobAtWorkId.
   */
  async startServicejob(within?: DbTarget): Promise<void> {
    const status = this.setStatusOfJob(ServicejobStatus.STATUS_IN_PROGRESS, within);
    const entered = this.enter(SystemState.SERVICEJOBSTARTED, within, (state) => {
      state.jobAtWorkId = state.serviceJobId;
      state.lastKnownPlace = { sjobId: state.serviceJobId };
    });
    await Promise.all([status, entered]);
  }

  async stopServicejob(finish = false, within?: DbTarget): Promise<void> {
    const { STATUS_FINISHED, STATUS_SUSPENDED } = ServicejobStatus;
    // Has to come before enter(): setStatusOfJob() reads serviceJobId at once, and leaveJob()
    // clears it. The other way round the update would get no job id.
    const status = this.setStatusOfJob(finish ? STATUS_FINISHED : STATUS_SUSPENDED, within);
    await Promise.all([status, this.enter(SystemState.WORKSTARTED, within, leaveJob)]);
  }

  /**
   * One target is kept: a job wins over a place, and a place over a branch. With job 500 and a
   * place both given, targetServiceJobId is 500 and targetPlace is undefined.
   */
  startTravel(jobId: MaybeId, place?: PlaceRecord, branchId?: MaybeId, within?: DbTarget): Promise<void> {
    return this.enter(SystemState.TRAVEL, within, (state) => {
      leaveJob(state);
      leaveBranch(state);
      setTarget(state, jobId ? { jobId } : place ? { place } : { branchId });
      // Asks for the place the user departs from, so it has to run before the place is cleared.
      // Departing from elsewhere leaves a running trip as it is.
      if (isBaseOfTrips(state.place)) state.activeBtrip = true;
      state.place = undefined;
    });
  }

  /**
   * Arrives at whatever startTravel() has stored. The status of a target job is not touched,
   * although the system state becomes SERVICEJOBSTARTED.
   */
  stopTravel(within?: DbTarget): Promise<void> {
    const hasJob = Boolean(this.theState.value?.targetServiceJobId);
    return this.enter(hasJob ? SystemState.SERVICEJOBSTARTED : SystemState.WORKSTARTED, within, (state) => {
      const { targetServiceJobId, targetBranchId, targetPlace } = state;
      if (targetServiceJobId) {
        state.serviceJobId = state.jobAtWorkId = targetServiceJobId;
        state.lastKnownPlace = { sjobId: targetServiceJobId };
      } else if (targetBranchId) {
        enterBranch(state, targetBranchId);
      } else {
        // Also reached without a target. The Place is then made from undefined and set all the
        // same.
        const place = new Place(targetPlace);
        state.place = place;
        state.lastKnownPlace = { place };
        // Arrival at a base closes the trip; a job or a branch as target leaves it open.
        if (isBaseOfTrips(place)) endTrip(state);
      }
      // Otherwise another stopTravel() would arrive at the same target again.
      setTarget(state, {});
    });
  }

  startSteeringBreak(within?: DbTarget): Promise<void> {
    return this.change((state) => (state.steeringBreakActive = true), within);
  }

  endSteeringBreak(within?: DbTarget): Promise<void> {
    return this.change((state) => (state.steeringBreakActive = false), within);
  }

  startRestingBreak(within?: DbTarget): Promise<void> {
    return this.change((state) => (state.restingBreakActive = true), within);
  }

  endRestingBreak(within?: DbTarget): Promise<void> {
    return this.change((state) => (state.restingBreakActive = false), within);
  }

  /**
   * A falsy type removes the place, and otherText is dropped with it. lastKnownPlace stays as it
   * was.
   */
  updatePlace(placeType: PlaceType | undefined, otherText?: string, within?: DbTarget): Promise<void> {
    return this.change(
      (state) => (state.place = placeType ? new Place({ placeType, otherText }) : undefined),
      within,
    );
  }

  /**
   * Selects a job without making it the job at work. The first change is emitted before the stored
   * section is fetched, so subscribers learn of the new job without delay. Undefined deselects the
   * job but keeps lastKnownPlace.
   */
  async setServicejobId(id: MaybeId, within?: DbTarget): Promise<void> {
    const state = this.modify((changed) => {
      // Nothing may be sent with a section of the job before.
      if (!KEZObject.equals(changed.serviceJobId, id)) changed.jobSectionId = undefined;
      changed.serviceJobId = id;
      if (id) changed.lastKnownPlace = { sjobId: id };
    }, within);
    this.theState.next(state);
    // Other calls may run during this wait, so the result is used only if the same job is still
    // selected and has no section by then. If the user went on from 500 to 501, the section of 500
    // is dropped.
    const section = id && (await this.preferencesService.getLastKnownJobSectionForServiceJob(id));
    // The user may have gone on meanwhile.
    if (section && !state?.jobSectionId && KEZObject.equals(state?.serviceJobId, id))
      this.modify((changed) => (changed.jobSectionId = section), within);
    await this.save(within);
  }

  async returnToJobAtWork(): Promise<void> {
    await this.setServicejobId(this.jobAtWorkId);
  }

  /**
   * For a branch that is only looked at: enteredBranchId stays, so returnToEnteredBranch() and the
   * next start can go back to it. enterBranch() sets both.
   */
  setBranchId(id: MaybeId): Promise<void> {
    return this.change((state) => {
      state.branchId = id;
      if (id) state.lastKnownPlace = { branchId: id };
    });
  }

  enterBranch(id: KEZObjectId, within?: DbTarget): Promise<void> {
    return this.change((state) => enterBranch(state, id), within);
  }

  async returnToEnteredBranch(): Promise<void> {
    await this.setBranchId(this.isObjectBased ? undefined : this.theState.value?.enteredBranchId);
  }

  /**
   * Remembers the section under its job as well, so that setServicejobId() finds it when the job
   * is selected again. An undefined id is remembered in the same way.
   */
  async setJobSectionId(id: MaybeId, within?: DbTarget): Promise<void> {
    const state = this.modify((changed) => (changed.jobSectionId = id), within);
    if (state?.serviceJobId)
      await this.preferencesService.setLastKnownJobSectionForServiceJob(state.serviceJobId, id);
    // The section is already in the state; the empty change emits and saves it.
    await this.change(() => undefined, within);
  }

  setDeficiencyTicketId(id: MaybeId): Promise<void> {
    return this.change((state) => (state.deficiencyTicketId = id));
  }

  setTourId(id: MaybeId, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.tourId = id), within);
  }

  setTemporarySelectedTourId(id: MaybeId): Promise<void> {
    return this.change((state) => (state.temporarySelectedTourId = id));
  }

  /**
   * Both members move in one change, so no emission shows the tour taken over while the temporary
   * selection is still there.
   */
  setTourIdFromTemporarySelectedTourId(): Promise<void> {
    return this.change((state) => {
      state.tourId = state.temporarySelectedTourId;
      state.temporarySelectedTourId = undefined;
    });
  }

  setTourStopId(id: MaybeId): Promise<void> {
    return this.change((state) => (state.tourStopId = id));
  }

  setStockRef(id: MaybeId, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.stockRef = id), within);
  }

  setDpFlag(flag: DpFlag | undefined, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.dpFlag = flag), within);
  }

  setIsPassenger(isPassenger: boolean, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.isPassenger = isPassenger), within);
  }

  setLastUsedCarId(id: MaybeId, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.lastUsedCarId = id), within);
  }

  setLastUsedTrailerId(id: MaybeId, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.lastUsedTrailerId = id), within);
  }

  setCurrentDayIsHomeOffice(isHomeOfficeDay: boolean, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.currentDayIsHomeOfficeDay = isHomeOfficeDay), within);
  }

  setCurrentDayExternalStay(externalStay: boolean, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.currentDayExternalStay = externalStay), within);
  }

  setLastDayExternalStay(externalStay: boolean, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.lastDayExternalStay = externalStay), within);
  }

  setCurrentTeamLeader(empId: MaybeId): Promise<void> {
    return this.change((state) => (state.currentTeamLeader = empId));
  }

  setCurrentTourBtripStop(tourStopId: MaybeId, within?: DbTarget): Promise<void> {
    return this.change((state) => (state.currentTourBtripStop = tourStopId), within);
  }

  /**
   * An undefined or already tracked id returns before change(), so it neither emits nor saves.
   */
  async addActiveTrackedTour({ kezId }: KEZObjectId, within?: DbTarget): Promise<void> {
    const tours = this.theState.value?.activeTrackedTours;
    if (kezId === undefined || !tours || tours.has(kezId)) return;
    // A new Set, because a rollback compares references. With tours.add() the copies from before
    // and after would hold the same Set, and takeBack() would find nothing to undo.
    await this.change((state) => (state.activeTrackedTours = new Set([...tours, kezId])), within);
  }

  async removeActiveTrackedTour({ kezId }: KEZObjectId, within?: DbTarget): Promise<void> {
    const tours = this.theState.value?.activeTrackedTours;
    if (kezId === undefined || !tours?.has(kezId)) return;
    await this.change(
      (state) => (state.activeTrackedTours = new Set([...tours].filter((id) => id !== kezId))),
      within,
    );
  }

  reset(): Promise<void> {
    return this.clear();
  }

  /**
   * Puts a new instance in place, so a rollback still pending works on the old one and cannot
   * alter the new state. A failed save is logged and does not reject.
   */
  async clear(): Promise<void> {
    this.theState.next(new ClientState());
    await this.save().catch((error: unknown) =>
      this.logger.error(this.serviceName, '- failed to persist new state', error),
    );
  }

  /** Later loads keep the state in memory: what is stored may lack its latest change. */
  protected async loadLocalData(): Promise<void> {
    if (!this.theState.value) {
      const state = await this.readState();
      await this.leaveObjects(state);
      this.theState.next(state);
    }
    // The app may have ended while the user took over a tour.
    if (this.theState.value?.temporarySelectedTourId)
      await this.unattended(this.setTemporarySelectedTourId(undefined));
    // The parameters may have arrived before the state, in which case the run started by their
    // subscription found nothing to work on.
    await this.unattended(this.beginDay());
  }

  /**
   * The pages that made an object the current one may have ended with the app, without giving it back. Before anybody sees
   * the state: the user may open the next stop at once. The next change stores it.
   */
  private async leaveObjects(state: ClientState): Promise<void> {
    // Back to the branch the user entered, or to none: with 71 looked at and 70 entered, 70 is
    // current again.
    state.branchId = state.enteredBranchId;
    state.tourStopId = undefined;
    state.deficiencyTicketId = undefined;
    const { serviceJobId, jobAtWorkId } = state;
    // The job at work itself needs no correction, and its section stays.
    if (!serviceJobId || KEZObject.equals(serviceJobId, jobAtWorkId)) return;
    // With 501 selected and 500 at work, 500 is selected again. Without a job at work none is.
    state.serviceJobId = jobAtWorkId;
    state.jobSectionId = undefined;
    if (!jobAtWorkId) return;
    state.lastKnownPlace = { sjobId: jobAtWorkId };
    try {
      // If this fails, only the section is missing; an error let through would make loading the
      // whole state fail.
      state.jobSectionId = await this.preferencesService.getLastKnownJobSectionForServiceJob(jobAtWorkId);
    } catch (error) {
      this.logger.error(this.serviceName, '- cannot tell the section of the job', jobAtWorkId, error);
    }
  }

  /**
   * Covers a failed load as well as stored content that the ClientState constructor throws on.
   */
  private async readState(): Promise<ClientState> {
    try {
      return new ClientState(await this.storage.load<object>(STATE_KEY));
    } catch (error) {
      this.logger.error(this.serviceName, '- failed loading state - create new State', error);
      return new ClientState();
    }
  }

  /** Once on each calendar day: what the user said of yesterday does not hold for today. */
  private async beginDay(): Promise<void> {
    const parameters = this.appParameterService.appParameters$.value;
    const state = this.theState.value;
    // Several triggers lead here, and each of them returns until both the parameters and the state
    // exist.
    if (!parameters || !state?.isEditedLastDay()) return;
    // A missing timestamp counts as 0, a day in 1970, and therefore as not handled today.
    if (TimeUtils.isToday(state.dayChangeHandledTstamp ?? 0)) return;
    const endsWork = parameters.getBooleanParameter('kezmc.reset.workstate.ondaychange');
    // Ahead of change(), since leaveJob() clears the id that setStatusOfJob() reads.
    if (endsWork) void this.setStatusOfJob(ServicejobStatus.STATUS_SUSPENDED);
    await this.change(() => {
      // In memory before the first wait, so a trigger that follows directly returns above. A
      // second run on the same day would overwrite lastDayExternalStay with the false that was
      // just set.
      state.dayChangeHandledTstamp = Date.now();
      if (endsWork) {
        leaveJob(state);
        leaveWork(state, parameters);
      }
      // Turns true into false but leaves undefined as it is.
      state.currentDayIsHomeOfficeDay &&= false;
      // Has to precede the reset below. A stay noted on Monday gives true for the last day and
      // false for the current one on Tuesday; without a new entry both are false on Wednesday.
      state.lastDayExternalStay = state.currentDayExternalStay ?? false;
      state.currentDayExternalStay = false;
    });
  }

  /** The back end has given a job another id. */
  private async followJob(old: Servicejob, taken: Servicejob): Promise<void> {
    const state = this.theState.value;
    if (!state) throw new Error('The working state is not loaded');
    const isOld = (id: MaybeId) => KEZObject.equals(id, old.id);
    // Takes the usual way, which drops the section and looks for one under the new id.
    if (isOld(state.serviceJobId)) await this.setServicejobId(taken.id);
    await this.change(() => {
      // Each member is checked on its own, and only after the wait above: the job at work, the
      // target and the last place may name different jobs.
      if (isOld(state.jobAtWorkId)) state.jobAtWorkId = taken.id;
      if (isOld(state.targetServiceJobId)) state.targetServiceJobId = taken.id;
      if (isOld(state.lastKnownPlace?.sjobId)) state.lastKnownPlace = { sjobId: taken.id };
    });
  }

  /** The back end has taken over the one whose menu is open. */
  private async followTicket(): Promise<void> {
    const id = this.theState.value?.deficiencyTicketId;
    const ticket = this.ticketsService.getDeficiencyTicketById(id);
    // The lookup may answer with a ticket that bears another id, which then becomes the current
    // one. With equal ids nothing is emitted, although this runs on each update of the tickets.
    if (ticket && !KEZObject.equals(ticket.id, id)) await this.setDeficiencyTicketId(ticket.id);
  }

  /** Each action names its object. */
  private get isObjectBased(): boolean {
    // False as long as the parameters have not arrived.
    return this.appParameterService.appParameters$.value?.getBooleanParameter('kezmc.objectbased') ?? false;
  }

  /**
   * Common end of pauses, waits and custom work. What was interrupted is not recorded; the
   * selected job alone decides where the user returns to.
   */
  private backToWork(within: DbTarget | undefined): Promise<void> {
    const hasJob = Boolean(this.theState.value?.serviceJobId);
    return this.enter(hasJob ? SystemState.SERVICEJOBSTARTED : SystemState.WORKSTARTED, within, (state) => {
      // A known job at work is kept. With 500 selected and none at work, both become 500.
      state.jobAtWorkId ??= state.serviceJobId;
    });
  }

  /**
   * Each transition clears customWorkTypeId, so the callback has to run last to be able to set it.
   */
  private enter(
    systemState: SystemState,
    within: DbTarget | undefined,
    change?: (state: ClientState) => unknown,
  ): Promise<void> {
    return this.change((state) => {
      state.setSystemState(systemState);
      state.customWorkTypeId = undefined;
      change?.(state);
    }, within);
  }

  /**
   * Emits before it saves: subscribers do not wait for the storage, and a failed save rejects
   * after they have seen the new state.
   */
  private async change(change: (state: ClientState) => unknown, within?: DbTarget): Promise<void> {
    this.theState.next(this.modify(change, within));
    await this.save(within);
  }

  /** In memory only, at once. Does nothing while no state is loaded. */
  private modify(
    change: (state: ClientState) => unknown,
    within: DbTarget | undefined,
  ): ClientState | undefined {
    const state = this.theState.value;
    // Skipping the change silently would let the transaction commit the rest without it.
    if (!state && within) throw new Error('The working state is not loaded');
    if (!state) return undefined;
    // The state is altered in place and keeps no old values itself, hence a copy on either side of
    // the change.
    const before = { ...state };
    change(state);
    const after = { ...state };
    // Registered only once the change has gone through. The emission takes the instance current at
    // that time, which clear() may have exchanged.
    within?.afterRollback(() => {
      takeBack(state, before, after);
      this.theState.next(this.theState.value);
    });
    return state;
  }

  private async save(within?: DbTarget): Promise<void> {
    if (this.theState.value) await this.storage.store(STATE_KEY, this.theState.value, within);
  }

  /** The working state does not depend on it. Only a transaction must not end before. */
  private async setStatusOfJob(status: ServicejobStatus, within?: DbTarget): Promise<void> {
    // Read before the first wait; callers rely on this when they clear the job right after the
    // call.
    const id = this.theState.value?.serviceJobId;
    const change = this.unattended(this.servicejobs.updateStatusOfServicejob(id, status, within));
    // Without a transaction the caller goes on while the update is still running, and a rejected
    // update shows up only in the log.
    if (within) await change;
  }

  /**
   * Resolves even when the work has failed, so whoever awaits it cannot tell the difference.
   */
  private unattended(work: Promise<void>): Promise<void> {
    return work.catch((error: unknown) => this.logger.error(this.serviceName, '- a change got lost', error));
  }
}

/** What others have changed since stays. */
function takeBack(state: ClientState, before: object, after: object): void {
  // A member goes back only if this change altered it and it still holds the value given here. A
  // branch set to 70 in the transaction and to 71 by somebody else since stays 71.
  for (const member of Object.keys(after)) {
    const [old, changed] = [before, after].map((each): unknown => Reflect.get(each, member));
    if (old !== changed && Reflect.get(state, member) === changed) Reflect.set(state, member, old);
  }
}

/** Without a member the user travels nowhere. */
function setTarget(
  state: ClientState,
  { jobId, place, branchId }: { jobId?: MaybeId; place?: PlaceRecord; branchId?: MaybeId },
): void {
  // All three are assigned, so a target from an earlier journey cannot remain beside the new one.
  state.targetServiceJobId = jobId;
  state.targetPlace = place;
  state.targetBranchId = branchId;
}

function endTrip(state: ClientState): void {
  state.activeBtrip = false;
  state.dpFlag = undefined;
}

function enterBranch(state: ClientState, id: KEZObjectId): void {
  state.branchId = state.enteredBranchId = id;
  state.lastKnownPlace = { branchId: id };
}

function leaveBranch(state: ClientState): void {
  state.branchId = undefined;
  state.enteredBranchId = undefined;
}

function leaveJob(state: ClientState): void {
  state.serviceJobId = undefined;
  state.jobAtWorkId = undefined;
  state.jobSectionId = undefined;
}

/**
 * Does not clear the job; stopWorking() and beginDay() see to that beforehand.
 */
function leaveWork(state: ClientState, parameters: AppParameter | undefined): void {
  state.setSystemState(SystemState.NONE);
  state.customWorkTypeId = undefined;
  state.place = undefined;
  leaveBranch(state);
  setTarget(state, {});
  // Without parameters the trip stays open, as it does when the parameter is false.
  if (parameters?.getBooleanParameter('kezmc.force.trip.close.on.eow')) endTrip(state);
}
