/*
 * Builds one row for each cargo item of the current tour that is not assigned yet, and puts stored
 * amounts back into those rows. Each cell takes its first value from the definition, the item or
 * the item's type, except that columns of an input type start empty for the user to fill. When
 * stored values arrive, the rows themselves stay as the cargo items gave them, and only cells of
 * the restored types are patched. Subclasses name the input types and can replace single steps,
 * such as the choice of rows or the making of a cell.
 */
import type { CargoItem } from '../../../../_model/cargo-item';
import type { CargoItemType } from '../../../../_model/cargo-item-type';
import type { KEZObjectId } from '../../../../_model/kez-object-id';
import type { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';
import type { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Column, DefaultColumn, plainTextOf, readColumns } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import { storedRows } from '../../../../_services/form-engine/stored-rows';
import { dictsIn, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';

/** Before names of columns that show the type of a carrier. */
const CIT_PREFIX = 'cargoitemtype.';

/** The load carriers on the vehicle that no job has yet, one row for each. */
export abstract class TourCargoFormField extends RowsFormField {
  readonly columns: readonly Column[];
  readonly showHeader = this.element.flag('showHeader', true);
  /** The types of columns that take an amount. */
  abstract readonly inputs: readonly string[];

  constructor(
    element: XmlElement,
    context: FieldContext,
    defaults: readonly DefaultColumn[],
    private readonly clientState: ClientStateService,
    private readonly cargoItems: CargoItemsService,
    protected readonly types: CargoItemTypesService,
  ) {
    super(element, context);
    // The columns and the injected services are set only after super() has returned. firstRows()
    // needs both, so it must not run within the base constructor.
    this.columns = readColumns(element, defaults, { origins: [CIT_PREFIX] });
  }

  /** The types of columns that are restored: the rest may have changed. */
  protected get restoredTypes(): readonly string[] {
    return this.inputs;
  }

  /** An item that the device made has another id once the back end knows it: such rows go by the number of their type. */
  override updateValue(values: Values, _restored: boolean): void {
    const stored = dictsIn(valueIn(values, this.name));
    const amounts = this.columns.filter(({ type }) => this.restoredTypes.includes(type));
    // The typeOf passed here is the function at the end, which reads a number from stored values,
    // not the method that looks up a CargoItemType. An amount missing from the stored row becomes
    // null, while a stored 0 stays 0.
    for (const [row, found] of storedRows(this.rows, stored, idOf, typeOf))
      for (const { name } of amounts) row.get(name)?.patch(valueIn(found, name) ?? null);
  }

  protected override firstRows(): ControlGroup[] {
    const tourId = this.clientState.theState.value?.tourId;
    // Without a tour there are no rows. The tour is read once per call, so this method does not
    // follow a later change of tour.
    return tourId ? this.rowsOf(this.cargoItems.getNotAssignedCargoItemByTourId(tourId), tourId) : [];
  }

  protected rowsOf(items: readonly CargoItem[], _tourId: KEZObjectId): ControlGroup[] {
    return items.map((item) => this.generateCargoItemGroup(item, this.typeOf(item)));
  }

  protected typeOf(item: CargoItem): CargoItemType | undefined {
    return this.types.getCargoItemTypeById(item.cargoItemType?.id);
  }

  protected generateCargoItemGroup(cargoItem: CargoItem, cargoItemType?: CargoItemType): ControlGroup {
    return new ControlGroup([
      ['kezid', new Control(cargoItem.id.kezId)],
      ...this.columns.map((column): NamedControl => [
        column.name,
        this.cellOf(column, valueOf(column, cargoItem, cargoItemType) ?? null),
      ]),
    ]);
  }

  protected cellOf({ type }: Column, value: unknown): Control<unknown> {
    // An input cell ignores the item's own value: with 3 open, an amtloaded column of an input
    // type starts at null, and one of another type shows 3.
    return new Control(this.inputs.includes(type) ? null : value);
  }
}

/**
 * The order of the cases matters: fixed text wins over everything, even if it is empty, and
 * amtloaded is recognised by its name before the source is looked at. After that the source tells
 * only where to look, while the databag key is the column's name. Without an item type, columns
 * with the prefix give undefined, which the caller turns into null.
 */
function valueOf(column: Column, item: CargoItem, itemType?: CargoItemType): unknown {
  const { name, source } = column;
  const text = plainTextOf(column);
  if (text !== undefined) return text;
  if (name === 'amtloaded') return item.amtopen ?? 0;
  if (source === 'id') return item.getKezId();
  if (!source.startsWith(CIT_PREFIX)) return item.getValueFromDatabag(name);
  return name === 'itemvalue' ? itemType?.itemValueFormated : itemType?.getValueFromDatabag(name);
}

function idOf(row: Values): string | undefined {
  // Reads the value named id, not the kezid that each generated row also has. Empty text counts as
  // no id.
  return toText(valueIn(row, 'id')) || undefined;
}

/** Definitions write it in both ways. */
function typeOf(row: Values): string | undefined {
  return toText(valueIn(row, 'extid')) || toText(valueIn(row, 'extId')) || undefined;
}
