/*
 * Shows begin, end, pause and number of employees, and lets the user pick times of day. The
 * component holds no values: it reads and sets the controls of the field, which then calculates
 * duration and sums. Because the field does not watch its controls, a change made here must be
 * followed by a call to the matching method of the field.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { format, isValid } from 'date-fns';
import { timeOutline } from 'ionicons/icons';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { parseTimeOfDay } from '../../../../_util/functions/time-of-day';
import { toText } from '../../../../_util/functions/values';
import { DateTimePickerService } from '../../../date-time-picker/date-time-picker.service';
import { FormFieldView } from '../../form-field-view';
import { FieldButtonComponent } from '../../parts/field-button.component';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { FieldNumberComponent } from '../../parts/field-number.component';
import { FieldReadOutComponent } from '../../parts/field-read-out.component';
import type { TimeMatrixFormField } from './time-matrix-form-field';

@Component({
  selector: 'app-time-matrix-form-field',
  templateUrl: './time-matrix-form-field.component.html',
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--app-space-2);
    }
  `,
  imports: [
    FieldButtonComponent,
    FieldErrorComponent,
    FieldLabelComponent,
    FieldNumberComponent,
    FieldReadOutComponent,
    FormLabelPipe,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimeMatrixFormFieldComponent extends FormFieldView<TimeMatrixFormField> {
  protected readonly texts = 'COMPONENT.TIMEMATRIX.';
  protected readonly timeOutline = timeOutline;
  protected readonly text = toText;
  private readonly picker = inject(DateTimePickerService);

  /**
   * True just for an empty required value, and not before the form shows its errors. Other errors
   * of the control do not count here.
   */
  protected lacks(control: Control | undefined): boolean {
    return this.showValidationErrors() && control?.errors()?.required === true;
  }

  /**
   * A group may also hold groups or lists. The check narrows the type, and a label that leads to
   * no single control gives undefined.
   */
  protected controlIn(group: ControlGroup, label: string): Control | undefined {
    const control = group.get(label);
    return control instanceof Control ? control : undefined;
  }

  protected async pick(control: Control): Promise<void> {
    const present = parseTimeOfDay(toText(control.value));
    // A text that is no valid time must not reach the picker, which then gets no moment to start
    // from.
    const moment = isValid(present) ? present : undefined;
    const picked = await this.picker.pick({ presentation: 'time', isTimeOfDay: true, moment });
    // Nothing is written if the user picked no time, or if the form was closed while the picker
    // was open.
    if (!picked || !this.isOpen()) return;
    control.set(format(picked, 'HH:mm'));
    // Has to come after the set, as it reads begin and end from the controls.
    this.formField().updateDuration();
  }
}
