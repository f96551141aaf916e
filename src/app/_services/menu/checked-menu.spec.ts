/*
 * Checks that `checkedMenu` drops broken parts of a menu and keeps the sound ones around them. The
 * table covers single entries; the last test covers whole menus and what is reported about them.
 */
import { checkedMenu } from './checked-menu';

describe('the check of the menus', () => {
  // Passes every check, so it must still be there when its neighbour is left out.
  const sound = { kind: 'menuitem', label: { text: 'OK' }, icon: 'home', visibility: { state: [10] } };

  it.each<[string, unknown, unknown]>([
    ['a list that is none', null, []],
    ['an entry that is none', [null, sound], [sound]],
    ['a state that is no list', [{ ...sound, visibility: { state: 10 } }, sound], [sound]],
    ['an icon that is no name', [{ ...sound, icon: 5 }, sound], [sound]],
    ['a label that is no record', [{ ...sound, label: 'OK' }, sound], [sound]],
    ['a broken entry below another', [{ submenu: [{ icon: {} }, sound] }], [{ submenu: [sound] }]],
    [
      'parameters that are no list',
      [{ label: { text: 'A', params: 'B' } }],
      [{ label: { text: 'A', params: [] } }],
    ],
    ['nothing of members that it does not know', [{ ...sound, more: null }], [{ ...sound, more: null }]],
  ])('leaves out %s', (_, items, expected) => {
    expect(checkedMenu({ mainMenu: { items } }, () => undefined)).toEqual({ mainMenu: { items: expected } });
  });

  it('keeps what is sound around a broken part, and tells of that', () => {
    // Null counts as absent, so this colour does not make the toolbar broken.
    const bar = { start: { content: '#curDate' }, color: null };
    const broken: string[] = [];
    const menu = checkedMenu(
      {
        mainMenu: { icon: 7, label: null, toolbars: [{ start: 'Today' }, bar] },
        tourMenu: 'none',
        settingsMenu: null,
        extraMenues: null,
      },
      (what) => broken.push(what),
    );
    // `toEqual` ignores undefined members, so the menus that were no records need no mention here.
    expect(menu).toEqual({
      mainMenu: { label: null, toolbars: [bar] },
      extraMenues: [],
    });
    // Whole menus that are no records, such as 'none', vanish without a report.
    expect(broken).toEqual(['the icon of a menu', 'a toolbar']);
  });
});
