/*
 * Gives injection a class to ask for, since a generic type does not exist at run time.
 */
import type { ActivityType } from '../../_model/activity-type';
import { DataDaoService } from '../data/data-dao.service';

export abstract class ActivityTypesDaoService extends DataDaoService<ActivityType[]> {}
