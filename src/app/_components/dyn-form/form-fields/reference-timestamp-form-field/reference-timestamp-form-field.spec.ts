/*
 * Opens a form with one reference day, taps its button with a picker that answers at once, and
 * checks what reaches the form and the listener.
 */
import { outputBinding } from '@angular/core';
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TestForm } from '../../../../../testing/form-fields';
import { DateTimePickerService } from '../../../date-time-picker/date-time-picker.service';
import { AbstractFormFieldComponent } from '../../abstract-form-field.component';

it('makes the picked day the one for which the form counts', async () => {
  const form = await TestForm.open('<field type="referencetime" name="day" label="Day"/>', {
    providers: [
      { provide: DateTimePickerService, useValue: { pick: async () => new Date(2024, 11, 24, 17, 45) } },
    ],
  });
  // Empty and so invalid, although the definition doesn't call the field required: the model sets
  // isAlwaysRequired itself.
  expect(form.group.valid()).toBe(false);
  const times: number[] = [];
  const fixture = TestBed.createComponent(AbstractFormFieldComponent, {
    bindings: [
      inputBinding('formField', () => form.fields[0]),
      inputBinding('formGroup', () => form.group),
      inputBinding('dynFormState', () => form.state),
      outputBinding<number>('referenceTimeChanged', (time) => times.push(time)),
    ],
  });
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  element.querySelector('button')?.click();
  await fixture.whenStable();
  expect(form.values).toMatchObject({ day: '24.12.2024' });
  // The picker gave 17:45, but the emitted time is that of midnight in local time, as setDay cuts
  // the hours off.
  expect(times).toEqual([new Date(2024, 11, 24).getTime()]);
  expect(element.textContent).toContain('Day *');
  expect(form.group.valid()).toBe(true);
});
