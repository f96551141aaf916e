/*
 * Shows a moment as plain text in preview and otherwise as a button that opens the picker. What is
 * shown derives from the field's control, so a moment written back through setMoment appears
 * without further steps. The error below the button depends on the answer being lacking, not on
 * the picker.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { calendarOutline, timeOutline } from 'ionicons/icons';
import { monthText } from '../../../../_util/functions/month-text';
import { DateTimePickerService } from '../../../date-time-picker/date-time-picker.service';
import { FormFieldView } from '../../form-field-view';
import { FieldButtonComponent } from '../../parts/field-button.component';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldReadOutComponent } from '../../parts/field-read-out.component';
import { DateTimeFormField, describeMoment } from './date-time-form-field';

@Component({
  selector: 'app-date-time-form-field',
  template: `
    @let field = formField();
    @if (isPreview()) {
      <app-field-read-out [label]="label()" [labelSize]="field.labelSize">{{
        formattedDatetime()
      }}</app-field-read-out>
    } @else {
      <app-field-button
        [label]="label()"
        [labelSize]="field.labelSize"
        [value]="text()"
        [icon]="field.presentation === 'time' ? timeOutline : calendarOutline"
        [disabled]="isFormFinished() || field.shouldBeDisabled(formGroup())"
        [isInvalid]="isInvalid()"
        (opened)="pick()"
      />
      <app-field-error [isShown]="lacksAnswer()" [label]="label()" />
    }
  `,
  imports: [FieldButtonComponent, FieldErrorComponent, FieldReadOutComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimeFormFieldComponent extends FormFieldView<DateTimeFormField> {
  protected readonly calendarOutline = calendarOutline;
  protected readonly timeOutline = timeOutline;
  private readonly picker = inject(DateTimePickerService);
  private readonly translate = inject(TranslateService);

  /**
   * Text that cannot be read as a moment comes back unchanged, so the user still sees what is
   * stored.
   */
  protected readonly formattedDatetime = computed(() =>
    describeMoment(this.control()?.value, this.formField().format),
  );
  /** Months are stored in English. */
  protected readonly text = computed(() => {
    // This covers both month and month-year, whose stored text is English. The button shows the
    // month in the user's language; the preview keeps the stored wording.
    const { moment, presentation } = this.formField();
    return moment && presentation.startsWith('month')
      ? monthText(moment, this.translate)
      : this.formattedDatetime();
  });

  protected async pick(): Promise<void> {
    const field = this.formField();
    const { presentation, moment, minuteValues, allowNrOfYearsInFuture } = field;
    // The last year on offer counts from today: in 2024 an allowance of 1 gives 2025. A read-only
    // field whose button is enabled still opens the picker, which is told not to allow changes.
    const picked = await this.picker.pick({
      presentation,
      isTimeOfDay: presentation === 'time',
      moment,
      minuteValues,
      maxYear: new Date().getFullYear() + allowNrOfYearsInFuture,
      isReadOnly: this.isReadOnly(),
    });
    // Closing the picker without a choice leaves text and timestamp as they were.
    if (picked) field.setMoment(picked);
  }
}
