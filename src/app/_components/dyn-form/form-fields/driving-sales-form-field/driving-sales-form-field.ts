/*
 * Keeps one row for each order item in the vehicle's stock that still has a free amount, with the
 * sale and the amount to bill. Rows are first built from the present stock; stored values are then
 * laid over them, so that the user sees today's stock with the earlier input. A sale, typed or
 * scanned, leads to the billing amount through drivingsaleChanged, unless the goods are weighed. A
 * referenced form skips the comparison with the stock and shows its rows as they were stored.
 */
import type { Material } from '../../../../_model/material';
import type { OrderItem } from '../../../../_model/order-item';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { rowOfArticle } from '../../../../_services/form-engine/article-row';
import { Column, DefaultColumn, plainTextOf, readColumns } from '../../../../_services/form-engine/column';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Check, Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { round } from '../../../../_services/form-engine/controls/formula';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { FormFieldError } from '../../../../_services/form-engine/form-field-error';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { soldBefore, storedItemRows } from '../../../../_services/form-engine/sold-rows';
import type { MaterialsService } from '../../../../_services/materials/materials.service';
import type { StockService } from '../../../../_services/stock/stock.service';
import { convertStringBool } from '../../../../_util/functions/convert-string-bool';
import { addAmounts, toAmount } from '../../../../_util/functions/to-amount';
import { dictsIn, isArray, isValueSet } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { ScannedArticle } from '../../rows/scanned-rows-view';
import { articleInStock, byGroup } from '../stock/article-in-stock';
import { StockRowsFormField } from '../stock/stock-rows-form-field';

const COLUMNS: readonly DefaultColumn[] = [
  ['extid', 'label', 'Art.Nr.', 'right'],
  ['label', 'label', 'Bezeichnung', 'left'],
  ['additionalinfotext', 'label', 'Info', 'left'],
  ['amtbilling', 'amtbilling', 'Verkauft PE', 'center'],
  ['oi.posvalue', 'number', '€/PE', 'center'],
];
/** Before names of columns that show a value of the order item, not of the article. */
const ORDER_ITEM_PREFIX = 'oi.';
const BILLING = 'drivingsalebilling';
/** Of these a stored row is out of date. */
const PRESENT_VALUES = [
  'posidx',
  'puinfo',
  'unit',
  'amtavail',
  'puinfoavail',
  'amtbillingavail',
  'unitbillingavail',
];

/** What the user sells from the vehicle: a row for each order item of which something is free. */
export class DrivingSalesFormField extends StockRowsFormField {
  override readonly beginsAnew = true;
  readonly columns = readColumns(this.element, COLUMNS, { origins: [ORDER_ITEM_PREFIX] });
  readonly showHeader = this.element.flag('showHeader', true);
  readonly multipleFieldsForCheck = this.element.number('multipleFieldsForCheck', 0);
  private readonly decimals = this.element.number('calculationDecimalCount');
  /**
   * Passed to getAmtFree when the stock items are filtered for the first rows.
   */
  private readonly filterAlternativeArticle = this.element.flag('filterAlternativeArticle');
  /**
   * Set by firstRows for the whole stock and read by startEditing, so the failure is reported when
   * editing starts and not while the rows are built.
   */
  private lacksArticles = false;

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly stock: StockService,
    private readonly materials: MaterialsService,
  ) {
    super(element, context);
    // The check of a required billing column looks at the sale of the same row. Without a sale
    // column before it there is no such check, so the definition is reported in the log and the
    // column is in effect optional.
    if (this.columns.some((column) => column.required && column.type === BILLING && !this.saleBefore(column)))
      context.logger.warn(
        'DrivingSalesFormField',
        'field type drivingsales must be defined before drivingsalesbilling to enable conditional required',
      );
  }

  /**
   * Rows whose goods are gone meanwhile go, too. Where they are gone because this very form has sold them, the row stays as
   * it is stored, like the sales of another form. Only its position may be another one.
   */
  override updateValue(values: Values, _restored: boolean): void {
    const rows = valueIn(values, this.name);
    // Values that bring no list for this field leave the rows untouched.
    if (!isArray(rows)) return;
    const stored = dictsIn(rows);
    if (this.isRef) return this.list.replace(stored.map((row) => this.row(row)));
    // The stored rows whose goods this form has already sold. They decide twice below: what a
    // matching row takes over, and which rows without a match are kept.
    const sold = soldBefore(this, 'drivingsale', stored);
    const pairs = storedItemRows(this, this.rows, stored);
    for (const [row, found] of pairs) {
      // Suppose 5 were available when the form was stored and 3 are now. The row keeps the 3 and
      // takes the stored sale. If this form has sold the goods, the stored 5 comes back, as the
      // present stock already lacks that sale.
      const outdated = sold.has(found) ? ['posidx'] : PRESENT_VALUES;
      row.patch(Object.fromEntries(Object.entries(found).filter(([name]) => !outdated.includes(name))));
    }
    const present = new Set(pairs.values());
    // A stored row without a counterpart in the stock survives only if this form sold it; the
    // others are dropped with their input.
    const gone = stored.filter((row) => !present.has(row) && sold.has(row));
    // Appended after the present rows, whatever their place was before.
    this.list.push(...gone.map((row) => this.row(row)));
  }

  /** Once for all rows: the user can only synchronise. */
  override startEditing(): void {
    if (this.lacksArticles) this.context.reportFailure(new Error(FormFieldError.INACTIVE_MATERIAL_FOUND));
  }

  override isRequiredAsDependentForm(): boolean {
    return this.rows.some((row) => isValueSet(row.valueAt('drivingsale')));
  }

  /**
   * Each scan adds one piece to the sale. Nothing is changed and undefined is returned if no row
   * matches, if a needed column is missing, or if all is sold: with 2 available, a third scan is
   * refused.
   */
  override itemWithGtinScanned({ kilos, ...code }: ScannedArticle): ControlGroup | undefined {
    const row = rowOfArticle(this.rows, code, this.materials);
    // Columns come from the form's definition, so a row need not have these controls.
    const [available, sale] = ['amtavail', 'drivingsale'].map((name) => row?.get(name));
    if (!row || !available || !sale) return undefined;
    const sold = toAmount(sale.raw()) ?? 0;
    if (sold >= (toAmount(available.raw()) ?? 0)) return undefined;
    sale.patch(sold + 1);
    const billing = row.get('drivingsalebilling');
    // Patching the sale does not calculate the billing amount here, so that is done by hand. For
    // weighed goods the scanned weight is added instead, to three decimals: 1.2 and 0.3456 give
    // 1.546. Without a weight in the code just the piece is counted.
    if (!isWeighed(row)) this.drivingsaleChanged(row);
    else if (kilos) billing?.patch(round((toAmount(billing.raw()) ?? 0) + kilos, 1000));
    return row;
  }

  /** Goods sold by weight are weighed. */
  drivingsaleChanged(row: ControlGroup): void {
    // Their billing amount is a weight that was scanned or typed, and a change in the number of
    // pieces must not overwrite it.
    if (isWeighed(row)) return;
    const billing = row.get('drivingsalebilling');
    const sold = toAmount(row.valueAt('drivingsale'));
    const factor = toAmount(row.valueAt('puamount'));
    // An empty sale and one of 0 both clear the billing amount. With a puamount of 2.5, a sale of
    // 3 bills 7.5. Without a puamount the amount typed by the user stays.
    if (!sold) billing?.patch(null);
    else if (factor) billing?.patch(this.round(factor * sold));
  }

  /** Whether the billing amount follows from what is sold. */
  isBillingCalculated(row: ControlGroup): boolean {
    // Has to match the conditions in drivingsaleChanged: the table locks the billing cell by this
    // answer, and a locked cell that is not calculated could never be filled.
    return !isWeighed(row) && Boolean(toAmount(row.valueAt('puamount')));
  }

  protected override furtherControls(): NamedControl[] {
    return handOver('formpi_drivingsales', this);
  }

  protected override firstRows(): ControlGroup[] {
    // Without a stock or a stock place the form starts with no rows.
    const items = this.stock.stock$.value?.getAppStockPlace()?.stockItems ?? [];
    // Looks at the first order item of the stock items before any filter, so an unknown material
    // counts even if nothing of it is free.
    this.lacksArticles = items.some(
      ({ orderItems: [first] }) => !this.materials.getMaterialById(first?.material?.id),
    );
    // The amount is checked twice: for the stock item as a whole and then for each order item, as
    // one may be used up while another is free. Sorting comes before the split into order items,
    // so those of one article stay together.
    return items
      .filter((item) => item.getAmtFree(this.filterAlternativeArticle) > 0)
      .map(articleInStock)
      .sort(byGroup)
      .flatMap(({ item, article }) =>
        item.orderItems
          .filter(({ getAmtFree }) => getAmtFree > 0)
          .map((orderItem) => this.row(this.firstValues(orderItem, article))),
      );
  }

  private row(values: Values): ControlGroup {
    // Kept in each row whether or not a column shows them, because the calculation and the
    // matching of rows rely on them.
    const fixed = ['oiid', 'oisid', 'kezid', 'puamount', 'isweightingarticle', 'matid'];
    return new ControlGroup([
      ...fixed.map((name): NamedControl => [name, new Control(valueIn(values, name))]),
      ...this.columns.map((column): NamedControl => [
        column.name,
        new Control(valueIn(values, column.name) ?? null, this.checksOf(column)),
      ]),
    ]);
  }

  /**
   * The columns are spread last, so a column with the name of a fixed value would replace it.
   */
  private firstValues(item: OrderItem, article: Material): Values {
    return {
      oiid: item.id.kezId,
      oisid: item.id.secondaryId,
      kezid: article.id.kezId,
      puamount: article.puamount,
      isweightingarticle: convertStringBool(article.isweighingmaterial),
      matid: article.id.kezId,
      ...Object.fromEntries(this.columns.map((column) => [column.name, firstValue(column, item, article)])),
    };
  }

  private checksOf(column: Column): Check[] {
    // Rows of a referenced form are just shown, so nothing in them is required.
    if (!column.required || this.isRef) return [];
    if (column.type !== BILLING) return [notEmpty];
    const sale = this.saleBefore(column);
    // No condition can be tied to a missing sale column, so the billing column gets no check; the
    // constructor has logged this.
    if (!sale) return [];
    // A sale that was corrected to 0 has nothing to bill, and no place to enter it.
    return [(control) => (toAmount(control.parent?.valueAt(sale.name)) ? notEmpty(control) : undefined)];
  }

  /**
   * Takes the last sale column of the table and accepts it only if it stands before the given
   * column.
   */
  private saleBefore({ index }: Column): Column | undefined {
    const sale = this.columns.findLast(({ type }) => type === 'drivingsale');
    return sale && sale.index < index ? sale : undefined;
  }

  private round(value: number): number {
    // The second argument is a factor and not a number of digits: 2 decimals mean 100, so 7.456
    // becomes 7.46.
    return this.decimals === undefined ? addAmounts(value) : round(value, 10 ** this.decimals);
  }
}

/**
 * The type of the column is asked first, because amounts come from the order item and sales start
 * empty. Then a fixed text wins, and at last the value is read from the order item or the article.
 */
function firstValue(column: Column, item: OrderItem, article: Material): unknown {
  const { name, source, type } = column;
  switch (type) {
    case 'amtavail':
      return item.getAmtFree;
    case 'amtbillingavail':
      // 3 free units with a puamount of 2 show 6; without a puamount it is 0.
      return round(item.getAmtFree * (toAmount(article.puamount) ?? 0));
    case 'drivingsale':
    case 'drivingsalebilling':
      return null;
  }
  const text = plainTextOf(column);
  // Compared with undefined, so that an empty text also counts as the column's text.
  if (text !== undefined) return text;
  if (source === `${ORDER_ITEM_PREFIX}posvalue` || source === 'origposvalue') return item.posValueFormated;
  // The prefix in `source` chooses the object to ask, while `name` is the key to ask for.
  return (source.startsWith(ORDER_ITEM_PREFIX) ? item : article).getValueFromDatabag(name);
}

/**
 * Converted on each read, as firstValues writes a boolean while a stored row may bring the flag in
 * another form.
 */
function isWeighed(row: ControlGroup): boolean {
  return convertStringBool(row.valueAt('isweightingarticle'));
}
