import type { Menu, MenuDefinition } from '../../_model/menu-definition';

export interface Tab {
  /** Below "/tabbar/". */
  route: string;
  icon?: string;
  label: string;
  translate: boolean;
}

const MAX_EXTRA_MENUS = 3;

/** The tabs from left to right. A menu that the server does not define has none. */
export function tabsOf(
  definition: MenuDefinition,
  isInTour: boolean,
  isVisible: (menu: Menu) => boolean,
): Tab[] {
  const { mainMenu, tourMenu, stopMenu, settingsMenu, extraMenues = [] } = definition;
  const ofTheDay = isInTour
    ? [tab(tourMenu, 'tourMenu', 'TOURMENU'), tab(stopMenu, 'stopMenu', 'STOPMENU')]
    : [tab(mainMenu, 'mainMenu', 'MAINMENU')];
  const extra = extraMenues
    .slice(0, MAX_EXTRA_MENUS)
    // The route counts the hidden menus, too.
    .map((menu, index) => isVisible(menu) && tab(menu, `extraMenu${index + 1}`, `EXTRAMENU${index + 1}`));
  // Always there, with the app's own entries and text.
  const settings = tab({ ...settingsMenu, label: undefined }, 'settingsMenu', 'SETTINGSMENU');
  return [...ofTheDay, ...extra, settings].filter((found) => !!found);
}

function tab(menu: Menu | undefined, name: string, textGroup: string): Tab | undefined {
  if (!menu) return undefined;
  // Such a menu has no page: its tab opens that of its only entry.
  const page = menu.type === 'singlepage' ? menu.items?.[0] : undefined;
  const text =
    menu.label === undefined
      ? { label: `TABS.${textGroup}.NAME`, translate: true }
      : { label: menu.label ?? '', translate: !!menu.label && !!menu.labelTranslate };
  return { route: page?.action?.target ?? name, icon: page ? page.icon : menu.icon, ...text };
}
