/*
 * Gives the equipment store an injection token of its own type.
 */
import type { Equipment } from '../../_model/equipment';
import { DataDaoService } from '../data/data-dao.service';

export abstract class EquipmentsDaoService extends DataDaoService<Equipment[]> {}
