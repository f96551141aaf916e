/*
 * Defines the table in which the user enters the load carriers taken off the vehicle, on top of
 * the shared tour cargo field. It brings its own columns, leaves the return amount open for the
 * user, and decides whether the result is worth sending. With `notifyIfDifference` set, a form
 * without differences between loaded and unloaded amounts is not distributed.
 */
import type { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';
import type { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import type { Column, DefaultColumn } from '../../../../_services/form-engine/column';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { handOver } from '../../../../_services/form-engine/hand-over';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { TourCargoFormField } from '../cargo/tour-cargo-form-field';

/**
 * The amount present is a mere label, and 'amtreturn' is the column to fill in.
 */
const COLUMNS: readonly DefaultColumn[] = [
  ['id', 'hidden', 'KEZ Id', 'right'],
  ['extId', 'label', 'ArtNr.', 'right'],
  ['label', 'label', 'Bezeichnuzng', 'left'],
  ['amtopen', 'label', 'vorhanden', 'right'],
  ['amtreturn', 'amtreturn', 'entladen'],
  ['unit', 'label', 'Einheit', 'left'],
  ['itemvalue', 'label', 'Preis', 'right'],
  ['taxcode', 'label', 'MwSt.', 'right'],
];

/** How many load carriers leave the vehicle at the end of the tour. */
export class UnloadCargoItemsFormField extends TourCargoFormField {
  override readonly inputs = ['amtreturn', 'number', 'amtunloaded'];
  private readonly notifyIfDifference = this.element.flag('notifyIfDifference');

  constructor(
    element: XmlElement,
    context: FieldContext,
    clientState: ClientStateService,
    cargoItems: CargoItemsService,
    types: CargoItemTypesService,
  ) {
    super(element, context, COLUMNS, clientState, cargoItems, types);
  }

  /** Nobody needs to hear of a vehicle that came back as it should. */
  override shouldAbortDistribution(): boolean {
    // Nothing entered and 0 are the same here.
    const amount = (value: unknown) => value || -1;
    // Loaded 5 and unloaded 5 match, and so do null and 0, as both become -1. Loaded 5 with
    // nothing unloaded compares 5 with -1 and lets the form go out. The comparison is strict, so
    // the number 5 and the text '5' differ. Without rows nothing differs, and the distribution is
    // aborted as well.
    return (
      this.notifyIfDifference &&
      this.rows.every((row) => amount(row.valueAt('amtloaded')) === amount(row.valueAt('amtunloaded')))
    );
  }

  /**
   * A return amount starts empty even if the item brings a value, so that the user has to count.
   * Where the field is always required, an empty amount then fails the check.
   */
  protected override cellOf({ name, type }: Column, value: unknown): Control<unknown> {
    const isAsked = this.isAlwaysRequired && (type === 'amtreturn' || name === 'amtunloaded');
    return new Control(type === 'amtreturn' ? null : value, isAsked ? [notEmpty] : []);
  }

  protected override furtherControls(): NamedControl[] {
    return handOver('formpi_unloadcargoitems', this);
  }
}
