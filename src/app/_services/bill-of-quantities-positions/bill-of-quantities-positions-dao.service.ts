/*
 * Serves as the injection token for access to the stored positions.
 */
import type { BillOfQuantitiesPosition } from '../../_model/bill-of-quantities-position';
import { DataDaoService } from '../data/data-dao.service';

export abstract class BillOfQuantitiesPositionsDaoService extends DataDaoService<
  BillOfQuantitiesPosition[]
> {}
