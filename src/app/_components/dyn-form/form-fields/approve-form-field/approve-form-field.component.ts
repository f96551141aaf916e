/*
 * Turns the model's settings into the options, the missing-choice hint and the comment box that
 * the template shows. State and comment are the model's own controls, so the view keeps no copy of
 * the answer.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslatePipe } from '@ngx-translate/core';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { ControlValueDirective } from '../../control-value.directive';
import { FormFieldView } from '../../form-field-view';
import { ApproveFormField } from './approve-form-field';

@Component({
  selector: 'app-approve-form-field',
  templateUrl: './approve-form-field.component.html',
  styleUrl: './approve-form-field.component.css',
  imports: [ControlValueDirective, FormLabelPipe, IonRadio, IonRadioGroup, IonTextarea, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ApproveFormFieldComponent extends FormFieldView<ApproveFormField> {
  /**
   * Accepting comes first, with the label or else the default text. With no label and "Rejected"
   * as the other text, the options are "Ok" and "Rejected"; without that text only the first
   * remains.
   */
  protected readonly approveOptions = computed(() => {
    const { notokmailtext, defOkText } = this.formField();
    const options = [{ isOk: true, text: this.label() ?? defOkText }];
    return notokmailtext ? [...options, { isOk: false, text: notokmailtext }] : options;
  });
  protected readonly state = computed(() => this.formField().stateControl);
  protected readonly isFixed = computed(() => this.isFormFinished() || this.isPreview());
  /**
   * Asks the state directly: the inherited `control` searches by the field's plain name, while the
   * model registers its list under `sysar` and that name.
   */
  protected readonly lacksChoice = computed(
    () => this.showValidationErrors() && this.state().errors()?.required === true,
  );
  /** Only a rejection needs one. */
  protected readonly comment = computed(() =>
    this.formField().hasComment && this.state().value === false ? this.formField().commentControl : undefined,
  );
}
