/*
 * Draws the label and then one list item for each entry of the field, with a muted second line
 * where the entry has a text. There is nothing to enter here.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { FormFieldView } from '../../form-field-view';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { ListFormField } from './list-form-field';

/**
 * Entries are tracked by their place because they carry no id, and two of them may have the same
 * title.
 */
@Component({
  selector: 'app-list-form-field',
  template: `
    <app-field-label [label]="label()" />
    <ul>
      @for (option of options(); track $index) {
        <li>
          <strong>{{ option.title }}</strong>
          @if (option.text) {
            <div class="app-muted">{{ option.text }}</div>
          }
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }

    li {
      padding: var(--app-space-2) 0;
    }
  `,
  imports: [FieldLabelComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListFormFieldComponent extends FormFieldView<ListFormField> {
  /**
   * The getter of the model builds new objects at each call; the computed value keeps the last
   * list until something it depends on changes.
   */
  protected readonly options = computed(() => this.formField().options);
}
