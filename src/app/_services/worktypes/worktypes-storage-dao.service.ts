/*
 * Tells the shared key-value base under which key the work types are kept and which class their
 * records have.
 */
import { Injectable } from '@angular/core';
import { Worktype } from '../../_model/worktype';
import { KeyValueListDaoService } from '../data/key-value-dao.service';

@Injectable({ providedIn: 'root' })
export class WorktypesStorageDaoService extends KeyValueListDaoService<Worktype> {
  protected readonly key = 'worktypes';
  protected readonly recordClass = Worktype;
}
