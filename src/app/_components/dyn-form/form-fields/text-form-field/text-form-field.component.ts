/*
 * Shows a field for typed text or numbers and works out what its input needs: the text, whether it
 * is greyed out, and which keyboard it offers. All three are computed from the control and the
 * field model, so they follow when another field is shown. The component itself writes nothing
 * back to the control.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { ClearOnFocusDirective } from '../../../../_util/clear-on-focus.directive';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { toText } from '../../../../_util/functions/values';
import { ControlValueDirective } from '../../control-value.directive';
import { FormFieldView } from '../../form-field-view';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { FieldReadOutComponent } from '../../parts/field-read-out.component';
import { TextFormField } from './text-form-field';

type InputMode = 'decimal' | 'numeric' | 'text';

/** Other types are texts. */
const INPUT_MODES = new Map<string, InputMode>([
  ['numeric', 'numeric'],
  ['decimal', 'decimal'],
]);

@Component({
  selector: 'app-text-form-field',
  templateUrl: './text-form-field.component.html',
  imports: [
    ClearOnFocusDirective,
    ControlValueDirective,
    FieldErrorComponent,
    FieldLabelComponent,
    FieldReadOutComponent,
    FormLabelPipe,
    IonInput,
    IonTextarea,
    NgTemplateOutlet,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextFormFieldComponent extends FormFieldView<TextFormField> {
  protected readonly text = computed(() => toText(this.control()?.value));
  /**
   * Either side can grey the input out: the control itself, or the field's rule for the present
   * form group. A ReadOnlyTextFormField answers false to that rule, so its input stays legible
   * unless its control is disabled.
   */
  protected readonly isDisabled = computed(
    () => this.control()?.disabled === true || this.formField().shouldBeDisabled(this.formGroup()),
  );
  /**
   * A type that the map lacks, such as 'text', falls back to the text keyboard.
   */
  protected readonly inputMode = computed(() => INPUT_MODES.get(this.formField().type) ?? 'text');
}
