import type { MenuEntry, MenuVisibility } from './menu-entry';
import type { MenuToolbar } from './menu-toolbar';

/** The menus that the server defines for the app. */
export interface MenuDefinition {
  mainMenu?: Menu;
  settingsMenu?: Menu;
  tourMenu?: Menu;
  stopMenu?: Menu;
  /** Spelled so by the server. */
  extraMenues?: Menu[];
}

export interface Menu {
  type?: 'homescreen' | 'list' | 'singlepage';
  items?: MenuEntry[];
  icon?: string;
  label?: string;
  /** `label` is a translation key. */
  labelTranslate?: boolean;
  visibility?: MenuVisibility;
  toolbars?: MenuToolbar[];
  /** Settings of the page that shows the menu, such as "hideFinishTourInList". */
  params?: Record<string, unknown>;
}
