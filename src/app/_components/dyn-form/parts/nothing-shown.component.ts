import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormFieldView } from '../form-field-view';

/** The view of fields that only carry values. */
@Component({
  selector: 'app-nothing-shown',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NothingShownComponent extends FormFieldView {}
