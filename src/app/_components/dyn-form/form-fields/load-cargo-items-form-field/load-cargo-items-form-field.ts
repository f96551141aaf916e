/*
 * Builds a table with one row for each known kind of load carrier, in which only the loaded amount
 * is entered. The rows are created from the current list of kinds, and each carries its kind in
 * kezid next to the configured columns. When stored values come in, that kezid leads each amount
 * back to its row, and the other cells keep what the current list says. Stored rows in which no
 * kezid is found are left to the base class.
 */
import type { CargoItemType } from '../../../../_model/cargo-item-type';
import type { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import { storedRows } from '../../../../_services/form-engine/stored-rows';
import { isArray, isDict, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';

/**
 * Name, type, heading and, where given, alignment of the columns. The names serve to look up the
 * values of a kind, and the type amtloaded marks the column that is entered.
 */
const COLUMNS: readonly DefaultColumn[] = [
  ['id', 'hidden', 'KEZId', 'right'],
  ['extid', 'label', 'ArtNr.', 'right'],
  ['label', 'label', 'Bezeichnuzng', 'left'],
  ['amtloaded', 'amtloaded', 'eingeladen'],
  ['unit', 'label', 'Einheit', 'left'],
  ['itemvalue', 'label', 'Preis', 'right'],
  ['taxcode', 'label', 'MwSt.', 'right'],
];

/** How many load carriers of each kind go onto the tour. */
export class LoadCargoItemsFormField extends RowsFormField {
  /**
   * The element may bring its own columns, so code that needs the amount looks for the type
   * amtloaded and not for a fixed name.
   */
  readonly columns = readColumns(this.element, COLUMNS);
  readonly inputs = ['amtloaded'];
  readonly showHeader = this.element.flag('showHeader', true);

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly types: CargoItemTypesService,
  ) {
    super(element, context);
  }

  /** The list of kinds may have changed since. Rows without a kind, such as those of a data task, go by their places. */
  override updateValue(values: Values, restored: boolean): void {
    // Anything that is not an array counts as no rows, and entries that are not objects are
    // skipped.
    const stored = valueIn(values, this.name);
    const rows = isArray(stored) ? stored.filter(isDict) : [];
    // One row with a kind is enough to match by kind; only when none has one does the base class
    // take over.
    if (!rows.some(kindOf)) return super.updateValue(values, restored);
    const amounts = this.columns.filter(({ type }) => this.inputs.includes(type));
    // Only amounts are copied. A label or price that was stored earlier does not replace the one
    // in the current list. A matched row without an amount is set to null.
    for (const [row, found] of storedRows(this.rows, rows, kindOf))
      for (const { name } of amounts) row.get(name)?.patch(valueIn(found, name) ?? null);
  }

  /**
   * Takes the list as it is now. A list that arrives later does not add rows to a form that
   * already has them.
   */
  protected override firstRows(): ControlGroup[] {
    return this.types.cargoItemTypes$.value.map((type) => this.generateCargoItemTypeGroup(type));
  }

  /**
   * Besides the rows, the form sends formpi_loadcargoitems as true and formpi_loadcargoitems_key
   * with the name of this field.
   */
  protected override furtherControls(): NamedControl[] {
    return handOver('formpi_loadcargoitems', this);
  }

  /**
   * kezid is added whatever the columns are, since updateValue cannot match the row without it.
   * The amount begins as null, which keeps an untouched row apart from an entered 0. Values the
   * kind does not have become null, too.
   */
  private generateCargoItemTypeGroup(cargoItemType: CargoItemType): ControlGroup {
    return new ControlGroup([
      ['kezid', new Control(cargoItemType.id.kezId)],
      ...this.columns.map(({ name, type }): NamedControl => [
        name,
        new Control<unknown>(type === 'amtloaded' ? null : (cargoItemType.getValueFromDatabag(name) ?? null)),
      ]),
    ]);
  }
}

/**
 * Compared as text. An empty text becomes undefined, so that a row without kezid counts as having
 * no kind.
 */
function kindOf(row: Values): string | undefined {
  return toText(valueIn(row, 'kezid')) || undefined;
}
