/*
 * Shows a week as its number and its first and last day, either to edit or as text in the summary.
 * Leaving the number field or picking a day calls the model, which works out the whole week and
 * writes all dates. The model's start signal then leads back here, and an effect passes the time
 * on to the form.
 */
import { ChangeDetectionStrategy, Component, effect, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { format } from 'date-fns';
import { calendarOutline } from 'ionicons/icons';
import type { Control } from '../../../../_services/form-engine/controls/control';
import { toText } from '../../../../_util/functions/values';
import { DateTimePickerService } from '../../../date-time-picker/date-time-picker.service';
import { FormFieldView } from '../../form-field-view';
import { FieldButtonComponent } from '../../parts/field-button.component';
import { FieldNumberComponent } from '../../parts/field-number.component';
import { FieldReadOutComponent } from '../../parts/field-read-out.component';
import type { WorkweekFormField } from './workweek-form-field';

const TEXTS = 'FORM-FIELDS.WORKWEEK';

/**
 * Typing changes only the number control; the dates follow when the input is left, and only while
 * the form is open. Both date buttons lead to the same picking, so either end selects the whole
 * week.
 */
@Component({
  selector: 'app-workweek-form-field',
  template: `
    @let field = formField();
    @let from = texts + '.FROM' | translate;
    @let to = texts + '.TO' | translate;
    @if (isPreview()) {
      <app-field-read-out [label]="label()" [labelSize]="field.labelSize">
        {{ text(field.weekNrControl) }}
        @if (field.inline) {
          {{ from }} {{ day(field.fromControl) }} {{ to }} {{ day(field.toControl) }}
        }
      </app-field-read-out>
      @if (!field.inline) {
        <app-field-read-out [label]="from">{{ day(field.fromControl) }}</app-field-read-out>
        <app-field-read-out [label]="to">{{ day(field.toControl) }}</app-field-read-out>
      }
    } @else {
      <div [class.inline]="field.inline">
        <app-field-number
          [label]="label()"
          [labelSize]="field.labelSize"
          [control]="field.weekNrControl"
          [isOpen]="isOpen()"
          [isInvalid]="showValidationErrors() && !field.weekNrControl.valid()"
          (left)="isOpen() && field.weekNumberChanged()"
        />
        @for (end of [field.fromControl, field.toControl]; track end) {
          <app-field-button
            [label]="$first ? from : to"
            [value]="day(end)"
            [icon]="field.inline ? undefined : calendarOutline"
            [disabled]="!isOpen()"
            (opened)="pick(end)"
          />
        }
      </div>
    }
  `,
  styles: `
    .inline {
      display: flex;
      flex-wrap: wrap;
      align-items: end;
      gap: var(--app-space-2);
    }

    .inline app-field-number {
      flex: 1 1 4rem;
    }

    .inline app-field-button {
      flex: 2 1 6.5rem;
    }
  `,
  imports: [FieldButtonComponent, FieldNumberComponent, FieldReadOutComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkweekFormFieldComponent extends FormFieldView<WorkweekFormField> {
  protected readonly texts = TEXTS;
  protected readonly text = (control: Control) => toText(control.value);
  protected readonly calendarOutline = calendarOutline;
  private readonly picker = inject(DateTimePickerService);

  constructor() {
    super();
    // Depends on the start signal, not on the control, so it also emits when the same week is set
    // again.
    effect(() => {
      const { time } = this.formField().start();
      // A start that is not a timestamp is shown as text but not passed on.
      if (typeof time === 'number') this.referenceTimeChanged.emit(time);
    });
  }

  /**
   * Timestamps become short dates, such as 06.01.25 for 6 January 2025; other values appear as
   * they are.
   */
  protected day({ value }: Control): string {
    return typeof value === 'number' ? format(value, 'dd.MM.yy') : toText(value);
  }

  protected async pick({ value }: Control): Promise<void> {
    // Without a timestamp the picker gets no moment to begin with.
    const moment = typeof value === 'number' ? new Date(value) : undefined;
    const maxYear = new Date().getFullYear() + 1;
    const day = await this.picker.pick({ presentation: 'date', moment, maxYear });
    // The form may have been closed while the picker was up, so this is asked again after the
    // wait. No day means no change.
    if (day && this.isOpen()) this.formField().pick(day);
  }
}
