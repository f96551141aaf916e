/*
 * Fixes which tables make up the main database and builds the one service that works on them. The
 * list holds classes, not instances; the factory at the end has Angular create an instance for
 * each and hands them over in the same order. `upgradeSchema` goes through such definitions
 * version by version, and within a version table by table, so the order here decides which
 * statements run first. The table definition for logging is not in the list and reaches the
 * service as an argument of its own.
 */
import { inject, NgModule, Type } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { SQLiteService } from '../../_platform/sqlite/sqlite.service';
import {
  BranchTypesDbTableDefinition,
  LocalBranchTypesDbTableDefinition,
} from '../branch-types/branch-types-db-table-definitions';
import {
  BranchDbTableDefinition,
  LocalBranchDbTableDefinition,
} from '../branches/branch-db-table-definitions';
import { BillOfQuantitiesDbTableDefinition } from '../bill-of-quantities-positions/bill-of-quantities-db-table-definition';
import { CargoItemTypeDbTableDefinition } from '../cargo-item-types/cargo-item-type-db-table-definition';
import {
  CargoItemDbTableDefinition,
  LocalCargoItemDbTableDefinition,
} from '../cargo-items/cargo-item-db-table-definitions';
import { CarDbTableDefinition } from '../cars/car-db-table-definition';
import { CredentialsDbTableDefinition } from '../credentials/credentials-db-table-definition';
import {
  DeficiencyTicketDbTableDefinition,
  LocalDeficiencyTicketDbTableDefinition,
} from '../deficiency-ticket/deficiency-ticket-db-table-definitions';
import {
  DynFormDataDbTableDefinition,
  DynFormDbTableDefinition,
} from '../dyn-forms/dyn-form-db-table-definitions';
import {
  EmployeeDbTableDefinition,
  TeamEmployeeDbTableDefinition,
} from '../employee/employee-db-table-definitions';
import {
  EquipmentDbTableDefinition,
  LocalEquipmentDbTableDefinition,
} from '../equipments/equipment-db-table-definitions';
import { ExtFileDbTableDefinition } from '../ext-files/ext-file-db-table-definition';
import { JobSectionDbTableDefinition } from '../job-section/job-section-db-table-definition';
import { LoggingDbTableDefinition } from '../logging/logging-db-table-definition';
import {
  MaterialDemandDbTableDefinition,
  MaterialDemandPositionDbTableDefinition,
  MaterialDeliveriesDbTableDefinition,
} from '../material-demand-infos/material-demand-db-table-definitions';
import { MaterialDbTableDefinition } from '../materials/material-db-table-definition';
import {
  OrderItemDbTableDefinition,
  LocalOrderItemDbTableDefinition,
} from '../order-items/order-item-db-table-definitions';
import { PeripheralDbTableDefinition } from '../peripherals/peripheral-db-table-definition';
import {
  LocalPinTypeDbTableDefinition,
  PinTypeDbTableDefinition,
} from '../pin-types/pin-type-db-table-definitions';
import { LocalPinDbTableDefinition, PinDbTableDefinition } from '../pins/pin-db-table-definitions';
import { ReasonDbTableDefinition } from '../reasons/reason-db-table-definition';
import { RemoteActionDbTableDefinition } from '../remote-action/remote-action-db-table-definition';
import { TransmittedRemoteActionDbTableDefinition } from '../remote-action/transmitted-remote-action-db-table-definition';
import {
  LocalServicejobDbTableDefinition,
  ServicejobDbTableDefinition,
} from '../servicejobs/servicejob-db-table-definitions';
import { TagTemplatesElementDbTableDefinition } from '../tag-templates-elements/tag-templates-element-db-table-definition';
import { TagTemplateDbTableDefinition } from '../tag-templates/tag-template-db-table-definition';
import { TourStopDbTableDefinition } from '../tour-stop/tour-stop-db-table-definition';
import { TourDbTableDefinition } from '../tour/tour-db-table-definition';
import { CommittedKeyValueDbTableDefinition } from './committed-key-value-db-table-definition';
import { DbPersistenceService } from './db-persistence.service';
import { DbTableDefinition } from './db-table-definition';

/**
 * The tables of the main database, in the order in which every upgrade goes through them. A new one joins those of its
 * subject; none is ever taken out.
 */
export const TABLE_DEFINITIONS: readonly Type<DbTableDefinition>[] = [
  BillOfQuantitiesDbTableDefinition,
  BranchTypesDbTableDefinition,
  LocalBranchTypesDbTableDefinition,
  BranchDbTableDefinition,
  LocalBranchDbTableDefinition,
  CargoItemDbTableDefinition,
  LocalCargoItemDbTableDefinition,
  CargoItemTypeDbTableDefinition,
  CarDbTableDefinition,
  DynFormDbTableDefinition,
  DynFormDataDbTableDefinition,
  EmployeeDbTableDefinition,
  TeamEmployeeDbTableDefinition,
  EquipmentDbTableDefinition,
  LocalEquipmentDbTableDefinition,
  ExtFileDbTableDefinition,
  JobSectionDbTableDefinition,
  MaterialDbTableDefinition,
  OrderItemDbTableDefinition,
  LocalOrderItemDbTableDefinition,
  PinTypeDbTableDefinition,
  LocalPinTypeDbTableDefinition,
  PinDbTableDefinition,
  LocalPinDbTableDefinition,
  ReasonDbTableDefinition,
  RemoteActionDbTableDefinition,
  TransmittedRemoteActionDbTableDefinition,
  CredentialsDbTableDefinition,
  ServicejobDbTableDefinition,
  LocalServicejobDbTableDefinition,
  TagTemplateDbTableDefinition,
  TagTemplatesElementDbTableDefinition,
  TourDbTableDefinition,
  TourStopDbTableDefinition,
  DeficiencyTicketDbTableDefinition,
  LocalDeficiencyTicketDbTableDefinition,
  PeripheralDbTableDefinition,
  MaterialDemandDbTableDefinition,
  MaterialDemandPositionDbTableDefinition,
  MaterialDeliveriesDbTableDefinition,
  CommittedKeyValueDbTableDefinition,
];

/**
 * `DbPersistenceService` is provided here by a factory, because its third argument is an array of
 * instances, which Angular cannot work out from a constructor's types. The factory runs when the
 * service is first asked for, and the injector then keeps that instance. The instance belongs to
 * the injector that this module is imported into: a lazily loaded module that imported it again
 * would get a second service with table definitions handed over anew, so one import at the root
 * keeps a single one.
 */
@NgModule({
  providers: [
    {
      provide: DbPersistenceService,
      // `inject` works only while Angular runs the factory, so the calls have to stay synchronous;
      // after an `await` or in a later callback they would throw. `map` calls its function at once
      // and keeps the order of the list. A class added to the list must itself be injectable,
      // otherwise creating the service fails, and with it whatever asked for it. The arguments are
      // matched by position with the constructor.
      useFactory: () =>
        new DbPersistenceService(
          inject(Platform),
          inject(SQLiteService),
          TABLE_DEFINITIONS.map((table) => inject(table)),
          inject(LoggingDbTableDefinition),
        ),
    },
  ],
})
export class PersistenceModule {}
