/*
 * Turns pins into rows for the picker, sorted by label, each with the icon of its type.
 */
import type { DataListItem } from '../../_model/data-list-item';
import type { Pin } from '../../_model/pin';
import type { PinType } from '../../_model/pin-type';
import { sortedByText } from '../../_util/functions/sorted-by-text';

/** Of a pin without a known type, or whose type has none. */
export const DEFAULT_PIN_ICON = 'crosshairs';

/**
 * Compared as numbers. An undefined pinTypeId becomes NaN, which equals nothing, so no type is
 * found.
 */
export function typeOfPin({ pinTypeId }: Pin, types: readonly PinType[]): PinType | undefined {
  return types.find((type) => type.getKezId() === Number(pinTypeId));
}

/**
 * The id of a row is the pin itself, so a pick gives back the whole pin.
 */
export function pinRows(pins: readonly Pin[], types: readonly PinType[]): DataListItem[] {
  return sortedByText(pins, ({ label }) => label).map((pin) => ({
    id: pin,
    title: pin.label,
    text: pin.description,
    leftIcon: typeOfPin(pin, types)?.icon || DEFAULT_PIN_ICON,
    leftIconLibrary: 'fontawesome',
    leftIconSize: 'large',
  }));
}
