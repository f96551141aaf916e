/*
 * Gives the services whose lists arrive with the jobs a common shape and provides them as an
 * ordered array under the token JobDownloadMember. Each entry pairs a name in the reply with a
 * service and its update method, and the helper member wraps them in an adapter. Its replace first
 * clears and then stores, both through the same database target. Cargo items, order items and
 * branches clear nothing beforehand, which leaves the removal of old records to their update
 * methods; the forms lose only their definitions.
 */
import { NgModule, Provider, Type } from '@angular/core';
import { BillOfQuantitiesPositionsZivadOervice } from '../bill-of-quantities-positions/bill-of-quantities-positions-zivad-oervice';
import { BillOfQuantitiesZivadOervice } from '../bill-of-quantities/bill-of-quantities-zivad-oervice';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { CargoItemsZivadOervice } from '../cargo-items/cargo-items-zivad-oervice';
import { APILevel } from '../communication/api-level';
import { DynFormsZivadOervice } from '../dyn-forms/dyn-forms-zivad-oervice';
import { EmpJobMappingsZivadOervice } from '../emp-job-mapping/emp-job-mappings-zivad-oervice';
import { JobSectionsZivadOervice } from '../job-section/job-sections-zivad-oervice';
import { OrderItemsZivadOervice } from '../order-items/order-items-zivad-oervice';
import type { DbTarget } from '../persistence/db-target';
import { ReasonsZivadOervice } from '../reasons/reasons-zivad-oervice';
import { TagTemplatesElementsZivadOervice } from '../tag-templates-elements/tag-templates-elements-zivad-oervice';
import { TagTemplatesZivadOervice } from '../tag-templates/tag-templates-zivad-oervice';
import { TourStopsZivadOervice } from '../tour-stop/tour-stops-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { JobDownloadMember } from './job-download-member';

/**
 * The members of the reply besides the jobs, in the order in which they are taken over. A list that the reply does not
 * have ends empty.
 */
const MEMBERS: readonly Provider[] = [
  member(
    'cargoitems',
    CargoItemsZivadOervice,
    (service, records, within) => service.updateCargoItems(records, within),
    { clear: async () => undefined },
  ),
  member(
    'orderitems',
    OrderItemsZivadOervice,
    (service, records, within) => service.updateOrderItems(records, within),
    { clear: async () => undefined },
  ),
  member('reasons', ReasonsZivadOervice, (service, records, within) =>
    service.updateReasons(records, within),
  ),
  member(
    'dynforms',
    DynFormsZivadOervice,
    (service, records, within) => service.updateDynForms(records, within),
    { clear: (service, within) => service.clearOnlyDefinitions(within) },
  ),
  member(
    'branches',
    BranchesZivadOervice,
    (service, records, within) => service.updateBranches(records, within),
    { clear: async () => undefined },
  ),
  member('tours', TourZivadOervice, (service, records, within, state) =>
    service.updateTours(records, state?.tourId, within),
  ),
  member('tourStops', TourStopsZivadOervice, (service, records, within) =>
    service.updateTourStops(records, within),
  ),
  member('empjobmapping', EmpJobMappingsZivadOervice, (service, records, within) =>
    service.updateEmpJobMapping(records, within),
  ),
  member('billofquantities', BillOfQuantitiesZivadOervice, (service, records, within) =>
    service.updateBillOfQuantities(records, within),
  ),
  member('billofquantitiespositions', BillOfQuantitiesPositionsZivadOervice, (service, records, within) =>
    service.updateBillOfQuantitiesPositions(records, within),
  ),
  member(
    'jobsections',
    JobSectionsZivadOervice,
    (service, records, within) => service.updateJobSections(records, within),
    { endsAt: APILevel.DEDICATED_JOBSECTIONS },
  ),
  member('tagtemplates', TagTemplatesZivadOervice, (service, records, within) =>
    service.updateTagTemplates(records, within),
  ),
  member('tagtemplateselements', TagTemplatesElementsZivadOervice, (service, records, within) =>
    service.updateTagTemplatesElements(records, within),
  ),
];

/**
 * Copied because Angular expects a mutable array. Multi providers are injected in the order in
 * which they are registered, so the order of the list carries over to those who loop through the
 * members.
 */
@NgModule({ providers: [...MEMBERS] })
export class JobDownloadModule {}

/**
 * What the adapter calls on every service, apart from the update method. The services match it by
 * their structure and need not declare it. The target of clear is optional because the same method
 * also serves without one, as in a reset.
 */
interface Receiver {
  presync(): Promise<void>;
  clear(within?: DbTarget): Promise<void>;
  postsync(): Promise<void>;
}

/**
 * Generic in the service, so that a clear of one's own can call methods that only this service
 * has, such as clearOnlyDefinitions.
 */
interface MemberOptions<S> {
  /** Unlike the default, empties only a part of what the service holds, or nothing. */
  clear?: (service: S, within: DbTarget) => Promise<void>;
  /**
   * Left out, it is undefined and the list has no level at which it ends; only jobsections sets
   * it.
   */
  endsAt?: APILevel;
}

/**
 * S is inferred from the class, so each update callback sees the methods of its own service. The
 * callback gets the service and then the arguments of replace; it may leave out trailing ones, and
 * only tours uses the state. The default {} allows an entry without options, which then clears the
 * whole service.
 */
function member<S extends Receiver>(
  name: string,
  type: Type<S>,
  update: (service: S, ...values: Parameters<JobDownloadMember['replace']>) => Promise<void>,
  { clear = (service, within) => service.clear(within), endsAt }: MemberOptions<S> = {},
): Provider {
  return {
    provide: JobDownloadMember,
    multi: true,
    deps: [type],
    // The service comes from the injector through deps, so the list replaced here is the one its
    // other users read. The result is a plain object, so an instanceof check against
    // JobDownloadMember would not recognise it.
    useFactory: (service: S): JobDownloadMember => ({
      name,
      endsAt,
      // Called through an arrow function, because the bare method would lose its this.
      presync: () => service.presync(),
      replace: async (records, within, state) => {
        // Has to be finished before the update starts, or it could delete the new records. For
        // dynforms, clearOnlyDefinitions runs first and updateDynForms after it. If clearing
        // fails, the update is not tried and the error reaches the caller that owns the target.
        await clear(service, within);
        await update(service, records, within, state);
      },
      postsync: () => service.postsync(),
    }),
  };
}
