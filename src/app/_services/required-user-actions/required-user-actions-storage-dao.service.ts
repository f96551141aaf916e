import { Injectable } from '@angular/core';
import type { RequiredUserAction } from '../../_model/required-user-action';
import { isArray, isDict } from '../../_util/functions/values';
import { KeyValueDaoService } from '../data/key-value-dao.service';

export const REQUIRED_USER_ACTIONS_KEY = 'requireduseractions';

@Injectable({ providedIn: 'root' })
export class RequiredUserActionsStorageDaoService extends KeyValueDaoService<readonly RequiredUserAction[]> {
  readonly empty: readonly RequiredUserAction[] = [];
  protected readonly key = REQUIRED_USER_ACTIONS_KEY;

  fromServer(reply: unknown): readonly RequiredUserAction[] {
    if (!isArray(reply) || !reply.every(isDict))
      throw new Error('The back end did not answer with a list of records');
    return reply;
  }
}
