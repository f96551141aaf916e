import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

/** A bar between parts of a form, or only the space. */
export class SeparatorFormField extends AbstractFormField {
  /** A colour of the theme. */
  readonly color: string;
  readonly visible: boolean;
  /** In pixels, like `space.below`. */
  readonly space: { readonly above: number; readonly below: number };

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.color = element.attribute('color') ?? 'light';
    this.visible = this.color !== '#transparent';
    this.space = { above: element.number('topMargin', 16), below: element.number('bottomMargin', 16) };
  }

  override generateFormControl(): NamedControl[] {
    return [];
  }
}
