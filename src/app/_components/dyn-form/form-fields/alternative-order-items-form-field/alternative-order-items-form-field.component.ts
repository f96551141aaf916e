/*
 * Lists alternative articles with their amounts, or, for a field that refers to another form,
 * those handed over there. The rules are built from the model and this view and decide for each
 * row whether it has something to show. The view asks them again to drop rows that are empty both
 * in themselves and below, and hides the label along with the table when the field has nothing to
 * offer.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toAmount } from '../../../../_util/functions/to-amount';
import { isDefinedAndNotNull } from '../../../../_util/functions/values';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { NO_CHOICE } from '../../rows/choices';
import { RowsComponent } from '../../rows/rows.component';
import type { Choice } from '../../rows/table-rules';
import { OrderItemRowsView } from '../order-items/order-item-rows-view';
import { OrderItemRules } from '../order-items/order-item-rules';
import type { AlternativeOrderItemsFormField } from './alternative-order-items-form-field';

/** Of another form only what was handed over. */
class AlternativeItemRules extends OrderItemRules {
  /**
   * For a reference, a delivered amount of 2 shows the row, while 0 or no amount hides it. In the
   * form itself each row is shown.
   */
  isShown(row: ControlGroup): boolean {
    return !this.field.isRef || Boolean(toAmount(row.valueAt('amtdlv')));
  }
}

@Component({
  selector: 'app-alternative-order-items-form-field',
  template: `
    @if (shouldBeVisible()) {
      <app-field-label [label]="label()" [size]="formField().labelSize" />
      <app-rows
        [rules]="rules()"
        [groups]="[{ rows: rows() }]"
        [hasHeadings]="formField().showHeader"
        [isOpen]="isOpen()"
        [showValidationErrors]="showValidationErrors()"
      />
    }
  `,
  imports: [FieldLabelComponent, RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlternativeOrderItemsFormFieldComponent extends OrderItemRowsView<AlternativeOrderItemsFormField> {
  protected override readonly keepsMark = true;
  override readonly looks = {
    deletionTexts: 'COMPONENT.ALTERNATIVE-ORDER-ITEMS-FORM-FIELD.DELETE-FORMULA',
    appliesWidths: false,
    showsLockedAsText: false,
    formatsValues: false,
    takesNumbersBelow: false,
    settlesComplaints: true,
  };
  /**
   * The placeholder goes first only if there are reasons to choose from; an empty list stays
   * empty. Its value is the `NO_CHOICE` that the model also uses for no reason.
   */
  override readonly reasons = computed((): readonly Choice[] => {
    const reasons = this.reclamations();
    return reasons.length
      ? [{ value: NO_CHOICE, label: this.selectOption('PLACEHOLDER') }, ...reasons]
      : reasons;
  });
  protected readonly rules = computed(() => new AlternativeItemRules(this.formField(), this));
  protected readonly rows = computed(() => {
    const rules = this.rules();
    // A row that is not shown itself is kept if the rules have something below it.
    return this.formField().rows.filter((row) => rules.isShown(row) || rules.below(row).length);
  });
  /**
   * A reference needs one row with a delivered amount, where a stored 0 is enough; the form itself
   * needs only a row.
   */
  protected readonly shouldBeVisible = computed(() => {
    const { rows, isRef } = this.formField();
    return isRef ? rows.some((row) => isDefinedAndNotNull(row.valueAt('amtdlv'))) : rows.length > 0;
  });
  /**
   * May stand below `reasons`, which reads it, because a computed runs when it is first read and
   * not when it is declared.
   */
  private readonly reclamations = this.choices.reasonsOf('reclamation');
}
