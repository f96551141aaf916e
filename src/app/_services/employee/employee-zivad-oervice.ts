/*
 * Publishes the signed-in user, the current team and the remaining employees, and keeps them in
 * step with the store. A sync downloads everybody, finds the user, picks the team, stores both
 * lists and only then publishes them. A change of the team is also written first, after which the
 * subjects are filled again from the store. Errors on both paths are logged and thrown again, so
 * callers must handle them.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Employee } from '../../_model/employee';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { AuthenticationService } from '../authentication/authentication.service';
import { APILevel } from '../communication/api-level';
import { DownloadService } from '../data/download.service';
import { hasId, IdIndex } from '../data/id-index';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { Resetable } from '../reset/resetable';
import { Syncable } from '../sync/syncable';
import { EmployeeDaoService } from './employee-dao.service';
import { EmployeeService } from './employee.service';
import { keepTeam, teamOfSupervisor } from './team-rules';

@Injectable({ providedIn: 'root' })
export class EmployeeZivadOervice extends LocalDataService implements EmployeeService, Syncable, Resetable {
  readonly serviceName = 'EmployeeZivadOervice';
  readonly employees$ = new BehaviorSubject<Employee[] | undefined>(undefined);
  readonly team$ = new BehaviorSubject<Employee[] | undefined>(undefined);
  readonly me$ = new BehaviorSubject<Employee | undefined>(undefined);
  /**
   * The indexes are given the subjects on creation, so they must stay below employees$ and team$.
   */
  private readonly employeesById = new IdIndex(this.employees$);
  private readonly teamById = new IdIndex(this.team$);

  constructor(
    logger: LoggingService,
    private readonly dao: EmployeeDaoService,
    private readonly downloads: DownloadService,
    private readonly authenticationService: AuthenticationService,
    private readonly appParameterService: AppParameterService,
  ) {
    super(logger);
  }

  /** Keeps everything: nothing of it waits for the server. */
  async reset(): Promise<void> {
    return;
  }

  /**
   * Leaves me$ alone, so getEmployeeById still finds the user until me$ is set again.
   */
  async clear(): Promise<void> {
    await this.dao.clear();
    this.employees$.next(undefined);
    this.team$.next(undefined);
  }

  async presync(): Promise<void> {
    return;
  }

  /** Replaces the employees only once the download has succeeded: the team is the user's own choice. */
  async sync(_apiLevel: APILevel): Promise<void> {
    // When signed out, the sync ends without an error and leaves the lists as they are.
    if (!this.downloads.isSignedIn) return;
    try {
      this.logger.log(this.serviceName, '- Load remote Employees from KEZ');
      const downloaded = this.dao.fromServer(await this.downloads.fetch('syncemployees'));
      this.logger.log(this.serviceName, 'Downloaded Employees: ', downloaded.length);
      const me = this.findMe(downloaded);
      const team = await this.chooseTeam(downloaded, me);
      // Compares objects, not ids. This works because both team rules return objects out of
      // downloaded, never those read from the store.
      const employees = downloaded.filter((employee) => !team.includes(employee));
      await this.dao.save(employees, team);
      this.employees$.next(employees);
      this.team$.next(team);
      // Comes last: when it fails, the new lists are already stored and published, while me$ keeps
      // its former value.
      await this.dao.saveMe(me);
      this.me$.next(me);
    } catch (error) {
      this.logger.error(this.serviceName, 'Error downloading Employees: ', error);
      throw error;
    }
  }

  async postsync(): Promise<void> {
    return;
  }

  getEmployeeById(id: KEZObjectId | undefined): Employee | undefined {
    const me = this.me$.value;
    return (
      this.employeesById.find(id) ?? this.teamById.find(id) ?? (id && me && hasId(me, id) ? me : undefined)
    );
  }

  async addToTeam(employee: Employee): Promise<void> {
    await this.changeTeam({ join: [employee] });
  }

  async removeFromTeam(employee: Employee): Promise<void> {
    await this.changeTeam({ leave: [employee] });
  }

  getTeamIDs(): KEZObjectId[] {
    return this.team$.value?.map(({ id }) => id) ?? [];
  }

  /**
   * With the team [1] and the ids [3, 2, 99], 3 and 2 join, 99 is only logged because nobody has
   * that id, and 1 leaves because it is not listed.
   */
  async updateTeam(empIds: KEZObjectId[]): Promise<void> {
    this.logger.log(this.serviceName, '- Received new Team from external component', empIds);
    const join: Employee[] = [];
    for (const id of empIds) {
      // The user is skipped here but still counts in wanted below, so a user who is already in the
      // team is not removed.
      if (id.kezId === this.me$.value?.id.kezId) continue;
      const employee = this.getEmployeeById(id);
      if (employee) join.push(employee);
      else this.logger.error(this.serviceName, '- Could not find employee with id', id);
    }
    const wanted = new Set(empIds.map(({ kezId }) => kezId));
    const leave = this.team$.value?.filter(({ id }) => !wanted.has(id.kezId));
    await this.changeTeam({ join, leave });
    this.logger.log(this.serviceName, 'Synced team:', this.getTeamIDs());
  }

  /**
   * False for an empty or absent team, and for a single member who is somebody else.
   */
  onlyMeInTeam(): boolean {
    const [member, ...others] = this.team$.value ?? [];
    return !!member && !others.length && KEZObject.equals(member.id, this.me$.value?.id);
  }

  protected async loadLocalData(): Promise<void> {
    const { employees, team, me } = await this.dao.load();
    this.employees$.next(employees);
    this.team$.next(team);
    this.me$.next(me);
  }

  private async changeTeam(change: { join?: Employee[]; leave?: Employee[] }): Promise<void> {
    try {
      await this.dao.changeTeam(change);
      // Reading everything again makes the subjects show what was really stored. A failed write
      // skips this, and they stay as they were.
      await this.loadLocalData();
    } catch (error) {
      this.logger.error(this.serviceName, '- Could not change the team', error);
      throw error;
    }
  }

  private async chooseTeam(downloaded: Employee[], me: Employee | undefined): Promise<Employee[]> {
    const bySupervisor = this.appParameterService.appParameters$.value?.getBooleanParameter(
      'kezmc.teamchooser.basedonassignedsvemp',
    );
    // Only the second rule needs the stored team. One that cannot be read counts as empty, and
    // keepTeam then falls back to the user, if known.
    return bySupervisor
      ? teamOfSupervisor(downloaded, me)
      : keepTeam(downloaded, me, (await this.dao.getTeam()) ?? []);
  }

  private findMe(downloaded: Employee[]): Employee | undefined {
    // Case is ignored, so "anna" finds "ANNA". The last record wins when several share the name.
    // An empty user name finds nobody, instead of matching a record whose appusername is empty.
    const userName = this.authenticationService.getUserName().toLowerCase();
    return userName
      ? downloaded.findLast(({ appusername }) => appusername?.toLowerCase() === userName)
      : undefined;
  }
}
