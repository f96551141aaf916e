import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { format, isValid, parse, startOfYear } from 'date-fns';
import { timeOutline } from 'ionicons/icons';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { toText } from '../../../../_util/functions/values';
import { DateTimePickerService } from '../../../date-time-picker/date-time-picker.service';
import { FormFieldView } from '../../form-field-view';
import { FieldButtonComponent } from '../../parts/field-button.component';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { FieldReadOutComponent } from '../../parts/field-read-out.component';
import { NumberValueDirective } from '../../rows/number-value.directive';
import type { TimeMatrixFormField } from './time-matrix-form-field';

const TIME = 'HH:mm';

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
    FieldReadOutComponent,
    FormLabelPipe,
    IonInput,
    NumberValueDirective,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimeMatrixFormFieldComponent extends FormFieldView<TimeMatrixFormField> {
  protected readonly texts = 'COMPONENT.TIMEMATRIX.';
  protected readonly timeOutline = timeOutline;
  protected readonly text = toText;
  private readonly picker = inject(DateTimePickerService);

  protected lacks(control: Control | undefined): boolean {
    return this.showValidationErrors() && control?.errors()?.required === true;
  }

  protected controlIn(group: ControlGroup, label: string): Control | undefined {
    const control = group.get(label);
    return control instanceof Control ? control : undefined;
  }

  protected async pick(control: Control): Promise<void> {
    // On a day that has every time of day, which one with a change of the clocks has not.
    const day = startOfYear(new Date());
    const present = parse(toText(control.value), TIME, day);
    const moment = isValid(present) ? present : parse(format(new Date(), TIME), TIME, day);
    const picked = await this.picker.pick({ presentation: 'time', moment });
    if (!picked || !this.isOpen()) return;
    control.set(format(picked, TIME));
    this.formField().updateDuration();
  }
}
