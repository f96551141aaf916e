/*
 * Keeps the required user actions as one list under a fixed key. A server reply and a stored value
 * are both turned into plain records, but on separate paths.
 */
import { Injectable } from '@angular/core';
import type { RequiredUserAction } from '../../_model/required-user-action';
import { KeyValueDaoService } from '../data/key-value-dao.service';
import { plainRecordsFromServer } from '../data/record-class';

export const REQUIRED_USER_ACTIONS_KEY = 'requireduseractions';

@Injectable({ providedIn: 'root' })
export class RequiredUserActionsStorageDaoService extends KeyValueDaoService<readonly RequiredUserAction[]> {
  readonly empty: readonly RequiredUserAction[] = [];
  protected readonly key = REQUIRED_USER_ACTIONS_KEY;

  /**
   * Hands over what leftOut gives for this key as well, which the reading of stored values does
   * without.
   */
  fromServer(reply: unknown): readonly RequiredUserAction[] {
    return plainRecordsFromServer(reply, this.leftOut.of(this.key));
  }

  protected override fromStored(stored: unknown): readonly RequiredUserAction[] {
    return plainRecordsFromServer(stored);
  }
}
