/*
 * Builds a checklist from the stock of the vehicle: articles with an initial amount above 0,
 * grouped by subgroup, each row with a control per column. When a form is opened again,
 * updateValue() puts the stored entries into the freshly built rows, or rebuilds the rows from the
 * stored values if the form belongs to another tour. Ticks, corrections and scans then change the
 * controls of the rows, and the getters over all groups tell whether anything is missing.
 */
import { KEZObject } from '../../../../_model/kez-object';
import type { StockItem } from '../../../../_model/stock';
import type { BranchTypesService } from '../../../../_services/branch-types/branch-types.service';
import type { BranchesService } from '../../../../_services/branches/branches.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { rowOfArticle } from '../../../../_services/form-engine/article-row';
import { Column, DefaultColumn, plainTextOf, readColumns } from '../../../../_services/form-engine/column';
import { CompletionSound } from '../../../../_services/form-engine/completion-sound';
import { mustBeTrue } from '../../../../_services/form-engine/controls/checks';
import { Control } from '../../../../_services/form-engine/controls/control';
import {
  ControlGroup,
  ControlList,
  groupsIn,
} from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { round } from '../../../../_services/form-engine/controls/formula';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { storedRows } from '../../../../_services/form-engine/stored-rows';
import type { HapticsService } from '../../../../_services/haptics/haptics.service';
import type { MaterialsService } from '../../../../_services/materials/materials.service';
import { ownTour } from '../../../../_services/post-processors/tour-of';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import type { StockService } from '../../../../_services/stock/stock.service';
import { compareCodes } from '../../../../_util/functions/compare-codes';
import { groupBy } from '../../../../_util/functions/group-by';
import { toAmount } from '../../../../_util/functions/to-amount';
import { dictsIn, isDefinedAndNotNull, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { ScannedArticle } from '../../rows/scanned-rows-view';
import { ArticleInStock, articleInStock } from '../stock/article-in-stock';
import { countDown } from '../stock/count-down';
import { StockRowsFormField } from '../stock/stock-rows-form-field';

/**
 * Each entry holds name, type, heading and, where given, the alignment. The type decides how the
 * first value is found; the name is its key in the row and, for label columns, in the article's
 * data.
 */
const COLUMNS: readonly DefaultColumn[] = [
  ['checked', 'checked', ''],
  ['extid', 'label', '', 'right'],
  ['label', 'label', '', 'left'],
  ['additionalinfotext', 'label', '', 'left'],
  ['popovermaterialinfo', 'popovermaterialinfo', ''],
  ['extid2', 'label', 'Lief-Art.Nr', 'left'],
  ['amt', 'amt', 'Bestellt', 'center'],
  ['amtbilling', 'amtbilling', 'Bestellt-PE', 'center'],
  ['correction', 'correction', 'Fehlmenge', 'center'],
];
/** The types of columns whose values stay when the form is opened again. */
const ENTERED = /^(checked|correction|number|text)$/;

/** The check of what was loaded: the user ticks off each article, and says how much of it is missing. */
export class StockChecklistFormField extends StockRowsFormField {
  /**
   * These initialisers run right after super() returns, as they need the element; until then
   * columns is undefined, so the base constructor must not cause a call of firstRows().
   */
  readonly columns = readColumns(this.element, COLUMNS);
  readonly showHeader = this.element.flag('showHeader', true);
  readonly multipleFieldsForCheck = this.element.number('multipleFieldsForCheck', 0);
  override readonly lightColorForCheckedRows = this.element.flag('lightColorForCheckedRows', true);
  override readonly disableForCheckedRows = this.element.flag('disableForCheckedRows', true);
  /** All groups of articles are there to begin with, not only their headings. */
  readonly openGroups = this.element.flag('openGroups');
  /** Whether checked articles are out of the way. */
  readonly filterControl = new Control<unknown>(false);
  private readonly filterName = `${this.getNameWithoutSysPrefix()}_filter`;
  private readonly notifyIfCorrection = this.element.flag('notifyIfCorrection');
  private readonly sound: CompletionSound;

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly stock: StockService,
    private readonly materials: MaterialsService,
    private readonly servicejobs: ServicejobsService,
    private readonly branches: BranchesService,
    private readonly branchTypes: BranchTypesService,
    haptics: HapticsService,
    private readonly clientState: ClientStateService,
  ) {
    super(element, context);
    this.sound = new CompletionSound(element, haptics, context.logger);
  }

  /** Those of all groups. */
  get itemRows(): readonly ControlGroup[] {
    return this.rows.flatMap((group) => this.itemsOf(group));
  }

  /** Also nothing missing counts, once it is entered. */
  get hasCorrection(): boolean {
    return this.itemRows.some((row) => isDefinedAndNotNull(row.valueAt('correction')));
  }

  itemsOf(group: ControlGroup): readonly ControlGroup[] {
    return groupsIn(group, 'items');
  }

  /** Amounts are those of now, unless the vehicle carries the goods of another tour by now. */
  override updateValue(values: Values, _restored: boolean): void {
    if (valueIn(values, this.filterName) === true) this.filterControl.set(true);
    const stored = dictsIn(valueIn(values, this.name));
    // The goods now on the vehicle say nothing about this form, so its rows come entirely from the
    // stored values, amounts included. Without stored rows the ones from the stock stay.
    if (this.isOfOtherTour && stored.length) return this.list.replace(stored.map((each) => this.group(each)));
    // Otherwise the stored amounts are dropped: if 10 were stored and the stock now says 12, the
    // row keeps 12 and gets back only what was entered, such as the tick and the correction.
    const entered = this.columns.filter(({ type }) => ENTERED.test(type));
    // Articles are looked up within the group of the same name, so one that has moved to another
    // group starts unticked.
    for (const [group, { items }] of storedRows(this.rows, stored, by('groupName'))) {
      for (const [row, found] of storedRows(this.itemsOf(group), dictsIn(items), by('matid')))
        row.patch(Object.fromEntries(entered.map(({ name }) => [name, valueIn(found, name) ?? null])));
    }
  }

  /**
   * A correction of 0 does not count here, unlike in hasCorrection: with 0 in every row this
   * returns true, with 0 and 3 it returns false. Without notifyIfCorrection it is false in any
   * case.
   */
  override shouldAbortDistribution(): boolean {
    return this.notifyIfCorrection && !this.itemRows.some((row) => toAmount(row.valueAt('correction')));
  }

  /**
   * Returns the counted row, or undefined if the article is not in the list or countDown() does
   * not accept it. The sound comes only when the row is ticked after the scan, and is not waited
   * for.
   */
  override itemWithGtinScanned(article: ScannedArticle): ControlGroup | undefined {
    const row = rowOfArticle(this.itemRows, article, this.materials);
    if (!row || !countDown(row)) return undefined;
    if (row.valueAt('checked') === true) void this.sound.play();
    return row;
  }

  protected override furtherControls(): NamedControl[] {
    // The filter is part of the form's values under its own name, where updateValue() finds it
    // again.
    return [...handOver('formpi_stock_checklist', this), [this.filterName, this.filterControl]];
  }

  protected override firstRows(): ControlGroup[] {
    const loaded = this.stockItems()
      .filter((item) => item.getAmtInitial(true, true) > 0)
      .map(articleInStock);
    const unknown = 'COMPONENT.STOCK-CHECKLIST-FORM-FIELD.GROUP-HEADER.UNKNOWN';
    // Only null or undefined leads to the translated text for unknown; an empty subgroup name
    // makes a group of its own.
    const groups = groupBy(
      loaded,
      ({ article }) => article.subgroupname ?? toText(this.context.translate.instant(unknown)),
    );
    return [...groups]
      .sort(([a], [b]) => compareCodes(a, b))
      .map(([groupName, articles]) =>
        this.group({ groupName, items: articles.map((each) => this.firstValues(each)) }),
      );
  }

  private get isOfOtherTour(): boolean {
    // A form without a tour of its own does not count as one of another tour.
    const own = ownTour(this.object);
    return own !== undefined && !KEZObject.equals(own, this.clientState.theState.value?.tourId);
  }

  private stockItems(): readonly StockItem[] {
    // Taken as it is at the moment of the call; without a stock or a place in it the list is
    // empty.
    const place = this.stock.stock$.value?.getAppStockPlace();
    const lookups = [this.servicejobs, this.branches, this.branchTypes] as const;
    switch (this.element.attribute('source')) {
      case 'vip':
        return place?.getVIPStockItems(...lookups) ?? [];
      case 'nonvip':
        return place?.getNonVIPStockItems(...lookups) ?? [];
      default:
        return place?.stockItems ?? [];
    }
  }

  private firstValues(loaded: ArticleInStock): Values {
    const { id, puamount, puinfo, unit } = loaded.article;
    const hasType = (wanted: string) => this.columns.some(({ type }) => type === wanted);
    // Column values come last and win over the ones before them if a column is called, say, unit.
    // matid has to be there, as updateValue() finds the stored row by it.
    return {
      puamount,
      matid: id.kezId,
      kezid: id.kezId,
      ...(hasType('amt') && { puinfo }),
      ...(hasType('amtbilling') && { unit }),
      ...Object.fromEntries(this.columns.map((column) => [column.name, firstValue(column, loaded)])),
    };
  }

  private group({ groupName, items }: Values): ControlGroup {
    return new ControlGroup([
      ['groupName', new Control(groupName)],
      ['items', new ControlList(dictsIn(items).map((row) => this.row(row)))],
    ]);
  }

  private row(values: Values): ControlGroup {
    // Leaves out the columns, which get their controls below; otherwise a name would appear twice.
    const fixed = Object.entries(values).filter(([key]) => !this.columns.some(({ name }) => name === key));
    // mustBeTrue on the tick columns keeps the group invalid until each of its articles is ticked.
    return new ControlGroup([
      ...fixed.map(([name, value]): NamedControl => [name, new Control(value)]),
      ...this.columns.map(({ name, type }): NamedControl => [
        name,
        new Control(valueIn(values, name) ?? null, type === 'checked' ? [mustBeTrue] : []),
      ]),
    ]);
  }
}

function firstValue(column: Column, { item, article }: ArticleInStock): unknown {
  switch (column.type) {
    case 'checked':
      return false;
    case 'correction':
      // Null means not entered, so that hasCorrection starts as false.
      return null;
    case 'amt':
      return item.getAmtInitial(true, true);
    case 'amtbilling': {
      // The initial amount times puamount: 12 times 0.5 gives 6. If puamount cannot be read as an
      // amount, the column stays empty.
      const factor = toAmount(article.puamount);
      return factor === undefined ? null : round(item.getAmtInitial(true, true) * factor);
    }
    default:
      return plainTextOf(column) ?? article.getValueFromDatabag(column.name) ?? null;
  }
}

/**
 * Compares as text, so that an id stored as the number 4711 also matches '4711'.
 */
function by(name: string): (row: Values) => string {
  return (row) => toText(valueIn(row, name));
}
