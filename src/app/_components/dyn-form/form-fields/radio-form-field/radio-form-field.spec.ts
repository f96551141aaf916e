/*
 * Checks how a radio field stores a choice with its text, when the choice may be cleared and how
 * the options appear. Each test opens a form with the same three options, and user input is
 * imitated by sending ionChange to the group.
 */
import { BehaviorSubject } from 'rxjs';
import { AppParameter } from '../../../../_model/app-parameter';
import { AppParameterService } from '../../../../_services/app-parameter/app-parameter.service';
import { TestForm } from '../../../../../testing/form-fields';
import { RadioFormField } from './radio-form-field';

/**
 * The second label is an icon name when horizontal; the third option has no label, so its value
 * serves as its text.
 */
const OPTIONS = '<option value="y" label="Yes"/><option value="n" label="#sad"/><option value="Maybe"/>';
const KEY = 'kezmc.dynform.formfields.radio.default-allow-empty-selection';

/**
 * Without parameters the subject holds undefined, as if none had been loaded.
 */
const open = (attributes = '', stored = {}, parameters?: object) =>
  TestForm.open(`<field type="radio" name="a" ${attributes}>${OPTIONS}</field>`, {
    stored,
    providers: [
      {
        provide: AppParameterService,
        useValue: { appParameters$: new BehaviorSubject(parameters && new AppParameter(parameters)) },
      },
    ],
  });

const radiosIn = (element: HTMLElement) => [...element.querySelectorAll('ion-radio')];
const choose = (element: HTMLElement, value: unknown) =>
  element
    .querySelector('ion-radio-group')
    ?.dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));

it('stores the text of the chosen option beside its value', async () => {
  const form = await open('defValue="y"');
  expect(form.values).toMatchObject({ a: 'y', a_label: 'Yes' });
  const { element } = await form.show('a');
  choose(element, 'Maybe');
  expect(form.values).toMatchObject({ a: 'Maybe', a_label: 'Maybe' });
  choose(element, undefined);
  expect(form.values).toMatchObject({ a: undefined, a_label: undefined });
});

// The stored value is not among the options, so its text could not be looked up again and must not
// be overwritten on opening.
it('keeps a stored text until the user chooses again', async () => {
  const form = await open('', { a: 'gone', a_label: 'Old text' });
  expect(form.values).toMatchObject({ a: 'gone', a_label: 'Old text' });
  choose((await form.show('a')).element, 'y');
  expect(form.values).toMatchObject({ a: 'y', a_label: 'Yes' });
});

// The attribute false wins over a parameter that allows clearing. Without the attribute the
// parameter decides, given here as text, and without both the choice cannot be cleared.
it.each([
  ['allowEmptySelection="false"', { [KEY]: 'true' }, false],
  ['', { [KEY]: 'true' }, true],
  ['allowEmptySelection="yes"', { [KEY]: true }, true],
  ['', undefined, false],
])('lets the user clear the choice for "%s" and %o: %s', async (attributes, parameters, expected) => {
  const form = await open(attributes, {}, parameters);
  expect(form.field('a', RadioFormField).allowEmptySelection).toBe(expected);
});

// In the horizontal case the option with the icon shows its value n as text. An unknown
// orientation shows no radios at all.
it.each([
  ['', 'Yes,#sad,Maybe', 0],
  ['orientation="horizontal"', 'Yes,n,Maybe', 1],
  ['orientation="diagonal"', '', 0],
])('shows for "%s" the texts "%s" and %i icons', async (attributes, texts, icons) => {
  const { element } = await (await open(attributes)).show('a');
  expect(radiosIn(element).map(({ textContent }) => textContent.trim())).toEqual(
    texts ? texts.split(',') : [],
  );
  expect(element.querySelectorAll('kez-icon')).toHaveLength(icons);
});

it.each([{ isPreview: true }, { isFormFinished: true }])('cannot be changed with %o', async (inputs) => {
  const { element } = await (await open()).show('a', inputs);
  expect(radiosIn(element).every((radio) => Reflect.get(radio, 'disabled') === true)).toBe(true);
});
