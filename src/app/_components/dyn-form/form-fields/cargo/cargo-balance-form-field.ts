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
import { dictsIn, isValueSet, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';

const COLUMNS: readonly DefaultColumn[] = [
  ['cargoItemType', 'label', 'Bezeichnung', 'left', true],
  ['amtopen', 'label', 'Geladen', 'right', true],
];
const RETURNED = ['amtreturn', 'returnamt'];
/** By these a row is booked. */
export const NAMES_OF_ITEM: readonly string[] = ['kezid', 'id', 'jobid'];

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
  override readonly beginsAnew = true;
  readonly showHeader = this.element.flag('showHeader', true);
  override readonly clearOnFocus = this.element.flag('clearOnFocus', true);
  protected readonly tourId: KEZObjectId | undefined;
  protected readonly tourStopId: KEZObjectId | undefined;
  /** Whether the rows are those of the tour. */
  tourModus: boolean;
  private readonly defined = readBalance(this.element);

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly balance: BalanceRules,
    clientState: ClientStateService,
    protected readonly cargoItems: CargoItemsService,
    private readonly preset?: (isTour: boolean) => BalanceColumns,
  ) {
    super(element, context);
    const { tourId, tourStopId } = clientState.theState.value ?? {};
    this.tourId = tourId;
    this.tourStopId = tourStopId;
    this.tourModus = !isValueSet(tourStopId?.kezId);
  }

  get columns(): readonly Column[] {
    return this.layout.columns;
  }

  get rowHeaderName(): string | undefined {
    return this.layout.rowHeaderName;
  }

  get returnAsDelivered(): boolean {
    return this.layout.returnAsDelivered && !(this.preset && this.isRef);
  }

  private get layout(): BalanceColumns {
    return this.preset?.(this.tourModus) ?? this.defined;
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

  /** A submission stays what it was, wherever the driver is by now. */
  override makeRoomFor(submitted: Values): void {
    const { flag } = this.balance;
    const isOfStop = valueIn(submitted, flag) === true;
    this.tourModus = !isOfStop;
    this.list.parent?.get(flag)?.patch(isOfStop);
    super.makeRoomFor(submitted);
  }

  override updateValue(values: Values, restored: boolean): void {
    if (this.booked) return this.makeRoomFor(values);
    // The sums of a tour are no figures of a customer.
    if (!this.isRef && valueIn(values, this.balance.flag) === this.tourModus) return;
    this.restore(dictsIn(valueIn(values, this.name)), restored && !this.isRef);
  }

  /** @param isLeft the user has left the form before: carriers may have been delivered or taken back since */
  protected abstract restore(stored: readonly Values[], isLeft: boolean): void;

  protected override furtherControls(): NamedControl[] {
    return handOver(this.balance.flag, this, !this.tourModus);
  }

  /** An item of the device has no number of the back end: it is found by its job and its type. */
  protected generateCargoItemGroup(cargoItem: CargoItem, id = cargoItem.id.kezId): ControlGroup {
    return this.calculated([
      ['kezid', new Control(id)],
      ['id', new Control(id)],
      ['extid', new Control(cargoItem.extId)],
      ['jobid', new Control(cargoItem.servicejob?.id.kezId)],
      ...this.columns.map((column): NamedControl => [column.name, this.cellOf(column, cargoItem, id)]),
    ]);
  }

  protected override submittedRow(values: Values): ControlGroup {
    const required = new Set(this.columns.filter((column) => column.required).map(({ name }) => name));
    return this.calculated(
      Object.entries(values).map(([name, value]): NamedControl => [
        name,
        new Control(value, required.has(name) ? [notEmpty] : []),
      ]),
    );
  }

  /** On a tour the sums are those of today, whatever was stored. What is calculated follows. */
  protected restoreRows(rows: readonly ControlGroup[], stored: readonly Values[], isLeft: boolean): void {
    const entered = ({ name, type }: Column) => /^(number|text)$/.test(type) || RETURNED.includes(name);
    const stale = this.columns.filter((column) => isCalculated(column.type) || (isLeft && !entered(column)));
    const kept = new Set([
      ...NAMES_OF_ITEM,
      ...stale.map(({ name }) => name),
      ...(this.tourModus ? RETURNED : []),
    ]);
    for (const [row, values] of storedRows(rows, stored, idOf, placeOf))
      row.patch(Object.fromEntries(Object.entries(values).filter(([name]) => !kept.has(name))));
  }

  private calculated(controls: readonly NamedControl[]): ControlGroup {
    const row = new ControlGroup(controls);
    const { returned, counted } = this.balance;
    this.calculate(row, 'newamtopen', '{1}+{2}-{3}', ['amtopen', 'amtdlv', returned]);
    this.calculate(row, 'returnloss', '{1}-{2}', [returned, counted]);
    return row;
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

function idOf(row: Values): string | undefined {
  return toText(valueIn(row, 'id')) || undefined;
}

/** Some types have no number, but a name. */
export function typeOf(row: Values): string {
  return toText(valueIn(row, 'extid')) || toText(valueIn(row, 'cargoItemType'));
}

/** The back end may have numbered what the device has handed over. */
function placeOf(row: Values): string | undefined {
  const type = typeOf(row);
  return type || !idOf(row) ? `${toText(valueIn(row, 'jobid'))} ${type}` : undefined;
}
