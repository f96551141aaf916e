/*
 * Shows a choice through Ionic's select or, for the interface 'modal', through a searchable list
 * that opens from a button. The modal doesn't hand the chosen option back as a result: it writes
 * it into a signal that the component owns, and the role with which it closes decides whether the
 * control takes it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDown } from 'ionicons/icons';
import { BlockingModalService } from '../../../../_services/blocking-modal/blocking-modal.service';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import type { FieldOption } from '../../../../_services/form-engine/choice-form-field';
import { FormFieldView } from '../../form-field-view';
import { FieldButtonComponent } from '../../parts/field-button.component';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { FieldReadOutComponent } from '../../parts/field-read-out.component';
import type { DialogChoiceFormField } from './dialog-choice-form-field';

@Component({
  selector: 'app-select-form-field',
  templateUrl: './select-form-field.component.html',
  imports: [
    FieldButtonComponent,
    FieldErrorComponent,
    FieldLabelComponent,
    FieldReadOutComponent,
    FormLabelPipe,
    IonSelect,
    IonSelectOption,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectFormFieldComponent extends FormFieldView<DialogChoiceFormField> {
  protected readonly chevronDown = chevronDown;
  /** Of an option that the list no longer has. */
  protected readonly formerLabel = computed(() => {
    const { labelControl, options } = this.formField();
    const value = this.control()?.value;
    // Values are compared strictly, type included. If a stored 99 is not among the options, the
    // label saved with it, such as 'Sold van', is used.
    return options.some((option) => option.value === value) ? undefined : labelControl.value;
  });

  /** Tapped in the long list, also when that was closed without taking it. */
  private readonly selectedOption = signal<FieldOption | undefined>(undefined);
  private readonly modals = inject(BlockingModalService);

  protected async pickFromList(): Promise<void> {
    // Loaded on demand, so the modal comes with the first opening rather than with the form.
    const { SelectModalComponent } = await import('./select-modal.component');
    const { role } = await this.modals.ask(SelectModalComponent, {
      heading: this.label(),
      options: this.formField().options,
      value: this.control()?.value,
      selectedOption: this.selectedOption,
    });
    const option = this.selectedOption();
    // An option tapped before a cancel stays in the signal, so confirming the next opening without
    // a tap takes it. Confirming with nothing ever tapped leaves the control as it is.
    if (role === 'confirm' && option) this.control()?.set(option.value);
  }
}
