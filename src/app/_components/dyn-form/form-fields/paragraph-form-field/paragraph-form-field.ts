import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField } from '../../../../_services/form-engine/abstract-form-field';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

/** Shows its default, which is sent, too. */
export class ParagraphFormField extends AbstractFormField {
  readonly align: string | undefined;

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.align = element.attribute('align');
  }
}
