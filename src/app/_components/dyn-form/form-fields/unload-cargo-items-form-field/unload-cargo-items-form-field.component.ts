/*
 * Hands itself to the shared cargo table as the view, so the table can read the field and the
 * form's state from it. It adds nothing of its own.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormFieldView } from '../../form-field-view';
import { CargoTableComponent } from '../cargo/cargo-table.component';
import type { UnloadCargoItemsFormField } from './unload-cargo-items-form-field';

@Component({
  selector: 'app-unload-cargo-items-form-field',
  template: '<app-cargo-table [view]="this" />',
  imports: [CargoTableComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnloadCargoItemsFormFieldComponent extends FormFieldView<UnloadCargoItemsFormField> {}
