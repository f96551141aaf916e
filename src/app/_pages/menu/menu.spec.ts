/*
 * Checks the helpers behind the menu pages as plain functions and objects, without Angular's test
 * bed. Covered are the split into rows, the choice of menu and title by tab name, the badge texts
 * and the reading of entries from an address. The cases stand in tables, and the badge service is
 * built by hand from two partial services.
 */
import { BehaviorSubject } from 'rxjs';
import { Branch } from '../../_model/branch';
import { ClientState } from '../../_model/client-state';
import type { MenuDefinition } from '../../_model/menu-definition';
import type { MenuBadge, MenuEntry } from '../../_model/menu-entry';
import type { Badges } from '../../_services/badges/badges.service';
import type { BranchesService } from '../../_services/branches/branches.service';
import type { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { chooseMenu } from './menu-choice';
import { menuItemsFrom } from './menu-items-from';
import { MenuBadgeService } from './types/generic/menu-badge.service';
import { rowsOfThree } from './types/homescreen/rows-of-three';

describe('The grid of a menu', () => {
  // In '12-34567' the separator closes a row of two, and the count to three starts anew after it:
  // '12 - 345 67'. Adjacent separators give a row each, and no entries give no rows.
  it.each([
    ['1234567', '123 456 7'],
    ['12-34567', '12 - 345 67'],
    ['-1--2', '- 1 - - 2'],
    ['', ''],
  ])('arranges "%s" as "%s"', (entries, rows) => {
    // A dash becomes a separator, any other character an entry with that character as its icon, so
    // that the arranged rows can be read back as text.
    const kindOf = (text: string): MenuEntry => ({
      kind: text === '-' ? 'separatoritem' : 'menuitem',
      icon: text,
    });
    const arranged = rowsOfThree([...entries].map(kindOf));
    expect(arranged.map((row) => row.map(({ icon }) => icon).join('')).join(' ')).toBe(rows);
  });
});

describe('The menu of a tab', () => {
  const menu = (label?: string, labelTranslate?: boolean) => ({
    type: 'list' as const,
    label,
    labelTranslate,
  });
  // The label 'Help' comes with labelTranslate false and is expected as it stands. The labels
  // 'ignored' lack that flag, and the key of the tab is expected in their place.
  const definition: MenuDefinition = {
    mainMenu: menu('ignored'),
    tourMenu: menu(),
    extraMenues: [menu('Help', false), menu('ignored')],
  };

  // The names count extra menus from one, the array from zero: extraMenu1 is element 0. A tab
  // without a menu still gets a title, and the tour menu without a label takes the name of the
  // tour, untranslated.
  it.each([
    ['mainMenu', definition.mainMenu, 'TABS.MAINMENU.TITLE', true],
    ['tourMenu', definition.tourMenu, 'T9', false],
    ['extraMenu1', definition.extraMenues?.[0], 'Help', false],
    ['extraMenu2', definition.extraMenues?.[1], 'TABS.EXTRAMENU2.TITLE', true],
    ['extraMenu3', undefined, 'TABS.EXTRAMENU3.TITLE', true],
    ['settingsMenu', undefined, 'TABS.SETTINGSMENU.TITLE', true],
  ])('%s has its own title', (name, expected, text, translate) => {
    expect(chooseMenu(definition, name, 'T9')).toEqual({ menu: expected, title: { text, translate } });
  });

  it('keeps what it shows at any other address', () => {
    // The page relies on this undefined: it is the sign to keep the previous choice.
    expect(chooseMenu(definition, 'note', undefined)).toBeUndefined();
  });
});

describe('The badge of a menu entry', () => {
  const job = { kezId: 5, objRef: 'kez/ServiceJob' };
  // The keys join form id, object type and job id with semicolons. The last part is empty where no
  // job counts, but its semicolon stays.
  const badges: Badges = {
    cachedRemoteActions: 3,
    multiinstanceamount: { '7;kez/ServiceJob;5': 2, '8;kez/ServiceJob;5': 1, '7;kez/Branch;': 4 },
    jobsectioninstanceamount: { '7;kez/ServiceJob;5': 0 },
  };
  // Flagged as manual and nothing more, so the two position badges judge it differently: one stays
  // empty, the other shows '!'.
  const manual = Branch.fromDto({ id: 1, label: 'A', location: { id: 1 }, geodataismanual: true });
  const service = new MenuBadgeService(
    { getServiceJobById: () => undefined } as Partial<ServicejobsService> as ServicejobsService,
    {
      branches$: new BehaviorSubject([manual]),
      // Without an id there is no branch, which is how an empty state comes to have no position at
      // all.
      getBranchById: (id) => (id ? manual : undefined),
    } as Partial<BranchesService> as BranchesService,
  );
  const counter = (value: string, formId: number, objRef = 'kez/ServiceJob'): MenuBadge => ({
    type: 'dynamic',
    value,
    params: { formId, objRef },
  });

  // An amount of 1 says nothing for several forms, while a count of 0 for a section is shown. In
  // the case of another type the state has job 5, but the key leaves it out for a branch:
  // '7;kez/Branch;' finds 4.
  it.each<[string, MenuBadge | undefined, object, string]>([
    ['none', undefined, {}, ''],
    ['a fixed text', { type: 'static', value: 'new' }, {}, 'new'],
    ['the waiting requests', { type: 'dynamic', value: 'cachedRemoteActions' }, {}, '3'],
    ['several forms', counter('multiinstanceamount', 7), { serviceJobId: job }, '2'],
    ['a single form', counter('multiinstanceamount', 8), { serviceJobId: job }, ''],
    ['forms of another type', counter('multiinstanceamount', 7, 'kez/Branch'), { serviceJobId: job }, '4'],
    ['no form for a section', counter('jobsectioninstanceamount', 7), { serviceJobId: job }, '0'],
    ['no position at all', { type: 'dynamic', value: 'geodatanotmanual' }, {}, '!!'],
    ['a corrected position', { type: 'dynamic', value: 'geodatanotmanual' }, { branchId: { kezId: 1 } }, ''],
    [
      'an imprecise one',
      { type: 'dynamic', value: 'geodatanotpreciseormanual' },
      { branchId: { kezId: 1 } },
      '!',
    ],
  ])('tells %s', (_, badge, state, text) => {
    expect(service.textOf(badge, badges, new ClientState(state))).toBe(text);
  });
});

// Missing, empty or broken text, JSON that is no array and an array without usable entries all
// have to end in an empty list instead of an exception.
it.each([undefined, '', '{', '7', '[1, null]'])('takes %j in the address for an empty menu', (text) => {
  expect(menuItemsFrom(text)).toEqual([]);
});
