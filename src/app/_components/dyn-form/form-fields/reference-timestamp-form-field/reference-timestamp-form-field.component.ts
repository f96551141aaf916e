/*
 * Shows the reference day of a form, as plain text in a preview and otherwise as a button that
 * opens the date picker. A picked day goes through the model, which stores it as text and gives
 * back the moment at which it begins; that moment is then emitted as referenceTimeChanged.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { calendarOutline } from 'ionicons/icons';
import { DateTimePickerService } from '../../../date-time-picker/date-time-picker.service';
import { FormFieldView } from '../../form-field-view';
import { FieldButtonComponent } from '../../parts/field-button.component';
import { FieldReadOutComponent } from '../../parts/field-read-out.component';
import { ReferenceTimestampFormField } from './reference-timestamp-form-field';

@Component({
  selector: 'app-reference-timestamp-form-field',
  template: `
    @if (isPreview()) {
      <app-field-read-out [label]="label()">{{ text() }}</app-field-read-out>
    } @else {
      <app-field-button [label]="label()" [value]="text()" [icon]="calendarOutline" (opened)="pick()" />
    }
  `,
  imports: [FieldButtonComponent, FieldReadOutComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReferenceTimestampFormFieldComponent extends FormFieldView<ReferenceTimestampFormField> {
  protected readonly calendarOutline = calendarOutline;
  protected readonly text = computed(() => this.formField().text);
  private readonly picker = inject(DateTimePickerService);

  protected async pick(): Promise<void> {
    // Held across the await, so the day goes to the field for which the picker was opened.
    const field = this.formField();
    const day = await this.picker.pick({
      presentation: 'date',
      moment: field.day,
      maxYear: new Date().getFullYear() + field.allowNrOfYearsInFuture,
      isReadOnly: this.isFormFinished(),
    });
    // setDay writes to the control before its result is emitted; without a picked day neither
    // happens.
    if (day) this.referenceTimeChanged.emit(field.setDay(day));
  }
}
