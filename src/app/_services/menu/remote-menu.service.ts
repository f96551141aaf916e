import { Injectable } from '@angular/core';
import type { Menu, MenuDefinition } from '../../_model/menu-definition';
import type { MenuEntry } from '../../_model/menu-entry';
import { DownloadService } from '../data/download.service';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { BUILT_IN_ENTRIES } from './built-in-entries';
import { checkedMenu } from './checked-menu';
import { MenuDaoService } from './menu-dao.service';
import { MenuService } from './menu.service';

@Injectable({ providedIn: 'root' })
export class RemoteMenuService extends SyncedDataService<MenuDefinition | undefined> implements MenuService {
  readonly serviceName = 'RemoteMenuService';
  readonly currentMenu$ = this.data$;
  protected readonly dataName = 'Menus';
  protected readonly endpoint = 'menudefinition';
  protected readonly whenSignedOut = 'fail';

  constructor(logger: LoggingService, dao: MenuDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  findDeficiencyObjectMenu(): MenuEntry | undefined {
    return this.currentMenu$.value?.mainMenu?.items?.find(
      ({ kind, objecttype }) => kind === 'objectmenu' && objecttype === 'kez/DeficiencyTicket',
    );
  }

  /** Only the published menu is checked and has the built-in entries; the stored one stays as the server sent it. */
  protected override publish(definition: MenuDefinition | undefined): void {
    const menu =
      definition &&
      checkedMenu(definition, (what, value) =>
        this.logger.warn(this.serviceName, `- left out ${what}, which is not as it should be:`, value),
      );
    super.publish(menu && { ...menu, settingsMenu: withBuiltInEntries(menu.settingsMenu) });
  }
}

/** Always in a form that shows them: they lead out of an app whose menu is broken. */
function withBuiltInEntries({ type, items = [], ...settings }: Menu = {}): Menu {
  return {
    ...settings,
    type: type === 'homescreen' ? type : 'list',
    items: [...items, ...BUILT_IN_ENTRIES].map(askBeforeLogExport),
  };
}

function askBeforeLogExport(entry: MenuEntry): MenuEntry {
  const { kind, action } = entry;
  if (kind !== 'menuitem' || action?.target !== 'send_log2') return entry;
  return { ...entry, action: { ...action, params: { silent: 'false', ...action.params } } };
}
