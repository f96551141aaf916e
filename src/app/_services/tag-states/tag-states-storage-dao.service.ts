import { Injectable } from '@angular/core';
import type { TagState } from '../../_model/tag-state';
import { isArray, isDict } from '../../_util/functions/values';
import { KeyValueDaoService } from '../data/key-value-dao.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { TagStatesService } from './tag-states.service';

@Injectable({ providedIn: 'root' })
export class TagStatesStorageDaoService extends KeyValueDaoService<TagState[]> {
  readonly empty: TagState[] = [];
  protected readonly key = TagStatesService.PERSISTED_TAG_STATES;

  constructor(keyValues: KeyValuePersistenceService) {
    super(keyValues);
  }

  fromServer(reply: unknown): TagState[] {
    if (!isArray(reply) || !reply.every(isDict))
      throw new Error('The back end did not answer with a list of records');
    return reply as unknown as TagState[];
  }
}
