import { Injectable } from '@angular/core';
import type { MenuDefinition } from '../../_model/menu-definition';
import { isDict } from '../../_util/functions/values';
import { KeyValueDaoService } from '../data/key-value-dao.service';
import { MenuDaoService } from './menu-dao.service';

@Injectable({ providedIn: 'root' })
export class MenuStorageDaoService
  extends KeyValueDaoService<MenuDefinition | undefined>
  implements MenuDaoService
{
  readonly empty = undefined;
  protected readonly key = 'menu';

  /** No company has an app without a menu: such a reply would lock its users out. */
  fromServer(reply: unknown): MenuDefinition {
    if (!isDict(reply) || !Object.keys(reply).length)
      throw new Error('The back end did not answer with a menu');
    return reply;
  }

  /** The settings lead to the synchronisation, which brings a menu in place of one that cannot be read. */
  override async load(): Promise<MenuDefinition | undefined> {
    const menu = await super.load();
    return menu ?? (this.keyValues.unreadableKeys.has(this.key) ? {} : undefined);
  }
}
