/*
 * Checks what approve fields store, which deliveries they ask for and when they are valid. Most
 * tests call the model and read the values of the form; the last one renders the view and chooses
 * through its radio group. `open` names the fields `f0`, `f1` and so on, in the order given.
 */
import { generateFormGroup, restoreFormData } from '../../../../_services/form-engine/form-group';
import { TestForm } from '../../../../../testing/form-fields';
import { ApproveFormField } from './approve-form-field';

/**
 * One of the two receivers is a placeholder, so the joined address in `MAIL` also proves that it
 * was resolved.
 */
const REJECTABLE = 'notokmailtext="Rejected" notokmail="office@example.org;#mail" notokshowcomment="true"';
const MAIL = { type: 'mail', address: 'office@example.org;me@example.org' };

/**
 * `#nobody` has no value, which gives a field whose list of receivers ends up empty.
 */
const open = (...fields: string[]) =>
  TestForm.open(
    fields.map((attributes, index) => `<field type="approve" name="f${index}" ${attributes}/>`).join(''),
    { placeholders: { '#mail': 'me@example.org', '#nobody': undefined } },
  );

it('stores the choice and sends a rejection by mail', async () => {
  const form = await open(`${REJECTABLE} label="Accepted" required="true"`);
  const field = form.field('f0', ApproveFormField);
  expect(form.group.valid()).toBe(false);
  // Rejecting twice with a change of mind between must leave one delivery, not two.
  field.valueSelected(false);
  field.valueSelected(true);
  field.valueSelected(false);
  expect(form.values).toMatchObject({
    sysarf0: [
      { approveState: false },
      { value: true, name: 'okcbx', label: 'Accepted *' },
      { value: false, name: 'notokmail', label: 'Rejected', comment: '' },
    ],
    deliveryOptions: [MAIL],
  });
  // The definition does not mention `notokcommentrequired`, which then counts as true, so the
  // empty comment keeps the form invalid.
  expect(form.group.valid()).toBe(false);
  field.commentControl.set('Scratched');
  expect(form.group.valid()).toBe(true);
  field.valueSelected(true);
  expect(form.values['deliveryOptions']).toEqual([]);
});

it('shares the deliveries with the other fields of the form', async () => {
  const form = await open(REJECTABLE, REJECTABLE, 'notokmailtext="No" notokmail="#nobody;#nobody"');
  const [first, second, third] = ['f0', 'f1', 'f2'].map((name) => form.field(name, ApproveFormField));
  for (const field of [first, second, third]) field?.valueSelected(false);
  // The entries are equal but belong to `f0` and `f1`; the third field has no receiver and adds
  // none. Accepting `f0` must take away one and leave the other.
  expect(form.values['deliveryOptions']).toEqual([MAIL, MAIL]);
  first?.valueSelected(true);
  expect(form.values['deliveryOptions']).toEqual([MAIL]);
  // Without a receiver the list holds just the state and the entry for accepting.
  expect(form.values['sysarf2']).toHaveLength(2);
});

it('keeps a stored choice for whoever sends or sums up the form, and asks again for one that is edited', async () => {
  const form = await open(REJECTABLE);
  const field = form.field('f0', ApproveFormField);
  field.valueSelected(false);
  field.commentControl.set('Scratched');
  // The round trip through JSON gives plain copies, as reading from storage would, so nothing
  // passes merely because objects are shared.
  const stored = JSON.parse(JSON.stringify(form.values)) as Record<string, unknown>;

  const group = generateFormGroup(form.fields);
  restoreFormData(form.fields, stored);
  expect(group.raw()).toEqual(stored);
  // Editing clears the choice and the deliveries, which restoring alone had kept.
  field.startEditing();
  expect(group.raw()).toMatchObject({ sysarf0: [{ approveState: null }, {}, {}], deliveryOptions: [] });
});

it('keeps an accepted form from being distributed where the definition says so', async () => {
  const form = await open('shouldAbortDistributionIfOk="true" notokmailtext="No"');
  const field = form.field('f0', ApproveFormField);
  // One field is asked three times in turn: before a choice, accepted, then rejected.
  const answers = [undefined, true, false].map((isOk) => {
    if (isOk !== undefined) field.valueSelected(isOk);
    return field.shouldAbortDistribution();
  });
  expect(answers).toEqual([false, true, false]);
});

it('asks for a reason only while the form is rejected', async () => {
  const form = await open(`${REJECTABLE} required="true"`);
  const { element, settled } = await form.show('f0', { showValidationErrors: true });
  const alerts = () => [...element.querySelectorAll('[role=alert]')].map(({ textContent }) => textContent);
  const choose = async (value: boolean) => {
    // The event is sent by hand in the shape the radio group emits, and the view has to settle
    // before its alerts are read.
    element
      .querySelector('ion-radio-group')
      ?.dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));
    await settled();
  };
  expect([...element.querySelectorAll('ion-radio')].map(({ textContent }) => textContent.trim())).toEqual([
    'Ok',
    'Rejected',
  ]);
  expect(alerts()).toEqual(['Auswahl ist erforderlich.']);
  await choose(false);
  // Once rejected, the alert about the choice gives way to the one about the reason.
  expect(alerts()).toEqual(['Begründung ist erforderlich']);
  await choose(true);
  expect(alerts()).toEqual([]);
  expect(element.querySelector('ion-textarea')).toBeNull();
});
