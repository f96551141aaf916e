/*
 * Maps tours to columns of their table and back, and connects them with the local status of the
 * device. The constructor opens overlays for the attributes in `TOUR_LOCALSTATUS_ATTRIBUTES`; the
 * base class gets them, and the record class is built around `Tour` with them.
 */
import { Injectable } from '@angular/core';
import { Tour, TOUR_LOCALSTATUS_ATTRIBUTES } from '../../_model/tour';
import { DbDaoService } from '../data/db-dao.service';
import type { RecordClass } from '../data/record-class';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { LOCALSTATUS_TOUR, LocalStatusService } from '../local-status/local-status.service';
import { TourDbTableDefinition } from './tour-db-table-definition';

@Injectable({ providedIn: 'root' })
export class TourDbDaoService extends DbDaoService<Tour> {
  /**
   * Has no initial value here, unlike in the store for tour stops, because it depends on the
   * overlays that the constructor opens.
   */
  readonly recordClass: RecordClass<Tour>;

  constructor(tables: RecordTables, table: TourDbTableDefinition, localStatus: LocalStatusService) {
    // Kept in a local constant, since `this` cannot be used before `super` and the same overlays
    // are needed once more after it.
    const overlays = localStatus.open<Tour>(LOCALSTATUS_TOUR, TOUR_LOCALSTATUS_ATTRIBUTES);
    super(tables, { table, labelsOf: 'kez/Tour', overlays });
    this.recordClass = overlays.around(Tour);
  }

  /**
   * The keys are column names and may differ from the attribute: `extId` goes to `extid`. A new
   * key needs a column in `TourDbTableDefinition`.
   */
  override toColumns(tour: Tour) {
    return {
      label: tour.label,
      description: tour.description,
      status: tour.status,
      extid: tour.extId,
      tournumber: tour.tournumber,
      templatetournumber: tour.templatetournumber,
      shortname: tour.shortname,
      type: tour.type,
      startTstamp: tour.startTstamp,
      endTstamp: tour.endTstamp,
      plannedstarttstamp: tour.plannedstarttstamp,
      plannedendtstamp: tour.plannedendtstamp,
      tourdate: tour.tourdate,
      stops: tour.stops,
      ...referenceColumns('employee', tour.employee),
      ...referenceColumns('car', tour.car),
    };
  }

  override fromColumns(columns: Columns) {
    return {
      employee: referenceFrom(columns, 'employee'),
      car: referenceFrom(columns, 'car'),
    };
  }
}
