/*
 * Shows the options of a radio field in a row or in a column, and decides which of them appear as
 * icons. The orientation of the field drives both, while preview and read-only state decide
 * whether the choice is fixed.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { KezIcon } from '../../../kez-icon/kez-icon.component';
import type { FieldOption } from '../../../../_services/form-engine/choice-form-field';
import { FormFieldView } from '../../form-field-view';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { RadioFormField } from './radio-form-field';

const ICON_PREFIX = '#';

@Component({
  selector: 'app-radio-form-field',
  templateUrl: './radio-form-field.component.html',
  styleUrl: './radio-form-field.component.css',
  imports: [FieldErrorComponent, FieldLabelComponent, FormLabelPipe, IonRadio, IonRadioGroup, KezIcon],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RadioFormFieldComponent extends FormFieldView<RadioFormField> {
  protected readonly isHorizontal = computed(() => this.formField().orientation === 'horizontal');
  /**
   * An orientation other than these two yields no options, so the group stays empty.
   */
  protected readonly options = computed(() =>
    this.isHorizontal() || this.formField().orientation === 'vertical' ? this.formField().options : [],
  );
  protected readonly isFixed = computed(() => this.isPreview() || this.isReadOnly());

  /**
   * Only a horizontal group has icons: there #sad gives the icon sad, while in a vertical one the
   * label remains plain text.
   */
  protected iconOf({ label }: FieldOption): string | undefined {
    return this.isHorizontal() && label.startsWith(ICON_PREFIX) ? label.slice(ICON_PREFIX.length) : undefined;
  }
}
