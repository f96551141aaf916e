import type { Employee } from '../../_model/employee';

/** The employees as they are stored; the lists are absent when they cannot be read. */
export interface Staff {
  employees: Employee[] | undefined;
  team: Employee[] | undefined;
  me: Employee | undefined;
}

export abstract class EmployeeDaoService {
  abstract fromServer(reply: unknown): Employee[];
  /** Replaces both lists, or neither. */
  abstract save(employees: Employee[], team: Employee[]): Promise<void>;
  abstract saveMe(me: Employee | undefined): Promise<void>;
  abstract load(): Promise<Staff>;
  abstract getTeam(): Promise<Employee[] | undefined>;
  /** Moves people into and out of the team: all of them, or nobody. */
  abstract changeTeam(change: { join?: Employee[]; leave?: Employee[] }): Promise<void>;
  abstract clear(): Promise<void>;
}
