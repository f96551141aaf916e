/*
 * Narrows the general data DAO to lists of pin types, as an abstract class that also serves as
 * injection token.
 */
import type { PinType } from '../../_model/pin-type';
import { DataDaoService } from '../data/data-dao.service';

export abstract class PinTypesDaoService extends DataDaoService<PinType[]> {}
