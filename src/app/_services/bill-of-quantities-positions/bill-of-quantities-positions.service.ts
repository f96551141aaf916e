/*
 * Declares the abstract class through which positions are read, usable as an injection token: the
 * current list as a subject, and a lookup by the id of a bill, which may be undefined.
 */
import { BehaviorSubject } from 'rxjs';
import type { BillOfQuantitiesPosition } from '../../_model/bill-of-quantities-position';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The work that the bills of quantities list. */
export abstract class BillOfQuantitiesPositionsService {
  abstract readonly billOfQuantitiesPositions$: BehaviorSubject<BillOfQuantitiesPosition[]>;
  abstract getBillOfQuantitiesPositionsForBillOfQuantityId(
    billOfQuantityId: KEZObjectId | undefined,
  ): BillOfQuantitiesPosition[];
}
