/*
 * Puts a checkbox field on the page through its template, while all behaviour comes from
 * FormFieldView, typed to CheckboxFormField. Detection is OnPush, so changing a plain property of
 * the field does not redraw it by itself; what must show up at once belongs in a signal or an
 * input.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { ControlValueDirective } from '../../control-value.directive';
import { FormFieldView } from '../../form-field-view';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { CheckboxFormField } from './checkbox-form-field';
import { TextSizeDirective } from '../../parts/text-size.directive';

@Component({
  selector: 'app-checkbox-form-field',
  templateUrl: './checkbox-form-field.component.html',
  styleUrl: './checkbox-form-field.component.css',
  imports: [
    ControlValueDirective,
    FieldErrorComponent,
    FormLabelPipe,
    IonCheckbox,
    IonInput,
    TextSizeDirective,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckboxFormFieldComponent extends FormFieldView<CheckboxFormField> {}
