import { createBranches, type Branch } from './branches.ts';
import { employees, type Employee } from './employees.ts';

export { LOGIN_NAME } from './employees.ts';

/** The made-up company, "Alpenhof Haustechnik" around Basel, as one running back end holds it. */
export interface Company {
  readonly employees: readonly Employee[];
  readonly branches: readonly Branch[];
}

export function createCompany(branchCount?: number): Company {
  return { employees, branches: createBranches(branchCount) };
}
