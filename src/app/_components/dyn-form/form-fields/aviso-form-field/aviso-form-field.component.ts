/*
 * Shows an advice field: whom the message goes to, and its reason, values and text. The model
 * holds all state; this class only derives from it which recipients to list. The derived list
 * follows the model's signals, so ticking a stop or closing the field updates it.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslatePipe } from '@ngx-translate/core';
import { ClearOnFocusDirective } from '../../../../_util/clear-on-focus.directive';
import { toText } from '../../../../_util/functions/values';
import { FormFieldView } from '../../form-field-view';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import type { AvisoFormField } from './aviso-form-field';

@Component({
  selector: 'app-aviso-form-field',
  templateUrl: './aviso-form-field.component.html',
  styles: `
    h3 {
      margin: var(--app-space-3) 0 var(--app-space-1);
      font-size: var(--app-text-small);
      font-weight: 600;
    }

    ion-checkbox {
      display: block;
    }

    ion-select,
    ion-input + ion-input {
      margin-top: var(--app-space-2);
    }

    .message {
      margin: 0;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
  imports: [
    ClearOnFocusDirective,
    FieldErrorComponent,
    FieldLabelComponent,
    IonCheckbox,
    IonInput,
    IonSelect,
    IonSelectOption,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AvisoFormFieldComponent extends FormFieldView<AvisoFormField> {
  /**
   * Ends in a dot, so that the last part of a translation key can be appended directly.
   */
  protected readonly texts = 'COMPONENT.AVISO-FORM-FIELD.';
  protected readonly text = toText;
  /** What is only read names those alone who get the message. */
  protected readonly recipients = computed(() => {
    // An open selection lists ticked and unticked stops, since the user has to be able to tick
    // more. In every other case only ticked ones remain: of Next and Last with only Last ticked, a
    // closed field shows just Last.
    const field = this.formField();
    const isSelection = field.mode === 'select' && this.isOpen();
    return field.recipients().filter((recipient) => isSelection || field.isTicked(recipient));
  });
}
