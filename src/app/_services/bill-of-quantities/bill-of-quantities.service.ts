/*
 * Declares how bills are read: the current list as a subject, and lookups by bill or by service
 * job. Both accept and may return undefined, so their results can be chained without a check.
 */
import { BehaviorSubject } from 'rxjs';
import type { BillOfQuantity } from '../../_model/bill-of-quantity';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The bills of quantities of the last download of jobs. */
export abstract class BillOfQuantitiesService {
  abstract readonly billOfQuantities$: BehaviorSubject<BillOfQuantity[]>;
  abstract getBillOfQuantityById(id: KEZObjectId | undefined): BillOfQuantity | undefined;
  abstract getBillOfQuantityByServiceJobId(servicejobId: KEZObjectId | undefined): BillOfQuantity | undefined;
}
