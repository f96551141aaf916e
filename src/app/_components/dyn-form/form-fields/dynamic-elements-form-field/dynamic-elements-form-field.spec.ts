/*
 * Checks the repeating group through a real form, from the XML definition and stored values to the
 * form's values and the drawn elements. The first block runs once for each of the two XML forms,
 * as they have to behave alike there. The tests after it cover folding, shared state and
 * conditions inside a repetition. Each test opens a form of its own, so no state passes between
 * them.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { FormFiles } from '../../../../_services/dyn-forms/form-files';
import { ImageService } from '../../../../_services/image/image.service';
import { DynFormStateKeys } from '../../../../_services/form-engine/dyn-form-state';
import { DynamicElementsFormField } from './dynamic-elements-form-field';

/**
 * `{1}` and `{2}` stand for the listed fields in their order, so a = 1 and b = 5 give 6.
 */
const SUM = 'formularEquation="{1}+{2}" formularEquationFields="a,b"';
/**
 * The attributes go on all four fields, so that one argument can tie them all to a group.
 */
const CHILDREN = (attributes = '') => `
  <field type="text" name="a" ${attributes}/><field type="text" name="b" defValue="2" ${attributes}/>
  <field type="text" name="sum" ${SUM} ${attributes}/>
  <field type="multiphoto" name="pics" ${attributes}/>`;

/** The same group in each of its two forms. */
const GROUPS: Readonly<Record<string, (attributes: string) => string>> = {
  // The children follow the group as siblings and find it by `parentViewId`.
  dynamicelements: (attributes) =>
    `<field type="dynamicelements" name="g" label="Visit {counter}" ${attributes}/>${CHILDREN('parentViewId="g"')}`,
  // The children are nested, so they need no reference to the group.
  dynamicelements2: (attributes) =>
    `<field type="dynamicelements2" name="g" label="Visit {counter}" ${attributes}>${CHILDREN()}</field>`,
};

/**
 * Without `stored` the form opens as a new one. Any other value, even one that is no list, is put
 * under the group's name.
 */
async function open(xml: string, stored?: unknown) {
  const form = await TestForm.open(xml, {
    stored: stored === undefined ? undefined : { g: stored },
    providers: [
      { provide: ImageService, useValue: {} },
      { provide: FormFiles, useValue: {} },
    ],
  });
  // The second form's model extends this class, so the same lookup serves both.
  return { form, group: form.field('g', DynamicElementsFormField) };
}

describe.each(Object.entries(GROUPS))('%s', (_type, xml) => {
  it('gives each repetition its own values, formulas and photos', async () => {
    const pics = ['#binaryFile:datafiles/dataFile_1700000000000_a.jpg'];
    // The first entry has a wrong sum and a name without a field; the second lacks everything but
    // `a`.
    const { form, group } = await open(xml('maxElements="9"'), [
      { a: '1', b: '5', sum: 0, pics, unknown: 1 },
      { a: '4' },
    ]);
    // Adding also sets the repetition up, which its formula needs to work like those of the
    // restored ones.
    group.addDynamicElementsGroup();
    const [, , third] = group.repetitions;
    third?.patch({ a: '7' });
    // The sums are counted anew: 1 + 5 = 6 in place of the stored 0, then 4 + 2 and 7 + 2 with the
    // default of `b`. The unknown name is gone.
    expect(form.values['g']).toEqual([
      { a: '1', b: '5', sum: 6, pics },
      { a: '4', b: '2', sum: 6, pics: [] },
      { a: '7', b: '2', sum: 9, pics: [] },
    ]);
    group.popFormGroup();
    expect(form.values['g']).toHaveLength(2);
  });

  // Only a stored list replaces the repetition that `autoExtend` begins with, so an empty list
  // leaves 0 while no list at all leaves 1. The last one is kept only if both attributes are set
  // and it stands alone; with two stored, one may go.
  it.each([
    ['autoExtend="true"', undefined, 1, true],
    ['autoExtend="true"', 'no list', 1, true],
    ['autoExtend="true"', [], 0, false],
    ['autoExtend="true" cannotDeleteFirstEntry="true"', undefined, 1, false],
    ['autoExtend="true" cannotDeleteFirstEntry="true"', [{}, {}], 2, true],
    ['cannotDeleteFirstEntry="true"', [{}], 1, true],
  ])('with %s and %j stored starts with %i and lets the last be removed: %s', async (...expected) => {
    const [attributes, stored, count, canRemove] = expected;
    const { group } = await open(xml(attributes), stored);
    expect([group.repetitions.length, group.canRemove]).toEqual([count, canRemove]);
  });

  it('compares the limit as a number, and keeps what is stored beyond it', async () => {
    // Nine against ten shows the difference: 9 < 10 holds for numbers, but as text "9" comes after
    // "10".
    const entries = Array.from({ length: 9 }, () => ({}));
    expect((await open(xml('maxElements="10"'), entries)).group.canAdd).toBe(true);
    // The limit of 3 only stops further additions; restoring does not cut the nine entries down.
    const { group } = await open(xml('maxElements="3"'), entries);
    expect([group.canAdd, group.repetitions.length]).toEqual([false, 9]);
  });

  it('numbers the repetitions, adds and removes them', async () => {
    const { form } = await open(xml('autoExtend="true"'));
    const { element, settled } = await form.show('g');
    const headings = () => [...element.querySelectorAll('.heading')].map((part) => part.textContent.trim());
    // If there is no such icon, nothing is tapped, and the check of the headings that follows
    // fails.
    const tap = async (icon: string) => {
      element
        .querySelector(`ion-icon[name="${icon}"]`)
        ?.closest('ion-button')
        ?.dispatchEvent(new Event('click'));
      await settled();
    };
    await tap('add');
    expect(headings()).toEqual(['Visit 1', 'Visit 2']);
    // The group below has such buttons, too.
    const names = [...element.querySelectorAll('ion-button')].map((button) => button.ariaLabel);
    // With two repetitions, removing concerns Visit 2, the last one, and adding would make Visit
    // 3.
    expect(names).toEqual([expect.stringContaining('Visit 2'), expect.stringContaining('Visit 3')]);
    await tap('remove');
    expect(headings()).toEqual(['Visit 1']);
    const finished = await form.show('g', { isFormFinished: true });
    expect(finished.element.querySelector('ion-button')).toBeNull();
  });
});

// `openCollapsed` wins over the stored `collapsed: false`, so both repetitions begin folded.
it('keeps an unfinished repetition from being submitted, folded or not', async () => {
  const { form, group } = await open(
    `<field type="dynamicelements2" name="g" collapsible="true" openCollapsed="true" label="Device">
       <field type="text" name="serial" required="true"/></field>`,
    [{ collapsed: false, serial: 'x' }, { serial: '' }],
  );
  expect(form.values['g']).toEqual([
    { collapsed: true, serial: 'x' },
    { collapsed: true, serial: '' },
  ]);
  // Validity comes from the controls, not from the views, so the empty serial counts although it
  // is not drawn.
  expect(form.group.valid()).toBe(false);
  const { element, settled } = await form.show('g', { showValidationErrors: true });
  // Only the second heading is marked, as the first repetition has its serial.
  expect([...element.querySelectorAll('.heading.app-error')]).toHaveLength(1);
  expect(element.querySelector('ion-textarea')).toBeNull();
  // The first button unfolds one repetition; the other stays folded, hence a single input.
  element.querySelector('button')?.click();
  await settled();
  expect(element.querySelectorAll('ion-textarea')).toHaveLength(1);
  // Patching the model is enough to make the form valid, with no view of this field needed.
  group.repetitions[1]?.patch({ serial: 'y' });
  expect(form.group.valid()).toBe(true);
});

it('tells the repetitions what the form knows, but not what the others do', async () => {
  const key = DynFormStateKeys.AFFECTED_EMP_IDS;
  const { form, group } = await open(GROUPS['dynamicelements2']?.('') ?? '', [{}, {}]);
  // Set before the view exists: it is the component's effect that hands the state on, so it
  // arrives once the form is shown.
  form.state.set(key, [1]);
  const { settled } = await form.show('g');
  const known = () => group.repetitions.map(({ state }) => state.get(key));
  expect(known()).toEqual([[1], [1]]);
  // A repetition's state is its own, so [2] reaches neither its neighbour nor the form.
  group.repetitions[0]?.state.set(key, [2]);
  group.addDynamicElementsGroup();
  await settled();
  // The added repetition knows nothing, since the effect runs on a change of the form's state and
  // not on an addition.
  expect([known(), form.state.get(key)]).toEqual([[[2], [1], undefined], [1]]);
});

it('shows the value of a condition in the same repetition', async () => {
  const { form } = await open(
    `<field type="dynamicelements" name="g"/><field type="text" name="a" parentViewId="g"/>
     <field type="text" name="b" hiddenIfNot="a" parentViewId="g"/>`,
    [{ a: 'x' }, { a: '' }],
  );
  // `b` looks at the `a` beside it: "x" shows both inputs in the first repetition, the empty text
  // only one in the second.
  const { element } = await form.show('g');
  const inputs = [...element.querySelectorAll('section')].map((part) =>
    part.querySelectorAll('ion-textarea'),
  );
  expect(inputs.map(({ length }) => length)).toEqual([2, 1]);
});
