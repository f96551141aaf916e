/*
 * The injectable type of the store that holds lists of tours.
 */
import type { Tour } from '../../_model/tour';
import { DataDaoService } from '../data/data-dao.service';

export abstract class TourDaoService extends DataDaoService<Tour[]> {}
