/*
 * Checks which tabs `tabsOf` makes of a menu definition, and in what order. A row of the table
 * holds the definition, whether a tour is on, and the tabs expected from left to right, each
 * written as route and label with a colon between.
 */
import type { Menu, MenuDefinition } from '../../_model/menu-definition';
import { tabsOf } from './tabs';

const named = (label: string): Menu => ({ type: 'list', icon: 'home', label });
const page: Menu = {
  type: 'singlepage',
  items: [{ kind: 'menuitem', icon: 'time', action: { type: 'navigation', target: 'day-protocol' } }],
};
/**
 * Four extra menus, of which B is hidden and D lies beyond the limit of three. A and C remain, and
 * C keeps the route `extraMenu3`.
 */
const FULL: MenuDefinition = {
  mainMenu: named('Main'),
  tourMenu: named('Tour'),
  stopMenu: named('Stops'),
  settingsMenu: named('Ignored'),
  extraMenues: [named('A'), { ...named('B'), visibility: { rule: 'never' } }, named('C'), named('D')],
};

it.each<[string, MenuDefinition, boolean, string]>([
  [
    'a day without tour',
    FULL,
    false,
    'mainMenu:Main extraMenu1:A extraMenu3:C settingsMenu:TABS.SETTINGSMENU.NAME',
  ],
  [
    'a tour',
    FULL,
    true,
    'tourMenu:Tour stopMenu:Stops extraMenu1:A extraMenu3:C settingsMenu:TABS.SETTINGSMENU.NAME',
  ],
  [
    'a tour without stop menu',
    { tourMenu: {} },
    true,
    'tourMenu:TABS.TOURMENU.NAME settingsMenu:TABS.SETTINGSMENU.NAME',
  ],
  ['missing menus', {}, false, 'settingsMenu:TABS.SETTINGSMENU.NAME'],
  [
    'a menu of one page',
    { mainMenu: page },
    false,
    'day-protocol:TABS.MAINMENU.NAME settingsMenu:TABS.SETTINGSMENU.NAME',
  ],
  [
    'a menu of one page without entries',
    { mainMenu: { type: 'singlepage', items: [], label: '' } },
    false,
    'mainMenu: settingsMenu:TABS.SETTINGSMENU.NAME',
  ],
])('shows the tabs of %s', (_, definition, isInTour, expected) => {
  // A menu with a rule counts as hidden here; the rule itself is not evaluated.
  const tabs = tabsOf(definition, isInTour, ({ visibility }) => !visibility);
  expect(tabs.map(({ route, label }) => `${route}:${label}`).join(' ')).toBe(expected);
});

// The menu has no icon of its own, so 'time' can only come from its first item.
it('takes the icon of a single page from its entry', () => {
  expect(tabsOf({ mainMenu: page }, false, () => true)[0]?.icon).toBe('time');
});
