import type { CargoItem } from '../../../../_model/cargo-item';
import type { KEZObjectId } from '../../../../_model/kez-object-id';
import type { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Column, DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import { storedRows } from '../../../../_services/form-engine/stored-rows';
import { addAmounts, toAmount } from '../../../../_util/functions/to-amount';
import { isValueSet, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';

const COLUMNS: readonly DefaultColumn[] = [
  ['cargoItemType', 'label', 'Bezeichnung', 'left', true],
  ['amtopen', 'label', 'Geladen', 'right', true],
];
const RETURNED = ['amtreturn', 'returnamt'];

/** What differs between the two fields. */
export interface BalanceRules {
  /** The flag of the post-processor. */
  readonly flag: string;
  /** The columns for what comes back. */
  readonly returnColumns: readonly string[];
  /** The operands of the formulas: what comes back, and how much of it was counted. */
  readonly returned: string;
  readonly counted: string;
}

export interface BalanceColumns {
  readonly columns: readonly Column[];
  /** The column that stands above each row instead of in it. */
  readonly rowHeaderName: string | undefined;
  readonly returnAsDelivered: boolean;
}

/** Load carriers with what was delivered, what came back and what is left: of the stop or, without one, of the tour. */
export abstract class CargoBalanceFormField extends RowsFormField {
  readonly columns: readonly Column[];
  readonly rowHeaderName: string | undefined;
  readonly returnAsDelivered: boolean;
  readonly showHeader = this.element.flag('showHeader', true);
  override readonly clearOnFocus = this.element.flag('clearOnFocus', true);
  readonly tourModus: boolean;
  protected readonly tourId: KEZObjectId | undefined;
  protected readonly tourStopId: KEZObjectId | undefined;

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly balance: BalanceRules,
    clientState: ClientStateService,
    protected readonly cargoItems: CargoItemsService,
    preset?: (isTour: boolean) => BalanceColumns | undefined,
  ) {
    super(element, context);
    const { tourId, tourStopId } = clientState.theState.value ?? {};
    this.tourId = tourId;
    this.tourStopId = tourStopId;
    this.tourModus = !isValueSet(tourStopId?.kezId);
    const { columns, rowHeaderName, returnAsDelivered } = preset?.(this.tourModus) ?? readBalance(element);
    this.columns = columns;
    this.rowHeaderName = rowHeaderName;
    this.returnAsDelivered = returnAsDelivered && !(preset && this.isRef);
  }

  /** Those of all jobs. */
  abstract get cargoRows(): readonly ControlGroup[];

  override isRequiredAsDependentForm(): boolean {
    return this.cargoRows.length > 0;
  }

  /** Everything that was delivered has come back. */
  returnAsDelived(): void {
    for (const row of this.cargoRows)
      (row.get('returnamt') ?? row.get('amtreturn'))?.patch(toAmount(row.valueAt('amtdlv')) ?? 0);
  }

  protected override furtherControls(): NamedControl[] {
    return handOver(this.balance.flag, this, !this.tourModus);
  }

  /** An item of the device has no number of the back end: it is found by its job and its type. */
  protected generateCargoItemGroup(cargoItem: CargoItem, id = cargoItem.id.kezId): ControlGroup {
    const row = new ControlGroup([
      ['kezid', new Control(id)],
      ['id', new Control(id)],
      ['extid', new Control(cargoItem.extId)],
      ['jobid', new Control(cargoItem.servicejob?.id.kezId)],
      ...this.columns.map((column): NamedControl => [column.name, this.cellOf(column, cargoItem, id)]),
    ]);
    const { returned, counted } = this.balance;
    this.calculate(row, 'newamtopen', '{1}+{2}-{3}', ['amtopen', 'amtdlv', returned]);
    this.calculate(row, 'returnloss', '{1}-{2}', [returned, counted]);
    return row;
  }

  /** On a tour the sums are those of today, whatever was stored. What is calculated follows. */
  protected restoreRows(rows: readonly ControlGroup[], stored: readonly Values[]): void {
    const kept = new Set([
      ...this.columns.filter(({ type }) => isCalculated(type)).map(({ name }) => name),
      ...(this.tourModus ? RETURNED : []),
    ]);
    for (const [row, values] of storedRows(rows, stored, keyOf))
      row.patch(Object.fromEntries(Object.entries(values).filter(([name]) => !kept.has(name))));
  }

  private cellOf(
    { name, type, required }: Column,
    item: CargoItem,
    id: number | undefined,
  ): Control<unknown> {
    const checks = required ? [notEmpty] : [];
    // Of several columns of one type only the last is calculated again.
    if (type === 'newamtopen') return new Control<unknown>(addAmounts(item.amtopen, item.amtdlv), checks);
    if (type === 'returnloss') return new Control<unknown>(0, checks);
    if (name === 'returnamtchecked') return new Control<unknown>(item.amtreturn ?? 0, checks);
    if (this.balance.returnColumns.includes(name))
      return this.tourModus ? new Control<unknown>(item.amtreturn ?? 0) : new Control<unknown>(null, checks);
    return new Control(name === 'id' ? id : (item.getValueFromObject(name) ?? null), checks);
  }

  private calculate(row: ControlGroup, type: string, equation: string, operands: readonly string[]): void {
    const result = row.get(this.columns.findLast((column) => column.type === type)?.name ?? '');
    if (result instanceof Control) this.generateFormularForFormGroup(row, result, equation, operands, 1);
  }
}

function readBalance(element: XmlElement): BalanceColumns {
  return {
    columns: readColumns(element, COLUMNS),
    rowHeaderName: element.attribute('rowHeaderName'),
    returnAsDelivered: element.flag('returnAsDelivered'),
  };
}

function isCalculated(type: string): boolean {
  return type === 'newamtopen' || type === 'returnloss';
}

function keyOf(row: Values): string {
  const id = toText(valueIn(row, 'id'));
  return id ? `id ${id}` : `type ${toText(valueIn(row, 'extid'))}`;
}
