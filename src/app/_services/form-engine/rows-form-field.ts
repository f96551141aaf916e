import { isArray, isDict } from '../../_util/functions/values';
import { valueIn, Values } from './controls/control-node';
import { Check, Control } from './controls/control';
import { ControlGroup, ControlList } from './controls/control-group';
import { AbstractFormField, NamedControl } from './abstract-form-field';

/** A field whose value is a list of rows that the device makes, such as one for each kind of load carrier. */
export abstract class RowsFormField extends AbstractFormField {
  protected readonly list = new ControlList<ControlGroup>([], this.listChecks());

  get rows(): readonly ControlGroup[] {
    return this.list.groups;
  }

  override generateFormControl(): NamedControl[] {
    this.list.replace(this.firstRows());
    this.control = this.list.whole;
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [[this.name, this.list], ...this.furtherControls()];
  }

  /** Stored rows go over those of the device by their places. */
  override updateValue(values: Values, _restored: boolean): void {
    this.list.patch(valueIn(values, this.name));
  }

  /** By now the device may have other rows. */
  override makeRoomFor(submitted: Values): void {
    const rows = valueIn(submitted, this.name);
    if (!isArray(rows)) return;
    this.list.replace(rows.filter(isDict).map((row) => this.submittedRow(row)));
    // Also what a row would rather find anew.
    this.list.patch(rows.filter(isDict));
  }

  protected submittedRow(values: Values): ControlGroup {
    return shownRow(values);
  }

  protected abstract firstRows(): ControlGroup[];

  /** Of the list as a whole, such as that there are any rows. Runs before the field's own members are there. */
  protected listChecks(): Check[] {
    return [];
  }

  /** What is stored and sent beside the rows, such as what becomes of them (`handOver`). */
  protected furtherControls(): NamedControl[] {
    return [];
  }
}

/** With rows of its own where the values have some, such as those of a job. */
function shownRow(values: Values): ControlGroup {
  return new ControlGroup(
    Object.entries(values).map(([name, value]): NamedControl => [
      name,
      isArray(value) && value.every(isDict) ? new ControlList(value.map(shownRow)) : new Control(value),
    ]),
  );
}
