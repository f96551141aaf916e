/*
 * Turns the upcoming work mappings of a job into dated blocks of labelled text, ready for display.
 * The mappings are sorted first; then each becomes one plan, whose lines take their texts from the
 * mapping and from the services for work types, employees and order items. Labels remain
 * translation keys, while the values are finished text in the language of the moment.
 */
import { DatePipe } from '@angular/common';
import { inject, Injectable, LOCALE_ID } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { EmpJobMapping } from '../../_model/emp-job-mapping';
import type { Servicejob } from '../../_model/servicejob';
import { EmpJobMappingsService } from '../../_services/emp-job-mapping/emp-job-mappings.service';
import { EmployeeService } from '../../_services/employee/employee.service';
import { OrderItemsService } from '../../_services/order-items/order-items.service';
import { WorktypesService } from '../../_services/worktypes/worktypes.service';
import { TimeUtils } from '../../_util/functions/time-utils';
import { toText } from '../../_util/functions/values';

const TEXTS = 'PAGE.SERVICEJOB-DETAIL';

/** A value that the server's mask may hide under its identifier. */
export interface MaskedLine {
  identifier: string;
  /** A translation key. */
  label?: string;
  value: string;
}

/** What is planned to be done for a job on a day. */
export interface JobPlan {
  date: string;
  lines: MaskedLine[];
}

@Injectable({ providedIn: 'root' })
export class JobPlansService {
  private readonly mappings = inject(EmpJobMappingsService);
  private readonly employees = inject(EmployeeService);
  private readonly orderItems = inject(OrderItemsService);
  private readonly worktypes = inject(WorktypesService);
  private readonly translate = inject(TranslateService);
  private readonly datePipe = new DatePipe(inject(LOCALE_ID));

  /** From today on. */
  plansOf(job: Servicejob): JobPlan[] {
    // Sorting works in place, so a copy is sorted and the array from the mappings service keeps
    // its order.
    const mappings = [...this.mappings.getUpcomingEmpJobMappingForSjobId(job.id)];
    // Equal start times give 0, which is falsy, so the sort value decides between them. A mapping
    // without a start counts as 0 and comes first.
    mappings.sort(
      (a, b) =>
        (a.plannedfromts ?? 0) - (b.plannedfromts ?? 0) ||
        toText(a.sortvalue).localeCompare(toText(b.sortvalue)),
    );
    return mappings.map((mapping) => ({
      date: TimeUtils.getDateStringOfTs(mapping.plannedfromts ?? 0, this.datePipe, this.translate),
      lines: this.linesOf(mapping, job),
    }));
  }

  private linesOf(mapping: EmpJobMapping, job: Servicejob): MaskedLine[] {
    const { startatflag, comment, worktypeid, orderitemid } = mapping;
    // Any flag other than 'J', a missing one included, gets the 'W' text.
    const start = `${TEXTS}.WORKTODO-CONTENT.${startatflag === 'J' ? 'J' : 'W'}`;
    const worktype = this.worktypes.getWorktypeById({ kezId: worktypeid, objRef: 'kez/WorkType' });
    const line = (identifier: string, label: string, value: unknown) => ({
      identifier,
      label: `${TEXTS}.${label}`,
      value: toText(value),
    });
    // An empty crew text falls back to the job's own employee, as when the mapping names nobody.
    return [
      line('startofwork', 'STARTOFWORK', this.translate.instant(start)),
      line('worktodo', 'WORKTODO', comment),
      line('worktype', 'JOB-PROCESS-STEP', worktype),
      line('employee', 'EMPLOYEE', this.crewOf(mapping) || job.employee?.label),
      line('orderitem', 'ORDERITEM', this.orderItems.getOrderItemById(orderitemid)?.material?.label),
    ];
  }

  /** Somebody whom the device does not know keeps an empty place. */
  private crewOf({ empids }: EmpJobMapping): string {
    // Ids 5 and 7, of which the device knows just 7 with the label 'B', give ', B'.
    return empids
      .map((kezId) => this.employees.getEmployeeById({ kezId, objRef: 'kez/Employee' })?.label ?? '')
      .join(', ');
  }
}
