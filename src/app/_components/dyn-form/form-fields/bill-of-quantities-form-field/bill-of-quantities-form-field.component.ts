/*
 * Shows the positions of a bill of quantities as editable rows, with an optional search that adds
 * further ones. The shared rows component draws them, and the rules built here tell it how each
 * cell looks and whether a formula line stands below a row. Typed formulas go back to the model,
 * which calculates the amount; the cell then shows that result locked.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../../../../_services/alert/alert.service';
import type { Column } from '../../../../_services/form-engine/column';
import { instantText } from '../../../../_services/texts/texts';
import { isValueSet, toText } from '../../../../_util/functions/values';
import { NLSTranslatePipe } from '../../../../_util/nls-translate.pipe';
import { FormFieldView } from '../../form-field-view';
import { ColumnCells, ColumnRules } from '../../rows/column-rules';
import { FormulaRules } from '../../rows/formula-rules';
import { suggestionsOf } from '../../rows/suggestions-of';
import type { CellView, TableRules } from '../../rows/table-rules';
import { CatalogueRowsComponent, injectBin, inputCells } from '../catalogue/catalogue-rows.component';
import { AMOUNT, BillOfQuantitiesFormField, COST } from './bill-of-quantities-form-field';

const TEXTS = 'COMPONENT.BILL-OF-QUANTITIES-FORM-FIELD';

class PositionRules extends ColumnRules {
  /** The cost grows while amounts are typed. */
  override kind(column: Column): CellView['kind'] {
    // Otherwise the kind would come from the base rules for the column.
    return column.name === COST ? 'number' : super.kind(column);
  }
}

@Component({
  selector: 'app-bill-of-quantities-form-field',
  template: `
    <app-catalogue-rows
      [texts]="texts"
      [field]="formField()"
      [rules]="rules()"
      [isOpen]="isOpen()"
      [showValidationErrors]="showValidationErrors()"
      [data]="formField().showSearch ? data : undefined"
      (picked)="formField().addPicked($event)"
    />
  `,
  imports: [CatalogueRowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BillOfQuantitiesFormFieldComponent extends FormFieldView<BillOfQuantitiesFormField> {
  protected readonly texts = TEXTS;
  /**
   * Reads members that are initialized further down, which works because a computed runs only when
   * it is first read.
   */
  protected readonly rules = computed((): TableRules => {
    const field = this.formField();
    // The own amount cell comes after the spread, so it replaces one that inputCells may bring
    // along.
    const cells = { ...inputCells(field), amount: this.amount };
    const rules = new PositionRules(field.columns, cells, [this.bin], this.others);
    const lines = field.showCalculation ? [this.formula] : [];
    // Sets below on this one instance; without calculation the list is empty and no formula line
    // appears.
    return Object.assign(rules, { below: () => lines });
  });
  /**
   * A plain function rather than a computed, so each call looks the positions up again. A missing
   * number or name is dropped from the text: "1.2" and "Pipe" give "1.2 Pipe", a name alone just
   * "Pipe".
   */
  protected readonly data = () =>
    suggestionsOf(this.formField().getBillOfQuantitiesPositions(), this.formField(), (position) =>
      [position.boqPosNr, position.shortName].filter(Boolean).join(' '),
    );

  /**
   * Has to stay above the fields that use it, since class fields are initialized in order.
   */
  private readonly translate = inject(TranslateService);
  private readonly serverTexts = new NLSTranslatePipe(this.translate);
  private readonly bin = injectBin(this.formField, TEXTS, 'shortName');
  private readonly others: ColumnCells = {
    kind: 'text',
    // Texts from the server are translated by the row's kezid, which the model keeps in each row
    // for this.
    view: (row, { name }) => ({
      kind: 'text',
      text: this.serverTexts.transform(
        row.valueAt(name),
        toText(row.valueAt('kezid')),
        'kez/BillOfQuantities',
      ),
    }),
  };
  /** A formula gives it, or the user types it. */
  private readonly amount: ColumnCells = {
    kind: 'number',
    // Without a formula the amount can be typed. With one it is locked and shows the result, or,
    // when there is no result, the error text in place of a number.
    view: (row, { name }) => {
      const hasFormula = this.formField().showCalculation && toText(row.valueAt('formular')) !== '';
      return hasFormula && !isValueSet(row.valueAt(name))
        ? { kind: 'text', placeholder: instantText(this.translate, `${TEXTS}.FORMULAR-ERROR`) }
        : { kind: 'number', placeholder: '', isLocked: hasFormula };
    },
  };
  private readonly formula = new FormulaRules(
    {
      result: AMOUNT,
      deletionTexts: `${TEXTS}.DELETE-FORMULA`,
      // Looks the field up at each call, so the current model does the calculation.
      calculate: (row, isFinished) => this.formField().formularChanged(row, isFinished),
    },
    inject(AlertService),
    this.translate,
  );
}
