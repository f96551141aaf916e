/*
 * Holds a form of two levels: a group for each job, and in it a list named cargoitems with the
 * rows of that job. The overrides fit the cargo balance of the base class to this nesting when
 * rows are first built, restored and submitted.
 */
import type { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import {
  ControlGroup,
  ControlList,
  groupsIn,
} from '../../../../_services/form-engine/controls/control-group';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { jobGroup, jobOf, submittedJobGroup } from '../../../../_services/form-engine/job-group';
import { storedRows } from '../../../../_services/form-engine/stored-rows';
import { FORMPI_JOBGROUPCARGOITEMS } from '../../../../_services/post-processors/post-processor';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { dictsIn } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { CargoBalanceFormField } from '../cargo/cargo-balance-form-field';

/** The jobs of a stop, each with a row for every load carrier. */
export class JobGroupCargoItemsFormField extends CargoBalanceFormField {
  readonly showSjobGroupHeader = this.element.flag('showSjobGroupHeader');

  constructor(
    element: XmlElement,
    context: FieldContext,
    clientState: ClientStateService,
    cargoItems: CargoItemsService,
    private readonly servicejobs: ServicejobsService,
  ) {
    // The base constructor runs before servicejobs and showSjobGroupHeader are set, so nothing
    // that reads them may be called from there.
    super(
      element,
      context,
      {
        flag: FORMPI_JOBGROUPCARGOITEMS,
        returnColumns: ['amtreturn'],
        returned: 'amtreturn',
        counted: 'amtreturnchecked',
      },
      clientState,
      cargoItems,
    );
  }

  /**
   * Flattens the nesting in the order of the jobs: two jobs with 2 and 3 cargo rows give 5 rows.
   */
  override get cargoRows(): readonly ControlGroup[] {
    return this.rows.flatMap((job) => this.rowsOf(job));
  }

  rowsOf(job: ControlGroup): readonly ControlGroup[] {
    return groupsIn(job, 'cargoitems');
  }

  protected override restore(stored: readonly Values[], isLeft: boolean): void {
    // cargoitems is split off first, so the patch gets only the job's own details; the nested rows
    // go through restoreRows with the same isLeft.
    for (const [job, { cargoitems, ...details }] of storedRows(this.rows, stored, jobOf)) {
      job.patch(details);
      this.restoreRows(this.rowsOf(job), dictsIn(cargoitems), isLeft);
    }
  }

  /**
   * The base method is handed on as a callback for a single row; the arrow function is needed to
   * reach super from there.
   */
  protected override submittedRow(job: Values): ControlGroup {
    return submittedJobGroup('cargoitems', job, (row) => super.submittedRow(row));
  }

  protected override firstRows(): ControlGroup[] {
    // The service is asked only if the context gives no due jobs at all. An empty list of due jobs
    // is kept, since ?? passes over just null and undefined.
    const jobs = this.context.stopJobs?.due ?? this.servicejobs.getServiceJobsForTourStopId(this.tourStopId);
    return jobs.map((job) => {
      const items = this.cargoItems.getAllCargoItemsForServiceJob(job.id);
      const rows = items.map((item) => this.generateCargoItemGroup(item));
      return jobGroup(job, ['cargoitems', new ControlList(rows)]);
    });
  }
}
