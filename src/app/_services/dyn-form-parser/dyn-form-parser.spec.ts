/*
 * Checks the parser on small XML forms: which fields end up at the top, which are left out or
 * refused, and that defaults are resolved a single time. Most forms are opened through `TestForm`;
 * the last test calls the parser itself to parse one copy repeatedly.
 */
import { TestBed } from '@angular/core/testing';
import { TestForm } from '../../../testing/form-fields';
import { DynForm } from '../../_model/dyn-form';
import { KEZObject } from '../../_model/kez-object';
import { DynFormParserService } from './dyn-form-parser.service';

const names = async (xml: string) => (await TestForm.open(xml)).fields.map(({ name }) => name);

it('hangs fields on the group that stands before them', async () => {
  const form = await TestForm.open(`
    <field name="early" type="text" parentViewId="group"/>
    <field name="group" type="text"/>
    <field name="part" type="text" parentViewId="group"/>
    <field name="deep" type="text" parentViewId="part"/>`);
  const [group, ...others] = form.fields;
  // "early" comes before its group, and "deep" names a field that is itself a part, so both are
  // left out instead of moving to the top.
  expect(others).toEqual([]);
  expect(group?.childFormFields.map(({ name }) => name)).toEqual(['part']);
});

it('reads any number of fields, and refuses one without a name', async () => {
  expect(await names('<form/>')).toEqual([]);
  expect(await names('<field name="a" type="text"/>')).toEqual(['a']);
  // The first element has no name but is filtered out before that is checked. The second shows
  // that the flag ignores case.
  expect(
    await names('<field type="text" previewOnly="true"/><field name="a" type="text" previewOnly="TRUE"/>'),
  ).toEqual(['a']);
  await expect(names('<field type="text"/>')).rejects.toThrow(
    'cannot parse a field without an name attribute',
  );
});

it('resolves a default once, in the copy of the caller', async () => {
  // With these placeholders "##" gives "#", and "#" gives nothing, so resolving twice would lose
  // the default.
  await TestForm.open('', { placeholders: { '##': '#', '#': undefined } });
  const definition = DynForm.fromDto({
    id: 1,
    formdata: `<form stickyHeaderHeight="40">
      <field name="a" type="text" defValue="##"/><field name="b" type="text" defValue="#form.X.y"/>
      <field name="c" type="text" previewOnly="true"/></form>`,
  });
  const object = new KEZObject(1, undefined, '', 'kez/ServiceJob');
  const parser = TestBed.inject(DynFormParserService);
  const copy = definition.copy();
  const fields = await parser.parseFields(copy, object);
  expect(fields.map(({ defValue, isRef }) => [defValue, isRef])).toEqual([
    ['#', false],
    ['#form.X.y', true],
  ]);
  // The same copy again: its `isRef` marks keep "#" from being resolved once more.
  expect((await parser.parseFields(copy, object)).map(({ defValue }) => defValue)).toEqual([
    '#',
    '#form.X.y',
  ]);
  expect((await parser.parseFields(copy, object, true)).map(({ name }) => name)).toEqual(['c']);
  expect(definition.form.children('field')[0]?.value('defValue')).toBe('##');
});
