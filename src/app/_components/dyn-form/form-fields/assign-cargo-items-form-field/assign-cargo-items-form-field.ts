/*
 * Models a table in which amounts of load carriers are assigned and taken back at a stop. The base
 * class supplies the loaded items, their types and the row groups. This class sets the columns and
 * inputs, and appends a row with zero amounts for each type that the loaded items do not cover.
 * The view reads the same inputs to decide which rows of a referenced form to show.
 */
import { CargoItem } from '../../../../_model/cargo-item';
import type { KEZObjectId } from '../../../../_model/kez-object-id';
import type { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';
import type { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import type { DefaultColumn } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { handOver } from '../../../../_services/form-engine/hand-over';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { TourCargoFormField } from '../cargo/tour-cargo-form-field';

const COLUMNS: readonly DefaultColumn[] = [
  ['id', 'hidden', 'KEZ Id', 'right'],
  ['extid', 'label', 'ArtNr.', 'right'],
  ['label', 'label', 'Bezeichnuzng', 'left'],
  ['amtopen', 'label', 'verfügbar', 'right'],
  ['amtassign', 'amtassign', 'verwendet'],
  ['unit', 'label', 'Einheit', 'left'],
  ['itemvalue', 'label', 'Preis', 'right'],
  ['taxcode', 'label', 'MwSt.', 'right'],
];

/** How many load carriers the customer gets at a stop, and gives back. */
export class AssignCargoItemsFormField extends TourCargoFormField {
  /**
   * Neither name is free to change alone: the view filters referenced rows by these controls, and
   * restoredTypes builds on them.
   */
  override readonly inputs = ['amtassign', 'amtreturn'];

  constructor(
    element: XmlElement,
    context: FieldContext,
    clientState: ClientStateService,
    cargoItems: CargoItemsService,
    types: CargoItemTypesService,
  ) {
    super(element, context, COLUMNS, clientState, cargoItems, types);
  }

  /**
   * Adds amtdlv to the inputs, though the user has no input for it here.
   */
  protected override get restoredTypes(): readonly string[] {
    return [...this.inputs, 'amtdlv'];
  }

  /**
   * Having rows is enough; whether something was entered in them plays no part.
   */
  override isRequiredAsDependentForm(): boolean {
    return this.rows.length > 0;
  }

  /** Also those types of which the vehicle carries nothing: customers give them back, too. */
  protected override rowsOf(items: readonly CargoItem[], tourId: KEZObjectId): ControlGroup[] {
    // Compares by type, not by item: with types 1, 2 and 3 and two loaded items of type 2, the set
    // holds 2 and the extra rows are for 1 and 3.
    const carried = new Set(items.map((item) => this.typeOf(item)?.id.kezId));
    const others = this.types.cargoItemTypes$.value.filter(({ id }) => !carried.has(id.kezId));
    // Loaded items come first, and the rows for the remaining types follow in the order of the
    // type list.
    return [
      ...super.rowsOf(items, tourId),
      ...others.map((type) => {
        // No such item exists on the tour, so one is built from the type, with amounts of 0
        // because nothing of it is loaded.
        const item = CargoItem.fromDto({
          ...{ extid: type.extId, label: type.label, name: type.label, itemvalue: type.itemValue },
          ...{ amtdlv: 0, amtopen: 0, amtreturn: 0 },
          cargoitemtype: { id: type.id.kezId, label: type.label },
        });
        return this.generateCargoItemGroup(item, type);
      }),
    ];
  }

  protected override furtherControls(): NamedControl[] {
    return handOver('formpi_assigncargoitems', this);
  }
}
