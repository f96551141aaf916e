import type { KEZObject } from '../../../../_model/kez-object';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Column, DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { Check, Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { SearchableAbstractFormField } from '../../../../_services/form-engine/searchable-abstract-form-field';
import { isValueSet } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { Choice } from '../../rows/table-rules';

/** A field whose rows the user picks from a list of the company, such as the articles. */
export abstract class CatalogueRowsFormField extends SearchableAbstractFormField {
  readonly columns: readonly Column[];
  readonly autoRefocus = this.element.attribute('autoRefocus') === 'true';
  /** The user adds empty rows and types everything. */
  readonly manualInput: boolean = false;
  /** The columns with the id and the name of what was picked. */
  protected readonly names: { readonly id: string; readonly label?: string } = {
    id: 'matid',
    label: 'material',
  };
  /** What stored rows hold beside their columns. */
  protected readonly furtherNames: readonly string[] = ['kezid'];
  private checks: Check[] | undefined;

  constructor(element: XmlElement, context: FieldContext, defaults: readonly DefaultColumn[] = []) {
    super(element, context);
    this.columns = readColumns(element, defaults);
  }

  /**
   * Adds a row for what was picked, or one that the user fills in.
   * @param choice the first of what its columns offer
   */
  addPicked(object?: KEZObject, choice?: Choice): ControlGroup {
    return this.add(this.firstValues(object, choice));
  }

  protected firstValues(object?: KEZObject, choice?: Choice): Values {
    const cell = (column: Column): unknown => {
      if (column.name === this.names.id) return object?.id.kezId ?? null;
      if (column.name === this.names.label) return object?.label ?? null;
      return this.firstValue(column, object, choice) ?? null;
    };
    const cells = this.columns.map((column) => [column.name, cell(column)] as const);
    return { kezid: object?.id.kezId ?? null, ...Object.fromEntries(cells) };
  }

  protected abstract firstValue(
    column: Column,
    object: KEZObject | undefined,
    choice: Choice | undefined,
  ): unknown;

  protected override row(values: Values): ControlGroup {
    const names = new Set(this.columns.map(({ name }) => name));
    const others = Object.entries(values).filter(([name]) => !names.has(name));
    return new ControlGroup([
      ...others.map(([name, value]): NamedControl => [name, new Control(value)]),
      ...this.columns.map((column): NamedControl => {
        const checks = this.isRef ? [] : this.checksOf(column);
        return [column.name, new Control(valueIn(values, column.name), checks)];
      }),
    ]);
  }

  protected override rowsIn(values: Values, restored: boolean): Values[] | undefined {
    return super.rowsIn(values, restored)?.map((row) => this.known(row));
  }

  /** The same for new and for stored rows: a row that was valid must not block the form once it is opened again. */
  protected checksOf(_column: Column): Check[] {
    return [];
  }

  /** What the definition asks of the field holds for each of its cells. */
  protected fieldChecks(): Check[] {
    return (this.checks ??= this.generateValidators());
  }

  protected known(row: Values): Values {
    const columns = new Set(this.columns.map(({ name }) => name));
    // 0 is the code of a reason, but no article's number.
    const isKnown = (name: string, value: unknown) =>
      this.furtherNames.includes(name) && isValueSet(value) && (name !== 'kezid' || value !== 0);
    return Object.fromEntries(
      Object.entries(row).filter(([name, value]) => columns.has(name) || isKnown(name, value)),
    );
  }
}
