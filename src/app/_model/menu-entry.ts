import type { KEZAction } from './kez-action';

export interface MenuVisibility {
  /** The working states in which the menu or entry is shown; absent: in all of them. */
  state?: number[];
  /** The name of a visibility rule. */
  rule?: string;
  ruleParams?: unknown;
}

export interface MenuLabelParameter {
  key: string;
  type: 'static' | 'dynamic';
  value?: string;
  objRef?: string;
}

export interface MenuEntryLabel {
  /** Stem of the translation keys "MENU." + text + ".TITLE", ".SUBTITLE" and ".TEXT". */
  text: string;
  /** `text` is shown as it stands. */
  plaintext?: boolean;
  params?: MenuLabelParameter[];
}

export interface MenuBadge {
  type: 'static' | 'dynamic';
  /** The text of a static badge, the name of the value that a dynamic one shows. */
  value?: string;
  color?: string;
  params?: { formId?: number | string; objRef?: string };
}

/** An entry of a menu. Which members it has depends on its kind; the server may send kinds of its own. */
export interface MenuEntry {
  kind: 'menuitem' | 'submenu' | 'objectmenu' | 'separatoritem' | (string & {});
  label?: MenuEntryLabel;
  icon?: string;
  iconLibrary?: string;
  badge?: MenuBadge;
  visibility?: MenuVisibility;
  /** Run by a tap on a "menuitem". */
  action?: KEZAction;
  /** Its `params` may hold the `color`, `icon` and `label` under which lists offer it. */
  longpressAction?: KEZAction;
  /** The entries of a "submenu" or "objectmenu". */
  submenu?: MenuEntry[];
  /** How the child menu is shown; empty means "homescreen". */
  type?: 'homescreen' | 'list' | '';
  /** The type of the object that an "objectmenu" asks for. Servers also write "kez/Servicejob". */
  objecttype?: string;
  /** 2 when an "objectmenu" stands inside another one. */
  level?: number;
  /** The colour of a "separatoritem". */
  color?: string;
  /** An entry of the tour's menu that the list of stops offers, too. */
  showinalternativemenu?: boolean;
}
