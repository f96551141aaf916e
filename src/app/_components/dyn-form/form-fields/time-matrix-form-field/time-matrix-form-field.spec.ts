/*
 * Checks the arithmetic of the time matrix, first on the model and then through the page. The
 * tests set controls and call the field's update methods themselves, as the component does,
 * because a changed control alone recalculates nothing. Others cover stored blocks, blocks from
 * another form, and rules on required or read-only fields.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { TimeMatrixFormField } from './time-matrix-form-field';

async function open(attributes = '', stored?: unknown) {
  const xml = `<field name="sysartimemaxtrix" type="timematrix" ${attributes}/>`;
  // The stored sum stands for one employee, so a test with more of them shows whether the sum was
  // recalculated or just taken over.
  const form = await TestForm.open(xml, {
    stored: stored ? { sysartimemaxtrix: [stored], systimematrixsum: '08:00' } : undefined,
  });
  return { form, field: form.field('sysartimemaxtrix', TimeMatrixFormField) };
}

// In the first row 07:15 to 16:00 is 8:45, less 45 minutes is 08:00, and times 3 is 24:00. In the
// second, 6 - 22 - 0.5 gives -16.5 hours, and twice that is -33:00. A pause of null counts as 0.
it.each([
  ['07:15', '16:00', 45, 3, '08:00', '24:00'],
  ['22:00', '06:00', 30, 2, '-16:30', '-33:00'],
  ['08:00', '12:20', null, 7, '04:20', '30:20'],
  ['06:30', '18:10', 25, 12, '11:15', '135:00'],
])('adds up %s to %s without %s minutes for %i', async (from, to, pause, count, duration, sum) => {
  const { form, field } = await open();
  field.fromControl.set(from);
  field.toControl.set(to);
  field.pauseControl.set(pause);
  field.empCountControl.set(count);
  field.updateDuration();
  const block = { id: 0, from, to, duration, pause, sysempcnt: count };
  expect(form.values).toMatchObject({ systimematrixsum: sum, sysartimemaxtrix: [block] });
  // With no employees the calculation stops early, and the former sum remains.
  field.empCountControl.set(0);
  field.sysempqualcntChanged();
  expect(form.values['systimematrixsum']).toBe(sum);
});

it('adds up each qualification, whatever it is called', async () => {
  // The first label has a dot and a space, so it must be used as one key and not as a path. 'gone'
  // is no longer among the labels, and its 9 employees must not count.
  const stored = { id: 4, from: '07:00', to: '15:00', pause: 0, sysempqualcnt: { 'Dr. med.': 2, gone: 9 } };
  const { form, field } = await open('splitEmpQualLabels="Dr. med.,Helper" required="true"', stored);
  expect([form.values['systimematrixsum'], form.group.valid()]).toEqual(['08:00', false]);
  field.empQualCountControl.get('Helper')?.patch(1);
  // This call adds up 2 + 1 employees. The next one finds the duration of 08:00 and multiplies it:
  // 16:00, 08:00 and 24:00 for all.
  field.sysempqualcntChanged();
  field.updateDuration();
  expect(form.values).toMatchObject({
    systimematrixsum: '24:00',
    sysartimemaxtrix: [
      {
        ...{ id: 0, sysempcnt: 3, sysempqualcnt: { 'Dr. med.': 2, Helper: 1 } },
        sysempqualdur: { 'Dr. med.': '16:00', Helper: '08:00' },
      },
    ],
  });
  expect(form.group.valid()).toBe(true);
});

it('cannot be changed in the summary', async () => {
  const { form } = await open();
  const { element } = await form.show('sysartimemaxtrix', { isPreview: true });
  expect([...element.querySelectorAll('button')].every(({ disabled }) => disabled)).toBe(true);
  expect(element.querySelector('ion-input')).toHaveProperty('readonly', true);
});

// The stored sum says 08:00, but for a reference the field calculates anew: 8 hours times 3.
it('adds up the block that comes from another form', async () => {
  const { form } = await open('isRef="true"', {
    from: '07:00',
    to: '15:00',
    duration: '08:00',
    sysempcnt: 3,
  });
  expect(form.values['systimematrixsum']).toBe('24:00');
});

it('says what is missing where another field makes it required', async () => {
  const form = await TestForm.open(
    `<field name="worked" type="checkbox"/><field name="sysartimemaxtrix" type="timematrix" requiredIf="worked"/>`,
    { stored: { worked: true } },
  );
  const { element } = await form.show('sysartimemaxtrix', { showValidationErrors: true });
  expect(form.group.valid()).toBe(false);
  expect(element.textContent).toContain('Beginn wird benötigt');
});

// Without begin and end the duration of 08:00 is kept, not cleared, and multiplied by 3.
it('adds up a duration that came without begin and end', async () => {
  const { form, field } = await open('', { duration: '08:00', sysempcnt: 3 });
  field.updateDuration();
  expect(form.values['systimematrixsum']).toBe('24:00');
});

it('keeps the sum true to what is typed, before the user goes on', async () => {
  const { form } = await open('', { from: '07:00', to: '15:00', duration: '08:00', sysempcnt: 1 });
  const { element } = await form.show('sysartimemaxtrix');
  const pause = element.querySelector('ion-input');
  assert(pause);
  // The hour of pause takes 8 hours down to 7. The input event alone must do it, without leaving
  // the field.
  pause.value = 60;
  pause.dispatchEvent(new CustomEvent('ionInput'));
  expect(form.values['systimematrixsum']).toBe('07:00');
});
