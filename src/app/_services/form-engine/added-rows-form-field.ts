import { isArray, isDict } from '../../_util/functions/values';
import type { ControlGroup } from './controls/control-group';
import { valueIn, Values } from './controls/control-node';
import { RowsFormField } from './rows-form-field';

/** A field whose rows the user adds and deletes. */
export abstract class AddedRowsFormField extends RowsFormField {
  private hasAppeared = false;

  add(values: Values = {}): ControlGroup {
    const row = this.row(values);
    this.list.push(row);
    return row;
  }

  /** The copy stands right below. */
  copy(row: ControlGroup): void {
    this.list.replace(this.rows.flatMap((each) => (each === row ? [each, this.row(each.raw())] : [each])));
  }

  remove(row: ControlGroup): void {
    this.list.replace(this.rows.filter((each) => each !== row));
  }

  override updateValue(values: Values, restored: boolean): void {
    const rows = this.rowsIn(values, restored);
    if (rows) this.list.replace(rows.map((row) => this.row(row)));
  }

  /** Rows that the field begins with come back only for whoever goes on filling in the form. */
  override takeAsEntered(values: Values): void {
    const rows = valueIn(values, this.name);
    if (isArray(rows) && !rows.length) this.list.replace([]);
  }

  /** What the user deletes does not come back when the field is hidden and shown again. */
  override appear(): void {
    if (this.hasAppeared || this.isHidden) return;
    this.hasAppeared = true;
    if (!this.isRef && !this.rows.length) this.addProposedRows();
  }

  /** For a field in which nothing was entered before. */
  protected addProposedRows(): void {
    return;
  }

  /** A row that the user adds, that was stored, or that a data task brings. */
  protected abstract row(values: Values): ControlGroup;

  protected override submittedRow(values: Values): ControlGroup {
    return this.row(values);
  }

  protected override firstRows(): ControlGroup[] {
    return [];
  }

  /** What is to be taken over; nothing when there is none. */
  protected rowsIn(values: Values, _restored: boolean): Values[] | undefined {
    const rows = valueIn(values, this.name);
    return isArray(rows) && rows.length && !this.isOwn(rows) ? rows.filter(isDict) : undefined;
  }

  /** A data task hands each field the whole form, its own rows included: taken as new ones, they would double. */
  protected isOwn(rows: unknown): boolean {
    return JSON.stringify(rows) === JSON.stringify(this.list.raw());
  }
}
