import { BehaviorSubject } from 'rxjs';
import type { Employee } from '../../_model/employee';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The company's employees: the signed-in user, the people who work with them now, and everybody else. */
export abstract class EmployeeService {
  /** Everybody who is not in the current team. Absent until loaded, like the team. */
  abstract readonly employees$: BehaviorSubject<Employee[] | undefined>;
  abstract readonly team$: BehaviorSubject<Employee[] | undefined>;
  /** The signed-in user. Also one of the employees or of the team. */
  abstract readonly me$: BehaviorSubject<Employee | undefined>;
  abstract getEmployeeById(id: KEZObjectId | undefined): Employee | undefined;
  /** Fails when the change could not be stored, like all changes of the team. */
  abstract addToTeam(employee: Employee): Promise<void>;
  abstract removeFromTeam(employee: Employee): Promise<void>;
  abstract getTeamIDs(): KEZObjectId[];
  /** Makes the team consist of the given employees. The user stays in it when given, and is never added. */
  abstract updateTeam(empIds: KEZObjectId[]): Promise<void>;
  abstract onlyMeInTeam(): boolean;
}
