/*
 * Injection token and contract for storing the list of material deliveries.
 */
import type { MaterialDelivery } from '../../_model/material-delivery';
import { DataDaoService } from '../data/data-dao.service';

export abstract class MaterialDeliveriesDaoService extends DataDaoService<MaterialDelivery[]> {}
