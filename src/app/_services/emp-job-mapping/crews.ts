/*
 * Turns the rows of the planning, each about one employee, into one mapping for each crew. What
 * does not differ by employee is taken from the crew's first row.
 */
import { isTrue } from '../../_model/databag-properties';
import type { EmpJobMapping, EmpJobMappingDto } from '../../_model/emp-job-mapping';
import { groupBy } from '../../_util/functions/group-by';

/** Joins the employees who are planned together: for the same job at the same time and place in the order. */
export function crewsFrom(rows: readonly EmpJobMappingDto[]): EmpJobMapping[] {
  // As JSON the parts stay apart: simply joined, job 1 at 12 and job 11 at 2 would both be "112".
  const crews = groupBy(rows, ({ jobid, plannedfromts, sortvalue }) =>
    JSON.stringify([jobid, plannedfromts, sortvalue]),
  );
  return [...crews.values()].flatMap((crew) => {
    const [first] = crew;
    if (!first) return [];
    const { jobid, orderitemid, startatflag, sortvalue, comment, plannedfromts, worktypeid, carid, leader } =
      first;
    const idsOf = (members: EmpJobMappingDto[]) => members.map(({ empid }) => empid);
    // Borrowed and lent employees are listed in `empids` as well.
    return {
      jobid: { kezId: jobid, objRef: 'kez/ServiceJob' },
      empids: idsOf(crew),
      startatflag,
      sortvalue,
      comment,
      plannedfromts,
      worktypeid,
      carid,
      orderitemid: { kezId: orderitemid, objRef: 'kez/OrderItem' },
      borrowedEmps: idsOf(crew.filter(({ isborrowed }) => isTrue(isborrowed))),
      lentEmps: idsOf(crew.filter(({ islent }) => isTrue(islent))),
      leader,
    };
  });
}
