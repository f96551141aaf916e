/*
 * Takes the times of the last job out of a data task's reply and turns them into rows of controls.
 * The reply is nested: the outer key holds the jobs, and the job holds its rows under that same
 * key again. A new reply replaces the rows as a whole, and until one comes the list is empty.
 */
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import { isArray, isDict } from '../../../../_util/functions/values';

/** What the data task brings, whatever the field is called. */
const REPLY = 'timeaccountings';
/**
 * Name, type, heading and, where given, alignment. The names are also the keys by which a row of
 * the reply is read.
 */
const COLUMNS: readonly DefaultColumn[] = [
  ['empstr', 'text', 'Mitarbeiter', 'left'],
  ['daydate', 'text', 'Datum', 'right'],
  ['startfmt', 'text', 'Beginn', 'right'],
  ['endfmt', 'text', 'Ende', 'right'],
  ['durationfmt', 'text', 'Dauer', 'right'],
  ['actionkey', 'hidden', 'actionkey'],
  ['worktype', 'hidden', 'Tätigkeit'],
];

/** The times that the back end has of the current job. */
export class TimeAccountingsFormField extends RowsFormField {
  readonly columns = readColumns(this.element, COLUMNS);

  /** A list is what the field has stored itself: it shows only what comes now. */
  override updateValue(values: Values, _restored: boolean): void {
    const reply = valueIn(values, REPLY);
    if (!reply || isArray(reply)) return;
    const jobs = isDict(reply) ? valueIn(reply, 'servicejobs') : undefined;
    // The last job in key order counts, so with the keys 5 and 17 it is 17, however the reply was
    // written.
    const last = isDict(jobs) ? Object.values(jobs).at(-1) : undefined;
    const rows = isDict(last) ? valueIn(last, REPLY) : undefined;
    // Throws before the list is touched, so a malformed reply leaves the former rows in place. An
    // empty list of rows is valid and clears the table.
    if (!isArray(rows)) throw new Error('The back end has sent no times of a job');
    this.list.replace(rows.filter(isDict).map((row) => this.generateTimeAccountingGroup(row)));
  }

  protected override firstRows(): ControlGroup[] {
    return [];
  }

  /**
   * Picks the known columns out of a row. Anything else that the back end sends is dropped and is
   * not stored with the form.
   */
  private generateTimeAccountingGroup(row: Values): ControlGroup {
    return new ControlGroup(
      this.columns.map(({ name }): NamedControl => [name, new Control(valueIn(row, name))]),
    );
  }
}
