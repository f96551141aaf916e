/*
 * Models a table whose rows are control groups, with header and footer groups beside them in one
 * table control. The constructor only reads the definition; `generateFormControl` fills the
 * groups, `updateValue` brings in stored values, and `formSetupFinished` connects the formulas.
 * New row groups start without formulas, so whatever creates rows has to set up their equations
 * afterwards. Footer sums read the current rows each time they are calculated.
 */
import { isArray, isDict, isValueSet } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup, ControlList } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { evaluateSum } from '../../../../_services/form-engine/controls/formula';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import type { CellStyle } from '../../rows/cell-style';
import {
  readColumn,
  readStyle,
  readTemplate,
  TableCellDefinition,
  TableColumnDefinition,
  TableRowTemplate,
  textIn,
} from './table-definition';

/** Their text comes from the definition alone. */
const FIXED_KINDS = new Set<string | undefined>(['label', 'plaintext']);

/** Rows with columns of the definition, of which some are calculated from others. */
export class TableFormField extends AbstractFormField {
  readonly caption: string | undefined;
  readonly captionStyle: CellStyle;
  readonly tableStyle: CellStyle;
  readonly columns: readonly TableColumnDefinition[];
  /** The values of the rows that the definition lists, by their columns. */
  readonly predefinedRows: readonly Values[];
  /** Absent: there are only the rows of the definition. */
  readonly rowTemplate: TableRowTemplate | undefined;

  readonly headerGroup = new ControlGroup();
  /**
   * The validators of the field sit on the list of rows, so a required table asks for at least one
   * row. Initialisers run after the base constructor, hence `generateValidators` can use what that
   * has set.
   */
  readonly rowsArray = new ControlList<ControlGroup>([], this.generateValidators());
  readonly footerGroup = new ControlGroup();
  readonly tableControl = new ControlGroup([
    ['header', this.headerGroup],
    ['rows', this.rowsArray],
    ['footer', this.footerGroup],
  ]);

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    const title = element.child('title');
    this.caption = textIn(title, 'label');
    this.captionStyle = readStyle(title);
    this.tableStyle = { ...readStyle(element), width: textIn(element.child('style'), 'width') };
    const columns = (element.child('colgroup')?.children('col') ?? []).map(readColumn);
    // Without a name a column has no control to hold its values, so it is left out and the loss is
    // logged. A table without any columns is logged too.
    this.columns = columns.filter(({ name }) => name);
    if (!columns.length || this.columns.length < columns.length)
      context.logger.error('TableFormField', '- a table lacks the names of its columns:', this.name);
    this.predefinedRows = element.children('row').map((row) => {
      const cells = row.children('cell');
      // Goes through all columns, the nameless ones included, so that the second cell still
      // belongs to the second column. What falls under an empty name is read by no column.
      const values = columns.map(({ name }, index) => [name, textIn(cells[index], 'value')] as const);
      return Object.fromEntries(values);
    });
    this.rowTemplate = readTemplate(element.child('template'));
  }

  get rows(): readonly ControlGroup[] {
    return this.rowsArray.groups;
  }

  override generateFormControl(): NamedControl[] {
    // Empty rows come after those of the definition: one listed row and four default elements make
    // five.
    const empty = Array.from({ length: this.rowTemplate?.defaultElements ?? 0 }, () => ({}));
    const rows = [...this.predefinedRows, ...empty].map((values) => this.generateRowGroup(values));
    this.rowsArray.replace(rows);
    this.headerGroup.add(this.columns.map(({ name, heading }) => [name, new Control(heading ?? null)]));
    this.footerGroup.add(this.columns.map(({ name, footer }) => [name, generateCellControl(footer)]));
    // What the form asks of the table is that it has rows.
    this.control = this.rowsArray.whole;
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [[this.name, this.tableControl]];
  }

  /**
   * Values that are no dictionary leave the table as it is. The equations are set up last, because
   * the rows may be new and stored totals must give way to calculated ones: a stored total of 99
   * for 1 * 2 becomes 2.
   */
  override updateValue(values: Values, _restored: boolean): void {
    const stored = valueIn(values, this.name);
    if (!isDict(stored)) return;
    this.footerGroup.patch(valueIn(stored, 'footer'));
    const rows = valueIn(stored, 'rows');
    // An entry that is no row becomes an empty one instead of being skipped, so the rows after it
    // keep their places.
    if (isArray(rows)) this.updateRows(rows.map((row) => (isDict(row) ? row : {})));
    this.setupEquations();
  }

  override formSetupFinished(): void {
    this.setupEquations();
  }

  /**
   * Only the formulas of the new row need setting up; the footer sums find it in the list by
   * themselves.
   */
  addNewRow(values: Values = {}): void {
    const row = this.generateRowGroup(values);
    this.setupContentEquations(row);
    this.rowsArray.push(row);
  }

  deleteRow(index: number): void {
    this.rowsArray.remove(index);
  }

  /**
   * With a template the stored rows replace the present ones, however many there are. Without one
   * they are put into the present rows by index, so surplus ones are ignored.
   */
  private updateRows(stored: readonly Values[]): void {
    if (this.rowTemplate) {
      this.rowsArray.replace(stored.map((values) => this.generateRowGroup(values)));
      return;
    }
    const changeable = this.columns.filter(({ content }) => !FIXED_KINDS.has(content.type));
    this.rows.forEach((row, index) => {
      const values = stored[index] ?? {};
      for (const { name } of changeable)
        if (Object.hasOwn(values, name)) row.get(name)?.patch(valueIn(values, name));
    });
  }

  /**
   * Each column gets a control, with null where the values have nothing for it. Names that belong
   * to no column are dropped.
   */
  private generateRowGroup(values: Values): ControlGroup {
    return new ControlGroup(
      this.columns.map(({ name, content }) => [name, generateCellControl(content, valueIn(values, name))]),
    );
  }

  private setupEquations(): void {
    for (const row of this.rows) this.setupContentEquations(row);
    for (const { name, footer } of this.columns) {
      const sum = footer.type === 'sum' ? this.footerGroup.get(name) : undefined;
      if (sum instanceof Control)
        sum.follow(() =>
          evaluateSum(
            this.rows.map((row) => row.valueAt(name)),
            footer.formular.equationMagnitude,
          ),
        );
    }
  }

  /**
   * Hands each calculated cell to the base class with its own row, so "{1}" stands for a value of
   * the same row.
   */
  private setupContentEquations(row: ControlGroup): void {
    for (const { name, content } of this.columns) {
      const result = content.type === 'formular' ? row.get(name) : undefined;
      const { equation, equationFields, equationMagnitude } = content.formular;
      if (result instanceof Control)
        this.generateFormularForFormGroup(row, result, equation, equationFields, equationMagnitude);
    }
  }
}

/**
 * A label takes its text from the definition whatever value is given. Labels and plain texts are
 * never required, since the user could not fill them in and the form would stay invalid.
 */
function generateCellControl({ type, label, required }: TableCellDefinition, value?: unknown): Control {
  const initial = type === 'label' ? label : value;
  return new Control<unknown>(
    isValueSet(initial) ? initial : null,
    required && !FIXED_KINDS.has(type) ? [notEmpty] : [],
  );
}
