/*
 * Holds the planning in memory and in storage, answers questions about today and later days from
 * memory, and makes today's crew the user's team. Changes are stored in a transaction through
 * `change`, which publishes the new list after the commit. In a sync the calls go `presync`,
 * `updateEmpJobMapping` with the outer transaction, then `postsync`, which sets the team. Apart
 * from downloads, the team is set at the start or on activation if that has not happened today.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, filter, Subject } from 'rxjs';
import type { Car } from '../../_model/car';
import type { EmpJobMapping, EmpJobMappingDto } from '../../_model/emp-job-mapping';
import type { Employee } from '../../_model/employee';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Servicejob } from '../../_model/servicejob';
import { AppState } from '../../_platform/app-state/app-state';
import { TimeUtils } from '../../_util/functions/time-utils';
import { isArray } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { CarsService } from '../cars/cars.service';
import { EmployeeService } from '../employee/employee.service';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import type { Resetable } from '../reset/resetable';
import { crewsFrom } from './crews';
import { EmpJobMappingsService } from './emp-job-mappings.service';

const MAPPINGS_KEY = 'empJobMappings';
/**
 * Holds the time at which the planned crew last became the team. Without it the next activation
 * sets the team again.
 */
const TEAM_KEY = 'empJobMappingLastUpdateTeam';
/** In place of where the crew starts. */
const MADE_HERE = 'D';

@Injectable({ providedIn: 'root' })
export class EmpJobMappingsZivadOervice extends LocalDataService implements EmpJobMappingsService, Resetable {
  readonly serviceName = 'EmpJobMappingsZivadOervice';
  readonly empJobMappings$ = new BehaviorSubject<EmpJobMapping[] | undefined>(undefined);
  /**
   * A plain subject does not replay: who subscribes after a team was set misses that leader.
   */
  readonly crewLeader$ = new Subject<KEZObjectId>();
  /**
   * Carries from `updateEmpJobMapping` to `postsync` whether the download brought at least one
   * crew.
   */
  private hasNewPlanning = false;

  constructor(
    logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    private readonly keyValues: CommittedKeyValuesService,
    private readonly appParameterService: AppParameterService,
    private readonly employeeService: EmployeeService,
    private readonly carsService: CarsService,
    appState: AppState,
  ) {
    super(logger);
    // Not awaited, which is fine for errors too: `updateTeamOnceADay` catches and logs them.
    appState.changes$.pipe(filter(Boolean)).subscribe(() => void this.updateTeamOnceADay());
  }

  getTodaysPlannedEmployees(): Employee[] {
    // The set names an employee once who is in several crews today. Ids without a known employee
    // drop out through the empty list.
    const ids = new Set(this.todaysMappings().flatMap(({ empids }) => empids));
    return [...ids].flatMap((id) => this.employeeService.getEmployeeById(employeeId(id)) ?? []);
  }

  getTodaysPlannedCar(): Car | undefined {
    // The first mapping of today may have no car, so the search goes on to one that has.
    const kezId = this.todaysMappings().find(({ carid }) => carid)?.carid;
    return kezId ? this.carsService.getCarById({ kezId, objRef: 'kez/Car' }) : undefined;
  }

  getEmpJobMappingForSjobIdAndDay(
    jobId: KEZObjectId | undefined,
    dayTs: number | undefined,
  ): EmpJobMapping | undefined {
    if (dayTs === undefined) return undefined;
    // A mapping without a time counts as planned at 0, in 1970. With several on the same day the
    // first in the list wins.
    return this.mappingsOf(jobId).find(({ plannedfromts = 0 }) => TimeUtils.isSameDay(plannedfromts, dayTs));
  }

  getUpcomingEmpJobMappingForSjobId(jobId: KEZObjectId | undefined): EmpJobMapping[] {
    return this.mappingsOf(jobId).filter(
      ({ plannedfromts = 0 }) => TimeUtils.isToday(plannedfromts) || TimeUtils.isInTheFuture(plannedfromts),
    );
  }

  async createEmpJobMappingForToday({ id }: Servicejob): Promise<void> {
    // Stops only before the list is loaded. An empty list is a loaded one and goes on.
    if (!this.empJobMappings$.value) return;
    const me = this.employeeService.me$.value?.id.kezId;
    const mapping: EmpJobMapping = {
      jobid: id,
      empids: me ? [me] : [],
      startatflag: MADE_HERE,
      sortvalue: '0000',
      comment: '',
      plannedfromts: Date.now(),
      borrowedEmps: [],
      lentEmps: [],
    };
    // At once, so that nobody adds a second one meanwhile.
    this.empJobMappings$.value.push(mapping);
    // Usually the pushed mapping is in the list already, and that list is stored as it is. If a
    // download has put another list in its place meanwhile, the mapping is appended to that one.
    await this.change((mappings) => (mappings.includes(mapping) ? mappings : [...mappings, mapping]));
  }

  async removeEmpJobMapping({ id }: Servicejob): Promise<void> {
    if (!this.empJobMappings$.value) return;
    // Takes away the mappings of the job for all days, not just today's.
    await this.change((mappings) => mappings.filter(({ jobid }) => !KEZObject.equals(jobid, id)));
  }

  /** Takes over the planning of a download. */
  async updateEmpJobMapping(rows: unknown, within?: DbTarget): Promise<void> {
    // Thrown before anything is stored, so the former planning stays. The rows themselves are not
    // checked.
    if (!isArray(rows)) throw new Error('The back end did not answer with a list');
    const mappings = crewsFrom(rows as EmpJobMappingDto[]);
    await this.change(() => mappings, within);
    this.hasNewPlanning = mappings.length > 0;
    // Within an outer transaction the new list is published only after the commit, and
    // `todaysMappings` would still give the old one here. The team then waits for `postsync`.
    if (!within) await this.updateTeam();
  }

  /** The next activation sets the user's team anew. */
  async reset(): Promise<void> {
    await this.keyValues.store(TEAM_KEY, undefined);
  }

  async clear(within?: DbTarget): Promise<void> {
    // Forgetting the time along with the planning lets the next activation set the team from
    // whatever is planned by then.
    await this.keyValues.store(TEAM_KEY, undefined, within);
    await this.change(() => [], within);
  }

  async presync(): Promise<void> {
    // Without this, a download that brings no planning would find the flag of an earlier one and
    // replace a team picked by hand.
    this.hasNewPlanning = false;
  }

  /** A download without planning says nothing of the team, which the user may have picked. */
  async postsync(): Promise<void> {
    if (this.hasNewPlanning) await this.updateTeam();
  }

  override async initializeCompleted(): Promise<void> {
    void this.updateTeamOnceADay();
  }

  protected async loadLocalData(): Promise<void> {
    this.empJobMappings$.next(await this.keyValues.loadList<EmpJobMapping>(MAPPINGS_KEY));
  }

  private todaysMappings(): EmpJobMapping[] {
    return (this.empJobMappings$.value ?? []).filter(({ plannedfromts = 0 }) =>
      TimeUtils.isToday(plannedfromts),
    );
  }

  private mappingsOf(jobId: KEZObjectId | undefined): EmpJobMapping[] {
    const mappings = this.empJobMappings$.value;
    // Gives an empty list for a missing job as well as before loading.
    return (jobId && mappings?.filter(({ jobid }) => KEZObject.equals(jobid, jobId))) ?? [];
  }

  /** Comes after a download that is just being stored, on whose planning it works. */
  private async change(
    change: (mappings: EmpJobMapping[]) => EmpJobMapping[],
    within?: DbTarget,
  ): Promise<void> {
    await this.persistence.transaction(async (transaction) => {
      // Read inside the transaction, not before it, so that the change builds on what an earlier
      // transaction has published.
      const mappings = change(this.empJobMappings$.value ?? []);
      await this.keyValues.store(MAPPINGS_KEY, mappings, transaction);
      // Published after the commit, so that a transaction that fails does not leave readers with a
      // list that was not stored.
      transaction.afterCommit(() => this.empJobMappings$.next(mappings));
    }, within);
  }

  private async updateTeamOnceADay(): Promise<void> {
    try {
      // No stored time counts as 0, which is not today, so the team is set.
      const lastUpdate = (await this.keyValues.load<number>(TEAM_KEY)) ?? 0;
      if (!TimeUtils.isToday(lastUpdate)) await this.updateTeam();
    } catch (error) {
      this.logger.error(this.serviceName, '- could not make the planned crew the team', error);
    }
  }

  /** Makes the crew that the back end has planned first today the user's team. */
  private async updateTeam(): Promise<void> {
    const parameters = this.appParameterService.appParameters$.value;
    // The first in the order of the list, not the earliest of the day. Mappings made on this
    // device are passed over, since they name just the user and would replace the whole team.
    const crew = this.todaysMappings().find(({ startatflag }) => startatflag !== MADE_HERE);
    // Returns without storing a time, so that later activations try again until a crew is planned
    // for today.
    if (!crew || !parameters?.getBooleanParameter('kezmc.menu.show.teamchooser')) return;
    await this.employeeService.updateTeam(crew.empids.map(employeeId));
    // Stored after the team is set: if that fails, the day does not count as done.
    await this.keyValues.store(TEAM_KEY, Date.now());
    if (crew.leader) this.crewLeader$.next(employeeId(crew.leader));
  }
}

function employeeId(kezId: number): KEZObjectId {
  return { kezId, objRef: 'kez/Employee' };
}
