import type { Menu, MenuDefinition } from '../../_model/menu-definition';
import { isArray, isDict, isString, isUndefinedOrNull } from '../../_util/functions/values';

/** What a member must be where it is there. Members that are not named may be anything. */
type Shape = 'text' | 'list' | { readonly [member: string]: Shape };

/** Is told what is left out of a menu. */
export type OnBroken = (what: string, value: unknown) => void;

const VISIBILITY: Shape = { state: 'list' };
const ENTRY: Shape = {
  icon: 'text',
  label: { text: 'text' },
  visibility: VISIBILITY,
  badge: {},
  action: {},
  longpressAction: {},
};
const SLOT: Shape = { label: { text: 'text' }, content: 'text' };
const TOOLBAR: Shape = { start: SLOT, center: SLOT, end: SLOT, color: {} };
const MENU: Readonly<Record<string, Shape>> = {
  icon: 'text',
  label: 'text',
  visibility: VISIBILITY,
  params: {},
};
const MENUS = ['mainMenu', 'settingsMenu', 'tourMenu', 'stopMenu'];

/**
 * The menus as every screen can draw them: one broken entry would keep all others from being shown, and with them the
 * way to a better menu.
 */
export function checkedMenu(definition: object, onBroken: OnBroken): MenuDefinition {
  const checked: Record<string, unknown> = { ...definition };
  for (const name of MENUS) {
    const menu = checked[name];
    checked[name] = isDict(menu) ? menuFrom(menu, onBroken) : undefined;
  }
  if ('extraMenues' in checked)
    checked['extraMenues'] = fitting(checked['extraMenues'], {}, 'a menu', onBroken).map((menu) =>
      menuFrom(menu, onBroken),
    );
  return checked;
}

function menuFrom(definition: Record<string, unknown>, onBroken: OnBroken): Menu {
  const menu = { ...definition };
  for (const [name, shape] of Object.entries(MENU))
    if (!fits(menu[name], shape)) {
      onBroken(`the ${name} of a menu`, menu[name]);
      delete menu[name];
    }
  if ('items' in menu) menu['items'] = entriesFrom(menu['items'], onBroken);
  if (menu['toolbars']) menu['toolbars'] = fitting(menu['toolbars'], TOOLBAR, 'a toolbar', onBroken);
  return menu;
}

function entriesFrom(list: unknown, onBroken: OnBroken): Record<string, unknown>[] {
  return fitting(list, ENTRY, 'an entry', onBroken).map((entry) => {
    const checked = { ...entry };
    const { label } = entry;
    if (isDict(label) && label['params'])
      checked['label'] = { ...label, params: fitting(label['params'], {}, 'a parameter', onBroken) };
    if ('submenu' in entry) checked['submenu'] = entriesFrom(entry['submenu'], onBroken);
    return checked;
  });
}

/** The elements of that shape. What is no list has none. */
function fitting(list: unknown, shape: Shape, what: string, onBroken: OnBroken): Record<string, unknown>[] {
  if (!isArray(list)) return [];
  return list.filter((element): element is Record<string, unknown> => {
    const isSound = isDict(element) && fits(element, shape);
    if (!isSound) onBroken(what, element);
    return isSound;
  });
}

function fits(value: unknown, shape: Shape): boolean {
  if (isUndefinedOrNull(value)) return true;
  if (shape === 'text') return isString(value);
  if (shape === 'list') return isArray(value);
  return isDict(value) && Object.entries(shape).every(([name, member]) => fits(value[name], member));
}
