/*
 * Looks up glyphs in both icon sets and tells the sets apart by a mark in the picture. A library
 * that is absent or unknown falls back to the ionicons.
 */
import { findGlyph } from './icon-sets';

it.each([
  [undefined, 'chevron-forward', "class='ionicon'"],
  ['no such set', 'home-outline', "class='ionicon'"],
  ['fontawesome', 'file-pdf', "fill='currentColor'"],
  ['fontawesome', 'calendar-xmark', "fill='currentColor'"],
  ['fontawesome', 'arrow-down-1-9', "fill='currentColor'"],
])('finds the glyph of %s named %s', async (library, name, part) => {
  expect(await findGlyph(library, name)).toContain(part);
});

it('has nothing for an unknown name', async () => {
  expect(await findGlyph('ionicons', 'default')).toBeUndefined();
  expect(await findGlyph('fontawesome', 'no-such-icon')).toBeUndefined();
});
