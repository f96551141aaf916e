import { Injectable } from '@angular/core';
import type { MenuDefinition } from '../../_model/menu-definition';
import { KeyValueDaoService } from '../data/key-value-dao.service';
import { definitionFromServer } from '../data/record-class';

@Injectable({ providedIn: 'root' })
export class MenuStorageDaoService extends KeyValueDaoService<MenuDefinition | undefined> {
  readonly empty = undefined;
  protected readonly key = 'menu';

  fromServer(reply: unknown): MenuDefinition | undefined {
    return definitionFromServer(reply);
  }
}
