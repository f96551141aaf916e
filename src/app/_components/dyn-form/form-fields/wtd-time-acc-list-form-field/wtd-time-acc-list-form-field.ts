/*
 * Turns the flat rows of a data task into a list of group rows, each followed by its details, then
 * the sums, then the amounts that the user adds. This order is a contract: restoring and showing
 * submitted values both find their rows by counting from the end. The attributes of the form fix
 * columns, sums and amounts once, in the constructor. A reply rebuilds the report around the same
 * sum and amount controls, so what was typed survives.
 */
import { signal } from '@angular/core';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Column, fixedColumns } from '../../../../_services/form-engine/column';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { evaluateSum } from '../../../../_services/form-engine/controls/formula';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import { toAmount } from '../../../../_util/functions/to-amount';
import { dictsIn, isArray, isDict, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';

/** What the data task brings, whatever the field is called. */
const REPLY = 'wtdtimeacclist';

interface Sum {
  readonly name: string;
  readonly label: string;
  /** "number" or "decimal"; anything else is a span of time. */
  readonly type: string;
  /**
   * Created once and wrapped in a new group for every reply, so its holder keeps the live control.
   */
  readonly control: Control<number>;
}

interface ExtraField {
  readonly label: string;
  readonly placeholder: string | undefined;
  /** "number" or "decimal" for the keyboard. */
  readonly type: string;
  readonly control: Control<unknown>;
  /**
   * The one row in the list that holds this control; the same object is put back with every reply.
   */
  readonly group: ControlGroup;
}

/** A report of working times in groups, with sums and a few amounts that the user adds. */
export class WtdTimeAccListFormField extends RowsFormField {
  /** First those of the groups, then those of the rows in them. */
  readonly columns: readonly Column[];
  readonly sums: readonly Sum[];
  readonly extraFields: readonly ExtraField[];
  /** Groups and their rows, without sums and what the user adds. */
  readonly entries = signal<readonly ControlGroup[]>([]);

  private readonly groupColumns: readonly Column[];
  /**
   * Names of the detail values in the reply; in the form they get names by position.
   */
  private readonly details: readonly string[];
  /**
   * Marks group rows by identity, and weakly, so replaced rows can be freed.
   */
  private readonly groupEntries = new WeakSet<ControlGroup>();

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    // Alignments and sum types may be missing; without any of these five the form fails to open.
    for (const name of ['fieldNames', 'fieldTypes', 'fieldLabels', 'sumFieldNames', 'sumFieldLabels'])
      if (element.attribute(name) === undefined)
        throw new Error(`The list of times "${this.name}" lacks the attribute "${name}"`);
    const names = splitGrouped(element.list('fieldNames'));
    // Alignments carry the same two markers as the names and are split alike, so positions match
    // within each part. Types and labels have no markers and serve the grouped names only.
    const alignments = splitGrouped(element.list('fieldAlignments'));
    const types = element.list('fieldTypes');
    const labels = element.list('fieldLabels');
    this.details = names.others;
    this.columns = fixedColumns([
      ...names.grouped.map(
        (name, index) =>
          [name, types[index] ?? '', labels[index] ?? '', alignments.grouped[index] ?? ''] as const,
      ),
      ...names.others.map(
        (_name, index) => [detailName(index), '', '', alignments.others[index] ?? ''] as const,
      ),
    ]);
    // Relies on the grouped columns having been put first.
    this.groupColumns = this.columns.slice(0, names.grouped.length);
    const sumNames = element.list('sumFieldNames');
    const sumTypes = element.list('sumFieldTypes');
    // The labels decide how many sums there are; a label without a name gets an empty one.
    this.sums = element.list('sumFieldLabels').map((label, index) => ({
      name: sumNames[index] ?? '',
      label,
      type: sumTypes[index] ?? '',
      control: new Control(0),
    }));
    this.extraFields = readExtraFields(element);
  }

  isGroupEntry(row: ControlGroup): boolean {
    return this.groupEntries.has(row);
  }

  /** Rows come from the data task alone. What the user has typed comes back from the storage. */
  override updateValue(values: Values, restored: boolean): void {
    const stored = valueIn(values, this.name);
    // Amounts are the last rows, so with two of them the stored rows at -2 and -1 are taken,
    // however long the old report was.
    if (restored && isArray(stored))
      this.extraFields.forEach(({ group }, index) => group.patch(stored.at(index - this.extraFields.length)));
    const reply = valueIn(values, REPLY);
    // Without a reply the present rows stay.
    if (!isDict(reply)) return;
    this.show(dictsIn(valueIn(reply, REPLY)));
  }

  /** Rows and sums as they were seen: the data task does not run again for what is only shown. */
  override makeRoomFor(submitted: Values): void {
    // Must come first, because the rows counted next are those made for the submitted values. Of 9
    // rows with 2 sums and 2 amounts, the first 5 are the report.
    super.makeRoomFor(submitted);
    const end = this.rows.length - this.extraFields.length - this.sums.length;
    if (end < 0) return;
    const entries = this.rows.slice(0, end);
    // These rows were not built here from a reply, so groups are recognised by having a control of
    // a group column.
    for (const entry of entries)
      if (this.groupColumns.some(({ name }) => entry.get(name))) this.groupEntries.add(entry);
    this.sums.forEach(({ name, control }, index) =>
      control.set(toAmount(this.rows[end + index]?.valueAt(`sum${name}`)) ?? 0),
    );
    this.entries.set(entries);
  }

  protected override firstRows(): ControlGroup[] {
    return this.extraFields.map(({ group }) => group);
  }

  private show(rows: readonly Values[]): void {
    // A row begins a group when its id differs from the row before. Rows of one group must
    // therefore be adjacent: ids 1, 1, 2 give two groups, but 1, 2, 1 give three.
    const firstRows = rows.filter(
      (row, index) => valueIn(row, 'id') !== valueIn(rows[index - 1] ?? {}, 'id'),
    );
    const isFirst = new Set(firstRows);
    // The row that begins a group appears twice, as the group and as its first detail.
    const entries = rows.flatMap((row) => [
      ...(isFirst.has(row) ? [this.generateWtdTimeAccListEntryGroup(row)] : []),
      this.generateWtdTimeAccListEntryDetail(row),
    ]);
    // Group amounts are repeated in every row of a group, so only its first row is added.
    for (const { name, control } of this.sums)
      control.set(
        evaluateSum(
          firstRows.map((row) => this.amountOf(valueIn(row, name))),
          1e6,
        ),
      );
    this.entries.set(entries);
    const sums = this.sums.map(({ name, control }) => new ControlGroup([[`sum${name}`, control]]));
    this.list.replace([...entries, ...sums, ...this.firstRows()]);
  }

  private generateWtdTimeAccListEntryGroup(row: Values): ControlGroup {
    const group = new ControlGroup(
      this.groupColumns.map(({ name }): NamedControl => [name, new Control(valueIn(row, name))]),
    );
    this.groupEntries.add(group);
    return group;
  }

  /**
   * Empty values and 0 become empty text, so an end of 0 is shown as nothing.
   */
  private generateWtdTimeAccListEntryDetail(row: Values): ControlGroup {
    return new ControlGroup(
      this.details.map((name, index): NamedControl => [
        detailName(index),
        new Control(valueIn(row, name) || ''),
      ]),
    );
  }

  /**
   * Numbers count as they are and text is read as a span, so "-1:30" gives -1.5. What cannot be
   * read is logged and adds 0, which keeps the sum from becoming NaN.
   */
  private amountOf(value: unknown): number {
    const amount = typeof value === 'number' ? value : this.timeSpanToNumber(toText(value));
    if (!Number.isNaN(amount)) return amount;
    this.context.logger.warn('WtdTimeAccListFormField', '- no amount to add:', value);
    return 0;
  }
}

/**
 * Positions 0 and 1 give sub_10 and sub_11. Submitted values use these names, too.
 */
function detailName(index: number): string {
  return `sub_1${index}`;
}

/** The names between "#startgrouped" and "#endgrouped", and the others. */
function splitGrouped(names: readonly string[]): { grouped: string[]; others: string[] } {
  const split = { grouped: [] as string[], others: [] as string[] };
  // Names before the first marker belong to the others.
  let isGrouped = false;
  for (const name of names)
    if (name === '#startgrouped' || name === '#endgrouped') isGrouped = name === '#startgrouped';
    else split[isGrouped ? 'grouped' : 'others'].push(name);
  return split;
}

function readExtraFields(element: XmlElement): ExtraField[] {
  const read = (ending: string) => element.list(`enableExtraField${ending}`);
  const labels = read('Labels');
  const [types, required, placeholders] = [read('Types'), read('Required'), read('Placeholders')];
  // The lists are matched by position. Without labels there are no extra fields at all, even if
  // names are given.
  return (labels.length ? read('Names') : []).map((name, index) => {
    const control = new Control<unknown>(undefined, required[index] === 'true' ? [notEmpty] : []);
    return {
      control,
      group: new ControlGroup([[name, control]]),
      label: labels[index] ?? '',
      placeholder: placeholders[index],
      type: types[index] ?? '',
    };
  });
}
