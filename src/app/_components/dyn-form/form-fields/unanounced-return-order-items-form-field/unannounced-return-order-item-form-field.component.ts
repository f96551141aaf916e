/*
 * Lets the user enter returned goods as catalogue rows and adds a picked material through the
 * field's `addPicked`. Outside the preview the rows are shown, except for a reference to another
 * form that has none. The component supplies what the shared rows need: the column rules, the
 * suggested materials and the bin for removing a row.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormFieldView } from '../../form-field-view';
import { ColumnRules } from '../../rows/column-rules';
import { MaterialSuggestions } from '../../rows/suggestions-of';
import { CatalogueRowsComponent, injectBin, inputCells } from '../catalogue/catalogue-rows.component';
import type { UnannouncedReturnOrderItemFormField } from './unannounced-return-order-item-form-field';

@Component({
  selector: 'app-unannounced-return-order-item-form-field',
  template: `
    @if (isPreview()) {
      <div>#Preview</div>
    } @else if (!formField().isRef || formField().rows.length) {
      <app-catalogue-rows
        texts="COMPONENT.ADD-ORDER-ITEM-FORM-FIELD"
        [style.margin-top.px]="formField().topMargin"
        [field]="formField()"
        [rules]="rules()"
        [isOpen]="isOpen()"
        [showValidationErrors]="showValidationErrors()"
        [data]="data"
        (picked)="formField().addPicked($event)"
      />
    }
  `,
  imports: [CatalogueRowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnannouncedReturnOrderItemFormFieldComponent extends FormFieldView<UnannouncedReturnOrderItemFormField> {
  /**
   * A reference gets no input cells. `bin` is declared further down, which works because a
   * computed runs when first read, after the initializers are done.
   */
  protected readonly rules = computed(() => {
    const field = this.formField();
    return new ColumnRules(field.columns, field.isRef ? {} : inputCells(field), [this.bin]);
  });
  /**
   * A deposit field offers just materials with a deposit; any other field offers them all. The
   * field is read inside the filter, so its present setting counts.
   */
  protected readonly data = inject(MaterialSuggestions).offer(
    this.formField,
    'described',
    (material) => !this.formField().isDeposit || material.isDeposit,
  );
  private readonly bin = injectBin(this.formField, 'COMPONENT.MATERIAL-FORM-FIELD', 'comment');
}
