import { signal } from '@angular/core';
import type { Material } from '../../../../_model/material';
import type { OrderItem } from '../../../../_model/order-item';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { rowOfArticle } from '../../../../_services/form-engine/article-row';
import { plainTextOf } from '../../../../_services/form-engine/column';
import { mustBeTrue, notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Check, Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { FormFieldError } from '../../../../_services/form-engine/form-field-error';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import { storedItemRows } from '../../../../_services/form-engine/sold-rows';
import { ImageSource, readImageSources } from '../../../../_services/image/image-source';
import type { MaterialsService } from '../../../../_services/materials/materials.service';
import { convertStringBool } from '../../../../_util/functions/convert-string-bool';
import { dictsIn, isValueSet, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { ScannedArticle } from '../../rows/scanned-rows-view';
import { OrderItemAmounts } from './order-item-amounts';
import {
  MATERIAL_PREFIX,
  OrderItemColumn,
  ReclamationColumn,
  readOrderItemColumns,
  readReclamationColumns,
} from './order-item-columns';

const REQUIRED: ReadonlyMap<string, Check> = new Map([
  ['amtdlv', notEmpty],
  ['amtbillingdlv', notEmpty],
  ['checked', mustBeTrue],
]);
/** Of these a stored row is out of date. */
const PRESENT_VALUES: readonly string[] = ['isweightingarticle', 'amtbillingord', 'amtord', 'posidx'];
const VALUES_OF_ARTICLE: readonly string[] = ['kezid', 'matid', 'weighttolerance', 'puamount'];

interface Options {
  /** Of the post-processor. */
  readonly flag: string;
  /** The heading of "amtord" for definitions that have none. */
  readonly amountLabel: string;
  /** What a row holds before a reason is chosen. */
  readonly noReason: unknown;
}

/** What is delivered of order items, one row for each, with a line below for complaints. */
export abstract class OrderItemRowsFormField extends RowsFormField {
  override readonly beginsAnew = true;
  readonly fieldMatrix: readonly OrderItemColumn[];
  readonly reclamationFieldMatrix: readonly ReclamationColumn[];
  readonly showHeader = this.element.flag('showHeader', true);
  readonly lightColorForCheckedRows = this.element.flag('lightColorForCheckedRows', true);
  readonly disableForCheckedRows = this.element.flag('disableForCheckedRows', true);
  /** The last column of which a tap checks the row. */
  readonly multipleFieldsForCheck = this.element.number('multipleFieldsForCheck', 0);
  readonly allowCalculationForWeightingArticle = this.element.flag(
    'allowCalculationForWeightingArticle',
    true,
  );
  readonly allowEdit = this.element.flag('allowEdit');
  readonly imageSources: readonly ImageSource[];
  readonly amounts = new OrderItemAmounts(this.element);
  readonly lastScannedItemId = signal<unknown>(undefined);
  private readonly namesOfArticle: readonly string[];
  private placeholder: Material | undefined;
  private lacksArticles = false;
  /** By the names of the columns. */
  private checks: ReadonlyMap<string, readonly Check[]> = new Map();

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly options: Options,
    protected readonly materials: MaterialsService,
  ) {
    super(element, context);
    this.fieldMatrix = readOrderItemColumns(element, options.amountLabel);
    this.reclamationFieldMatrix = readReclamationColumns(element);
    const ofArticle = this.fieldMatrix.filter(({ source }) => source.startsWith(MATERIAL_PREFIX));
    this.namesOfArticle = [...VALUES_OF_ARTICLE, ...ofArticle.map(({ name }) => name)];
    this.imageSources = readImageSources(element, [ImageSource.Camera, ImageSource.CameraRoll]);
  }

  /** Those of all jobs. */
  abstract get itemRows(): readonly ControlGroup[];

  /** Counts an article and gives its row. Nothing when no row wants it. */
  abstract itemWithGtinScanned(code: ScannedArticle): ControlGroup | undefined;

  /** Whether the user cannot decide any more that the row is a complaint. */
  isReclamationLocked(_row: ControlGroup): boolean {
    return false;
  }

  override generateFormControl(): NamedControl[] {
    this.placeholder = this.materials.getUnknownMaterialPlaceholder();
    this.lacksArticles = false;
    this.checks = new Map([
      ...this.fieldMatrix.map((column) => [column.name, this.checksOf(column)] as const),
      ...this.reclamationFieldMatrix.map(
        (column) => [column.name, this.checksOfReclamation(column)] as const,
      ),
    ]);
    return super.generateFormControl();
  }

  /** Once for all rows: the user can only synchronise. */
  override startEditing(): void {
    if (this.lacksArticles) this.context.reportFailure(new Error(FormFieldError.INACTIVE_MATERIAL_FOUND));
  }

  protected override furtherControls(): NamedControl[] {
    return handOver(this.options.flag, this);
  }

  /** For an article that the device lacks, another one may stand in. */
  protected articleOf(item: OrderItem): Material | undefined {
    return this.materials.getMaterialById(item.material?.id) ?? this.placeholder;
  }

  protected generateOrderItemGroup(item: OrderItem): ControlGroup {
    const article = this.articleOf(item);
    this.lacksArticles ||= !this.materials.getMaterialById(item.material?.id);
    return this.row({
      ...this.fixedValues(item, article),
      ...Object.fromEntries(
        this.fieldMatrix.map((column) => [column.name, this.firstValue(column, item, article) ?? null]),
      ),
      ...Object.fromEntries(
        this.reclamationFieldMatrix.flatMap((column) => this.firstReclamationValues(column, item)),
      ),
    });
  }

  protected row(values: Values): ControlGroup {
    return new ControlGroup(
      Object.entries(values).map(([name, value]): NamedControl => [
        name,
        new Control(value, this.checks.get(name)),
      ]),
    );
  }

  protected fixedValues(item: OrderItem, article: Material | undefined): Values {
    const articleId = (article ?? item.material)?.id.kezId;
    return {
      kezid: articleId,
      oiid: item.id.kezId,
      oisid: item.id.secondaryId,
      origposvalue: item.posValueFormated,
      isweightingarticle: convertStringBool(article?.isweighingmaterial),
      formular: null,
      matid: articleId,
    };
  }

  protected firstValue(column: OrderItemColumn, item: OrderItem, article: Material | undefined): unknown {
    const { name, source, type } = column;
    switch (type) {
      case 'checked':
      case 'reclamation':
      case 'showformular':
        return false;
      case 'amtdlv':
      case 'amtbillingdlv':
        return null;
      case 'amtbillingord':
        return this.amounts.orderedBillingAmount(article?.puamount, item.amtord);
    }
    const text = plainTextOf(column);
    if (text !== undefined) return text;
    if (source.startsWith(MATERIAL_PREFIX)) return article?.getValueFromDatabag(name);
    return name === 'posvalue' ? item.posValueFormated : item.getValueFromDatabag(name);
  }

  protected checksOf({ type, required }: OrderItemColumn): Check[] {
    const check = required && !this.isRef ? REQUIRED.get(type) : undefined;
    return check ? [check] : [];
  }

  /** Complaints are checked where the delivery itself is. */
  protected checksOfReclamation(_column: ReclamationColumn): Check[] {
    return [];
  }

  /** What was entered goes over the present rows, whose goods may have changed since. */
  protected restoreRows(rows: readonly ControlGroup[], stored: unknown): ReadonlyMap<ControlGroup, Values> {
    const pairs = storedItemRows(this, rows, dictsIn(stored));
    for (const [row, found] of pairs) {
      const outdated = this.isWithoutArticle(found) ? this.namesOfArticle : [];
      const entered = Object.entries(found).filter(
        ([name]) => !outdated.includes(name) && !this.isPresentValue(name, row, found),
      );
      row.patch(Object.fromEntries(entered));
    }
    return pairs;
  }

  /** Whether the value is taken from the order item again. */
  protected isPresentValue(name: string, _row: ControlGroup, _stored: Values): boolean {
    return PRESENT_VALUES.includes(name);
  }

  protected rowOf(code: ScannedArticle): ControlGroup | undefined {
    return rowOfArticle(this.itemRows, code, this.materials);
  }

  /** Adds one to what is delivered, and the weight to what is billed. Other goods are billed by the piece. */
  protected count(
    row: ControlGroup,
    { delivered, weight }: { delivered: number; weight: number },
    { kilos }: ScannedArticle,
  ): void {
    row.get('amtdlv')?.patch(delivered + 1);
    if (row.valueAt('isweightingarticle') !== true) this.amounts.amtdlvChanged(row);
    else if (kilos) row.get('amtbillingdlv')?.patch(Math.round((weight + kilos) * 1000) / 1000);
  }

  private firstReclamationValues({ name, type }: ReclamationColumn, item: OrderItem): [string, unknown][] {
    if (type !== 'selectreason') return [[name, item.getValueFromDatabag(name) ?? null]];
    return [
      [name, this.options.noReason],
      ...['reasonlabel', 'reasoncode'].map((each): [string, null] => [each, null]),
    ];
  }

  /** The row was stored when the device did not know its article. */
  private isWithoutArticle(stored: Values): boolean {
    const id = toText(valueIn(stored, 'matid'));
    return (
      id === toText(this.placeholder?.id.kezId) ||
      this.namesOfArticle.every((name) => /^(kezid|matid)$/.test(name) || !isValueSet(valueIn(stored, name)))
    );
  }
}
