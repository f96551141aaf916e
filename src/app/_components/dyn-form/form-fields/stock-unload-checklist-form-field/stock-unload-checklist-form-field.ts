/*
 * Holds one row for each article that is still in the vehicle, with what the user enters about it.
 * firstRows builds the rows from the current stock, and updateValue then lays the stored entries
 * over them, so amounts come from the stock and entries from the form. A scan finds the row of its
 * article and counts it down until the row is checked. Column types, not names, decide what a
 * value starts with, which check it gets and whether it is restored.
 */
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { rowOfArticle } from '../../../../_services/form-engine/article-row';
import { Column, DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { mustBeTrue, notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { storedRows } from '../../../../_services/form-engine/stored-rows';
import type { MaterialsService } from '../../../../_services/materials/materials.service';
import type { StockService } from '../../../../_services/stock/stock.service';
import { dictsIn, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { ScannedArticle } from '../../rows/scanned-rows-view';
import { ArticleInStock, articleInStock, byGroup } from '../stock/article-in-stock';
import { countDown } from '../stock/count-down';
import { StockRowsFormField } from '../stock/stock-rows-form-field';

/**
 * Each entry gives name, type, heading, alignment and whether a value is required. By default a
 * row needs both its tick and a reason, even if nothing is missing.
 */
const COLUMNS: readonly DefaultColumn[] = [
  ['checked', 'checked', '', '', true],
  ['extid', 'label', '', 'right'],
  ['label', 'label', '', 'left'],
  ['additionalinfotext', 'label', '', 'left'],
  ['popovermaterialinfo', 'popovermaterialinfo', ''],
  ['extid2', 'label', 'Lief-Art.Nr', 'left'],
  ['amt', 'amt', 'Restmenge', 'right'],
  ['puinfo', 'puinfo', '', 'left'],
  ['correction', 'correction', 'Fehlmenge', 'center'],
  ['reasonid', 'selectreason', 'Begründung', 'left', true],
  ['reason', 'hiddenreasonlabel', 'Begründung', 'left'],
];
/** The types of columns whose values stay when the form is opened again. */
const ENTERED = /^(checked|correction|number|text|selectreason|hiddenreasonlabel)$/;

/** What is left in the vehicle at the end of a tour: the user ticks it off, or says what is missing, and why. */
export class StockUnloadChecklistFormField extends StockRowsFormField {
  readonly columns = readColumns(this.element, COLUMNS);
  readonly showHeader = true;
  readonly multipleFieldsForCheck = 2;
  override readonly lightColorForCheckedRows = true;
  override readonly disableForCheckedRows = true;
  readonly reasonType = this.element.attribute('reasonType') ?? 'orderitemmanipulation';

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly stock: StockService,
    private readonly materials: MaterialsService,
  ) {
    super(element, context);
  }

  /**
   * Patches the rows that exist and adds none: a stored article that has left the stock is
   * dropped. A stored amt of 9 doesn't replace a current 1, because the type amt isn't among the
   * entered ones.
   */
  override updateValue(values: Values, _restored: boolean): void {
    const stored = dictsIn(valueIn(values, this.name));
    // Ways to recognise a row, extid before matid. An empty text becomes undefined, so '' is never
    // used as a key.
    const keys = ['extid', 'matid'].map((name) => (row: Values) => toText(valueIn(row, name)) || undefined);
    const entered = this.columns.filter(({ type }) => ENTERED.test(type));
    // A column that the stored row lacks is patched with null, which keeps undefined out of the
    // controls.
    for (const [row, found] of storedRows(this.rows, stored, ...keys))
      row.patch(Object.fromEntries(entered.map(({ name }) => [name, valueIn(found, name) ?? null])));
  }

  override itemWithGtinScanned(article: ScannedArticle): ControlGroup | undefined {
    const row = rowOfArticle(this.rows, article, this.materials);
    // An article without a row and a row that is already checked both give undefined, so the
    // caller learns that the scan wasn't taken.
    return row && countDown(row) ? row : undefined;
  }

  protected override firstRows(): ControlGroup[] {
    // Takes the stock as it is at this moment; without one the list is empty.
    const items = this.stock.stock$.value?.getAppStockPlace()?.stockItems ?? [];
    // Of 5 ordered and 2 delivered, 3 remain; with 1 and 1 the item drops out. Filtering also
    // makes a new array, so the sort further down doesn't reorder the list of the stock itself.
    return items
      .filter((item) => item.amtRemainingWithoutReturnOrderItems > 0)
      .map(articleInStock)
      .sort(byGroup)
      .map((each) => this.row(each));
  }

  private row(left: ArticleInStock): ControlGroup {
    const { kezId } = left.article.id;
    return new ControlGroup([
      ['matid', new Control(kezId)],
      ['kezid', new Control(kezId)],
      ...this.columns.map((column): NamedControl => {
        // A tick box starts as false and has to become true, while any other required column just
        // needs a value.
        const check = column.type === 'checked' ? mustBeTrue : notEmpty;
        return [column.name, new Control(firstValue(column, left), column.required ? [check] : [])];
      }),
    ]);
  }
}

/**
 * The cases come first because these values aren't read from the article. A null correction lets
 * countDown start from amt: with 3 left, the first scan leaves 2.
 */
function firstValue({ name, type }: Column, { item, article }: ArticleInStock): unknown {
  switch (type) {
    case 'checked':
      return false;
    case 'correction':
      return null;
    case 'amt':
      return item.amtRemainingWithoutReturnOrderItems;
  }
  // Of an article that the catalogue lacks, only the order knows the name.
  const source = article.isPlaceholderMaterial ? item.orderItems[0] : article;
  // An item without orders has no source here, and its columns then start as null.
  return source?.getValueFromDatabag(name) ?? null;
}
