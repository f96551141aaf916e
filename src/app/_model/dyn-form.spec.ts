/*
 * Pins down how form definitions are parsed and how `DynForm.fromDto` treats translations, down to
 * input that cannot be read.
 */
import { XmlElement } from '../_util/functions/xml-element';
import { DynForm } from './dyn-form';

it('reads definitions as they are written', () => {
  const form = XmlElement.parse(`<?xml version="1.0" encoding="UTF-8"?>
    <!DOCTYPE form [<!ENTITY bomb "boom">]>
    <form a="&amp;lt; &#228;" n="007"><!-- note -->
      <row> x &lt; <![CDATA[&amp;]]></row><row constructor="1"/><template/>
    </form>`);
  // Entities are resolved once: `&amp;lt;` ends as `&lt;`, not as `<`. `toString`, which plain
  // objects inherit, must not pass for an attribute.
  expect([form.attribute('a'), form.attribute('n'), form.attribute('toString')]).toEqual([
    '&lt; ä',
    '007',
    undefined,
  ]);
  expect(form.children('row').map(({ text }) => text)).toEqual([' x < &amp;', '']);
  expect([form.text, form.child('template')?.text, form.child('none')]).toEqual(['', '', undefined]);
});

it.each(['', 'text', '<form>', '<form a="1" a="2"/>', '<form>&bomb;</form>'])('refuses "%s"', (xml) => {
  expect(() => XmlElement.parse(xml)).toThrow();
});

it.each([
  ['{"en":{"A":"B"}}', { en: { A: 'B' } }],
  ['{', undefined],
  ['', undefined],
  ['[]', undefined],
])('takes the translations %s', (formtranslations, expected) => {
  // `[]` is valid JSON but no dictionary, so it yields undefined just as the broken texts do.
  const form = DynForm.fromDto({ id: 1, formtranslations });
  expect([form.formTranslations, form.label]).toEqual([expected, '']);
});
