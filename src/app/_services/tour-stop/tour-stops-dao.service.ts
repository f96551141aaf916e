/*
 * The injectable type of the store that holds lists of tour stops.
 */
import type { TourStop } from '../../_model/tour-stop';
import { DataDaoService } from '../data/data-dao.service';

export abstract class TourStopsDaoService extends DataDaoService<TourStop[]> {}
