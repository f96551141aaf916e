import { BehaviorSubject } from 'rxjs';
import type { MenuDefinition } from '../../_model/menu-definition';
import type { MenuEntry } from '../../_model/menu-entry';

/** The menus that the server defines. */
export abstract class MenuService {
  /** Absent until a menu is loaded. */
  abstract readonly currentMenu$: BehaviorSubject<MenuDefinition | undefined>;
  /** The menu of a deficiency ticket that is picked from a plan. */
  abstract findDeficiencyObjectMenu(): MenuEntry | undefined;
}
