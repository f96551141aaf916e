/*
 * Reads and writes the tag states as one list under the key `PERSISTED_TAG_STATES`.
 */
import { Injectable } from '@angular/core';
import type { TagState } from '../../_model/tag-state';
import { KeyValueDaoService } from '../data/key-value-dao.service';
import { plainRecordsFromServer } from '../data/record-class';
import { TagStatesService } from './tag-states.service';

@Injectable({ providedIn: 'root' })
export class TagStatesStorageDaoService extends KeyValueDaoService<TagState[]> {
  readonly empty: TagState[] = [];
  protected readonly key = TagStatesService.PERSISTED_TAG_STATES;

  fromServer(reply: unknown): TagState[] {
    // Server replies are stripped of what `leftOut` names for this key; `fromStored` converts
    // without such a list.
    return plainRecordsFromServer(reply, this.leftOut.of(this.key));
  }

  protected override fromStored(stored: unknown): TagState[] {
    return plainRecordsFromServer(stored);
  }
}
