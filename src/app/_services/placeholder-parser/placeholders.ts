/*
 * Turns a one-word placeholder into its value by looking it up in a table of functions. `resolve`
 * runs the function at the moment of the call, so the result follows the clock, the current
 * objects and the loaded records. Small helpers serve groups of entries: one reads app parameters,
 * one lists the jobs at the current stop, one guards everything that needs a tour. Most texts come
 * out empty when their object is missing, whereas ids and parameters come out undefined.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { endOfISOWeek, format, startOfDay, startOfISOWeek, startOfMonth, subDays } from 'date-fns';
import type { KEZObject } from '../../_model/kez-object';
import { Place } from '../../_model/place';
import type { Servicejob } from '../../_model/servicejob';
import type { Tour } from '../../_model/tour';
import { TimeUtils } from '../../_util/functions/time-utils';
import { toText } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { BranchesService } from '../branches/branches.service';
import { CargoItemTypesService } from '../cargo-item-types/cargo-item-types.service';
import { CargoItemsService } from '../cargo-items/cargo-items.service';
import { LoggingService } from '../logging/logging.service';
import { OrderItemsService } from '../order-items/order-items.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { StockService } from '../stock/stock.service';
import { instantText } from '../texts/texts';
import { TourStopsService } from '../tour-stop/tour-stops.service';
import { CurrentObjects } from './current-objects';

/**
 * Log entries carry the name of the parser, not that of this class.
 */
const NAME = 'PlaceholderParserService';

/** The placeholders that consist of one word. A new one is a line in the table. */
@Injectable({ providedIn: 'root' })
export class Placeholders {
  /**
   * The entries are functions for two reasons: values must be fresh at each call, and the services
   * are only assigned by the constructor, so they may not be touched while this field is being
   * filled. Being a `Map`, the table does not answer to inherited names such as `constructor`.
   * Keys include the `#` and are matched exactly, case included.
   */
  private readonly values = new Map<string, () => unknown>([
    ['#curDate', () => format(Date.now(), 'dd.MM.yyyy')],
    ['#curDateTime', () => format(Date.now(), 'dd.MM.yyyy HH:mm')],
    ['#curTime', () => format(Date.now(), 'HH:mm')],
    // The year to which the week belongs.
    ['#curYear', () => format(Date.now(), 'RRRR')],
    ['#numberOfCurWeek', () => format(Date.now(), 'I')],
    ['#startOfWeek', () => startOfISOWeek(Date.now()).getTime()],
    ['#endOfWeek', () => endOfISOWeek(Date.now()).getTime()],
    ['#curMonth', () => startOfMonth(Date.now()).toISOString()],
    // No day of this week, but what the server's forms have come to rely on.
    ['#curWeek', () => startOfDay(subDays(startOfMonth(Date.now()), 1)).toISOString()],
    ['#curTstamp', () => new Date().toISOString()],
    ['#nextWorkDayDate', () => TimeUtils.getNextWorkDay(Date.now())],

    ['#appowneremp', () => this.parameter('empfullname')],
    ['#appownerempreverse', () => this.parameter('empfullnamereverse')],
    ['#appownerempmail', () => this.parameter('empmail')],
    ['#appownercompname', () => this.parameter('compname')],
    ['#appownercompcity', () => this.parameter('compcity')],
    ['#appownercompfullstreet', () => this.parameter('compfullstreet')],
    ['#appownercompwebsite', () => this.parameter('compwebsite')],
    ['#appownercompmail', () => this.parameter('compmail')],
    ['#appownercompphonenumber', () => this.parameter('compphonenumber')],
    ['#appownercompuidnumber', () => this.parameter('compuidnumber')],

    ['#appownerempid', () => this.current.employee?.getKezId()],
    ['#lastusedcarid', () => this.current.state?.lastUsedCarId?.kezId],
    ['#lastusedtrailerid', () => this.current.state?.lastUsedTrailerId?.kezId],
    ['#destinationname', () => this.destination()],

    ['#localaffectedjobaccnrlist', () => this.ofJobsAtStop((job) => job.accountingnumber)],
    ['#readablelocalaffectedjobaccnrlist', () => this.ofJobsAtStop((job) => job.accountingnumber, ', ')],
    [
      '#localaffectedjobsecondaryemaillist',
      () => this.ofJobsAtStop((job) => job.getValueFromDatabag('secondaryemail')),
    ],
    [
      '#localaffectedbranchcustomeridlist',
      () => this.ofJobsAtStop(({ branch }) => this.branches.getBranchById(branch?.id)?.customerid),
    ],

    ['#openstops', () => this.ofTour((tour) => tour.getOpenTourStopsCount(this.tourStops, this.servicejobs))],
    ['#currentweight', () => this.ofTour((tour) => this.freightWeight(tour))],
    ['#openjobsweight', () => this.ofTour((tour) => tour.getOpenJobsWeight(this.servicejobs).toFixed(2))],

    ['#dtassignee', () => this.assignee('kez/Employee')],
    ['#dtexternalassignee', () => this.assignee('kez/Branch')],
    ['#dtid', () => this.current.deficiencyTicket?.id.kezId],
    ['#dtlid', () => this.current.deficiencyTicket?.id.secondaryId],
    ['#dtdatabag', () => asJson(this.current.deficiencyTicket)],
  ]);

  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly current: CurrentObjects,
    private readonly appParameters: AppParameterService,
    private readonly branches: BranchesService,
    private readonly servicejobs: ServicejobsService,
    private readonly tourStops: TourStopsService,
    private readonly orderItems: OrderItemsService,
    private readonly cargoItems: CargoItemsService,
    private readonly cargoItemTypes: CargoItemTypesService,
    private readonly stock: StockService,
  ) {}

  /** Nothing for a placeholder that is not known. */
  resolve(placeholder: string): unknown {
    // A known placeholder may give undefined as well, so the result does not tell whether the key
    // exists.
    return this.values.get(placeholder)?.();
  }

  /**
   * Reads the parameters as they are at this moment, and gives undefined as long as none are
   * loaded.
   */
  private parameter(key: string): unknown {
    return this.appParameters.appParameters$.value?.[key];
  }

  /**
   * The first target that is set decides, in the order job, branch, place. If its record is not on
   * the device the name is empty; the next target is not tried.
   */
  private destination(): string {
    const { targetServiceJobId, targetBranchId, targetPlace } = this.current.state ?? {};
    if (targetServiceJobId) return this.servicejobs.getServiceJobById(targetServiceJobId)?.name ?? '';
    if (targetBranchId) return this.branches.getBranchById(targetBranchId)?.displayLabel ?? '';
    if (targetPlace) return instantText(this.translate, new Place(targetPlace).title);
    this.logger.log(NAME, '- the user does not travel');
    return '';
  }

  /** Something of each job at the current stop; one that lacks it leaves its place empty. */
  private ofJobsAtStop(read: (job: Servicejob) => unknown, separator = ','): string {
    // A missing stop is only logged. The lookup still runs, and joining no jobs gives an empty
    // text.
    const stop = this.current.state?.tourStopId;
    if (!stop) this.logger.log(NAME, '- there is no current tour stop');
    // Values become text before they are joined, so a gap keeps its position: "A1", nothing and
    // "A3" give "A1,,A3". Lists of different fields therefore stay aligned job by job.
    return this.servicejobs.getServiceJobsForTourStopId(stop).map(read).map(toText).join(separator);
  }

  /**
   * Turns the result into text, so a count of 1 is given as "1". Without a current tour `read` is
   * not called, and its functions may rely on having one.
   */
  private ofTour(read: (tour: Tour) => string | number): string {
    const { tour } = this.current;
    return tour ? String(read(tour)) : '';
  }

  private freightWeight(tour: Tour): string {
    const { orderItems, cargoItems, cargoItemTypes, stock } = this;
    return groupThousands(tour.getCurrentTourFreightWeight(orderItems, cargoItems, cargoItemTypes, stock));
  }

  /**
   * The ticket has one assignee, of either type. Only the placeholder that asks for that type gets
   * the id: for a ticket assigned to `kez/Branch`, `#dtassignee` is undefined and
   * `#dtexternalassignee` is the branch id.
   */
  private assignee(objRef: string): number | undefined {
    const ticket = this.current.deficiencyTicket;
    return ticket?.assigneeObjRef === objRef ? ticket.assignee?.getKezId() : undefined;
  }
}

/** "12.346" */
function groupThousands(value: number): string {
  // Puts a dot before each group of three digits counted from the end: 12345.5 is rounded to 12346
  // and becomes "12.346", 1234567 becomes "1.234.567". The `\B` keeps a dot from the front of
  // numbers such as 123456.
  return String(Math.round(value)).replace(/\B(?=(\d{3})+$)/g, '.');
}

function asJson(object: KEZObject | undefined): string | undefined {
  // Without a ticket or a databag the result is undefined and not the text of an empty object.
  return object?.databag && JSON.stringify(object.databag);
}
