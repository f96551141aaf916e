import type { Menu, MenuDefinition } from '../../_model/menu-definition';

export interface MenuTitle {
  text: string;
  translate: boolean;
}

export interface MenuChoice {
  menu: Menu | undefined;
  title: MenuTitle;
}

const keyOf = (name: string): MenuTitle => ({ text: `TABS.${name.toUpperCase()}.TITLE`, translate: true });

/** The menu that a tab shows, by the last part of the tab's address. */
export function chooseMenu(
  definition: MenuDefinition,
  name: string,
  tourName: string | undefined,
): MenuChoice | undefined {
  const { mainMenu, settingsMenu, tourMenu, extraMenues = [] } = definition;
  const [first] = extraMenues;
  const choices: Record<string, MenuChoice | undefined> = {
    mainMenu: { menu: mainMenu, title: keyOf(name) },
    settingsMenu: { menu: settingsMenu, title: keyOf(name) },
    tourMenu: { menu: tourMenu, title: { text: tourName ?? '', translate: false } },
    // Only the first one is titled as the server labels it.
    extraMenu1: {
      menu: first,
      title: first?.label ? { text: first.label, translate: first.labelTranslate ?? false } : keyOf(name),
    },
    extraMenu2: { menu: extraMenues[1], title: keyOf(name) },
    extraMenu3: { menu: extraMenues[2], title: keyOf(name) },
  };
  return choices[name];
}
