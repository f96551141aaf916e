import type { DefaultColumn } from '../../../../_services/form-engine/column';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { isArray, isDict } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { ReportedRowsFormField } from '../catalogue/reported-rows-form-field';

const COLUMNS: readonly DefaultColumn[] = [
  ['psid', 'hidden', 'ArbeitsgangId'],
  ['processstep', 'readonly', 'Arbeitsgänge', 'left'],
  ['amount', 'number', 'Menge', 'right'],
  ['unit', 'text', '', 'left'],
];

/** The steps of work that were carried out. Nothing in it must be filled in. */
export class ProcessStepFormField extends ReportedRowsFormField {
  protected override readonly names = { id: 'psid', label: 'processstep' };
  private hasTakenRows = false;

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context, COLUMNS);
  }

  /** Only the first list counts, also a stored one without rows. */
  override updateValue(values: Values, restored: boolean): void {
    const rows = valueIn(values, this.name);
    if (!isArray(rows) || this.hasTakenRows || (!restored && this.isOwn(rows))) return;
    this.hasTakenRows = true;
    this.list.push(...rows.filter(isDict).map((row) => this.row(this.known(row))));
  }
}
