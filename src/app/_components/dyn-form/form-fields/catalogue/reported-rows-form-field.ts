import type { KEZObject } from '../../../../_model/kez-object';
import type { Column, DefaultColumn } from '../../../../_services/form-engine/column';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { isDict } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { Choice } from '../../rows/table-rules';
import { CatalogueRowsFormField } from './catalogue-rows-form-field';

/** What was used or done: a row for each article or step of work, with its amount and who it was. */
export abstract class ReportedRowsFormField extends CatalogueRowsFormField {
  override readonly manualInput: boolean = this.element.attribute('manualInput') === 'true';
  readonly showPreviewHeader = this.element.flag('showPreviewHeader');
  /** The definition writes their widths in twelfths. */
  readonly previewColumns: readonly Column[];

  constructor(element: XmlElement, context: FieldContext, defaults: readonly DefaultColumn[]) {
    super(element, context, defaults);
    const sizes = element.list('fieldPreviewSize');
    this.previewColumns = this.columns.map((column) => {
      const twelfths = Number(sizes[column.index] || 1);
      return { ...column, width: sizes.length ? `${(twelfths * 100) / 12}%` : undefined };
    });
  }

  protected firstValue({ name, type }: Column, object?: KEZObject, employee?: Choice): unknown {
    if (name === 'amount') return this.defValue;
    if (employee && type === 'selectemployee') return employee.value;
    if (employee && type === 'hiddenemployeelabel') return employee.label;
    return ownValue(object, name) ?? '';
  }
}

/** Such as the unit of an article; not what only the server's record holds. */
function ownValue(object: KEZObject | undefined, name: string): unknown {
  const value: unknown = object && Object.hasOwn(object, name) ? Reflect.get(object, name) : undefined;
  return isDict(value) ? undefined : value;
}
