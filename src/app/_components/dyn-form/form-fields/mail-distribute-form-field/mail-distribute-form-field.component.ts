/*
 * Lets the user enter the address a form is mailed to and, if the field allows it, switch the
 * mailing off. The address goes through the control of the model, while the checkbox writes
 * straight to its checkControl. In a preview the input gives way to plain text, but the checkbox
 * stays visible and is only disabled, so that one can still see whether mail is sent.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonInput } from '@ionic/angular/ion-input';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { toText } from '../../../../_util/functions/values';
import { ControlValueDirective } from '../../control-value.directive';
import { FormFieldView } from '../../form-field-view';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { FieldReadOutComponent } from '../../parts/field-read-out.component';
import type { MailDistributeFormField } from './mail-distribute-form-field';

/**
 * The box shows isEnabled and not the raw value of checkControl, because a value that was never
 * set counts as ticked. The error line belongs to the input and is therefore absent from the
 * preview.
 */
@Component({
  selector: 'app-mail-distribute-form-field',
  template: `
    @let field = formField();
    @if (isPreview()) {
      <app-field-read-out [label]="label()" [labelSize]="field.labelSize">
        {{ text(control()?.value) }}
      </app-field-read-out>
    } @else {
      <ion-input
        type="email"
        inputmode="email"
        labelPlacement="stacked"
        [id]="field.name"
        [name]="field.name"
        [appControl]="control()"
        [readonly]="isReadOnly()"
      >
        @if (field.hasLabel) {
          <app-field-label
            slot="label"
            [label]="label()"
            [size]="field.labelSize"
            [isInvalid]="isInvalid()"
          />
        }
      </ion-input>
      <app-field-error [isShown]="lacksAnswer()" [label]="label()" />
    }
    @if (field.allowDisable) {
      <ion-checkbox
        labelPlacement="end"
        justify="start"
        [checked]="field.isEnabled"
        [disabled]="isFormFinished() || isPreview()"
        (ionChange)="field.checkControl.set($event.detail.checked)"
      >
        {{ field.disableText | formLabel }}
      </ion-checkbox>
    }
  `,
  imports: [
    ControlValueDirective,
    FieldErrorComponent,
    FieldLabelComponent,
    FieldReadOutComponent,
    FormLabelPipe,
    IonCheckbox,
    IonInput,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MailDistributeFormFieldComponent extends FormFieldView<MailDistributeFormField> {
  /**
   * A template reaches only the members of its component, so the imported function needs a field
   * here.
   */
  protected readonly text = toText;
}
