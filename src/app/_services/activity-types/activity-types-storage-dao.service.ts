/*
 * Stores the activity types as a list in the key-value store; the base class does the work and is
 * told the key and the record class here.
 */
import { Injectable } from '@angular/core';
import { ActivityType } from '../../_model/activity-type';
import { KeyValueListDaoService } from '../data/key-value-dao.service';

@Injectable({ providedIn: 'root' })
export class ActivityTypesStorageDaoService extends KeyValueListDaoService<ActivityType> {
  protected readonly key = 'activity-types';
  protected readonly recordClass = ActivityType;
}
