/*
 * Lets callers read the activity types as a stream with a current value, or one by id, without
 * knowing where they come from.
 */
import { BehaviorSubject } from 'rxjs';
import type { ActivityType } from '../../_model/activity-type';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** What can be done on a job. */
export abstract class ActivityTypesService {
  abstract readonly activityTypes$: BehaviorSubject<ActivityType[]>;
  abstract getActivityTypeById(id: KEZObjectId | undefined): ActivityType | undefined;
}
