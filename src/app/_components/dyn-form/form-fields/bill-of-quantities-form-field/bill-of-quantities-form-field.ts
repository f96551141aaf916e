/*
 * Models a list of positions with the amounts done and, where the definition has such a column,
 * their cost. Rows start from the current job's bill of quantities or from what was stored, and
 * the view can add picked ones. A typed formula writes the amount of its row, and the cost is
 * derived from price and amount. The view relies on the exported control names to treat these two
 * cells specially.
 */
import type { BillOfQuantitiesPosition } from '../../../../_model/bill-of-quantities-position';
import type { KEZObject } from '../../../../_model/kez-object';
import type { BillOfQuantitiesPositionsService } from '../../../../_services/bill-of-quantities-positions/bill-of-quantities-positions.service';
import type { BillOfQuantitiesService } from '../../../../_services/bill-of-quantities/bill-of-quantities.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { Column } from '../../../../_services/form-engine/column';
import { Check, Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import {
  calculateTyped,
  readTypedFormulaRules,
  TypedFormulaRules,
} from '../../../../_services/form-engine/typed-formula';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { isArray, isDict, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { CatalogueRowsFormField } from '../catalogue/catalogue-rows-form-field';

/** The control that a row's formula gives. Definitions with formulas call their column of amounts so. */
export const AMOUNT = 'amountInput';
const PRICE = 'materialsellingprice';
export const COST = 'cost';

/** How much was done of the positions in the current job's bill of quantities. */
export class BillOfQuantitiesFormField extends CatalogueRowsFormField {
  readonly showCalculation = this.element.flag('showcalculation');
  readonly showSearch = this.element.flag('showSearch');
  protected override readonly names = { id: 'id' };
  /**
   * No columns need to exist for these: the view translates texts by kezid, and formular holds
   * what the user typed as a formula.
   */
  protected override readonly furtherNames = ['kezid', 'formular'];
  private readonly prefillAllBoq = this.element.flag('prefillAllBoq', true);
  private readonly formulaRules: TypedFormulaRules & { readonly decimals: number };
  /**
   * The names of price and amount, in the order of {1} and {2} in the cost formula, or empty if
   * one of the columns is missing.
   */
  private readonly operands: readonly string[];

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly jobs: ServicejobsService,
    private readonly bills: BillOfQuantitiesService,
    private readonly positions: BillOfQuantitiesPositionsService,
    private readonly clientState: ClientStateService,
  ) {
    super(element, context);
    // Three decimals unless roundAmount says otherwise; "2" gives 2. It is spread in last and so
    // wins over a value of the same name in the rules.
    const decimals = Number(element.attribute('roundAmount') ?? 3);
    this.formulaRules = { ...readTypedFormulaRules(element), decimals };
    // A price column that is itself of type amount is not taken, so it cannot serve as both
    // factors.
    const price = this.columns.find(({ name, type }) => name === PRICE && type !== 'amount');
    // With several amount columns the last one counts for the cost.
    const amount = this.columns.findLast(({ type }) => type === 'amount');
    this.operands = price && amount ? [price.name, amount.name] : [];
  }

  /** Those of the job at which the user is, whatever the form is about. */
  getBillOfQuantitiesPositions(): readonly BillOfQuantitiesPosition[] {
    // Each step may find nothing: without a current job, a bill on it or a known bill, the result
    // is an empty list.
    const job = this.jobs.getServiceJobById(this.clientState.theState.value?.serviceJobId);
    const bill = job?.billOfQuantity && this.bills.getBillOfQuantityById(job.billOfQuantity.id);
    return bill ? this.positions.getBillOfQuantitiesPositionsForBillOfQuantityId(bill.id) : [];
  }

  /** @param isFinished the user has left the formula */
  formularChanged(row: ControlGroup, isFinished: boolean): void {
    // Writes into the row's amount control; the view calls this while the user types and again on
    // leaving the formula.
    calculateTyped(row, AMOUNT, this.formulaRules, isFinished);
  }

  /** Only what the user left, also when that is nothing. */
  override updateValue(values: Values, restored: boolean): void {
    const rows = valueIn(values, this.name);
    // Other values leave the rows untouched. A stored empty list passes this test and removes
    // prefilled rows, so positions that the user deleted do not come back.
    if (!restored || !isArray(rows)) return;
    this.list.replace(rows.filter(isDict).map((row) => this.row(this.known(row))));
    // An app that ended in the middle of a formula has left the amount of an earlier one, which nobody could correct.
    for (const row of this.showCalculation ? this.rows : [])
      if (toText(row.valueAt('formular'))) this.formularChanged(row, true);
  }

  protected override firstRows(): ControlGroup[] {
    // Without prefilling the list starts empty, and rows come from the search or from stored data.
    const positions = this.prefillAllBoq ? this.getBillOfQuantitiesPositions() : [];
    return positions.map((position) => this.row(this.firstValues(position)));
  }

  protected override firstValue({ name }: Column, position: KEZObject | undefined): unknown {
    // The cost starts as 0 and not as an empty text. For other columns a missing position or a
    // falsy value, 0 included, gives an empty text.
    return name === COST ? 0 : position?.getValueFromObject(name) || '';
  }

  protected override row(values: Values): ControlGroup {
    // The empty formular comes before the values, so a stored formula overrides it, while a new
    // row still has the control that the calculation reads.
    const row = super.row(this.showCalculation ? { formular: '', ...values } : values);
    // Definitions without a cost column get no cost formula.
    const cost = row.get(COST);
    if (cost instanceof Control)
      this.generateFormularForFormGroup(row, cost, '{1} * {2}', this.operands, 100);
    return row;
  }

  /**
   * The user types neither the id nor the cost, so a required field must not demand them; the
   * remaining columns get the checks of the field.
   */
  protected override checksOf({ name }: Column): Check[] {
    return name === 'id' || name === COST ? [] : this.fieldChecks();
  }
}
