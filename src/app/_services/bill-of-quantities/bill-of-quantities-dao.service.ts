/*
 * Gives the storage of the bills an abstract class that can serve as injection token.
 */
import type { BillOfQuantity } from '../../_model/bill-of-quantity';
import { DataDaoService } from '../data/data-dao.service';

export abstract class BillOfQuantitiesDaoService extends DataDaoService<BillOfQuantity[]> {}
