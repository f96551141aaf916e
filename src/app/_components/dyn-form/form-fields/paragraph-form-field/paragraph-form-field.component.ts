import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { FormFieldView } from '../../form-field-view';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { ParagraphFormField } from './paragraph-form-field';
import { TextSizeDirective } from '../../parts/text-size.directive';

@Component({
  selector: 'app-paragraph-form-field',
  template: `
    @let field = formField();
    <app-field-label [label]="label()" [style.margin-top.px]="field.topMargin" />
    <p
      [style.margin-top.px]="field.topMargin"
      [style.text-align]="field.align"
      [appTextSize]="field.labelSize"
      [style.color]="field.colorClass ? 'var(--ion-color-' + field.colorClass + ')' : undefined"
    >
      {{ field.defValue | formLabel }}
    </p>
  `,
  styles: `
    :host {
      display: flow-root;
    }

    p {
      margin: 0;
      white-space: pre-line;
    }
  `,
  imports: [FieldLabelComponent, FormLabelPipe, TextSizeDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ParagraphFormFieldComponent extends FormFieldView<ParagraphFormField> {}
