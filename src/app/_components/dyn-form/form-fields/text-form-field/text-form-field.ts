import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField } from '../../../../_services/form-engine/abstract-form-field';
import { ControlNode, valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

/** A text or a number that the user types. */
export class TextFormField extends AbstractFormField {
  readonly multiLine: boolean;
  readonly placeholder: string | undefined;
  /** Such as a unit, at the end of the input. */
  readonly suffix: string | undefined;
  readonly align: string | undefined;

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.multiLine = element.flag('multiLine', true);
    this.placeholder = element.attribute('placeholder');
    this.suffix = element.attribute('suffix');
    this.align = element.attribute('align');
  }

  /** Greyed out. */
  shouldBeDisabled(group: ControlNode): boolean {
    return this.shouldBeReadOnly(group);
  }
}

/** Shows its default, which is found anew each time the form is opened, or a value of another form. */
export class ReadOnlyTextFormField extends TextFormField {
  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.readOnly = true;
  }

  override updateValue(values: Values, restored: boolean): void {
    if (!restored || this.isRef) super.updateValue(values, restored);
    // Until its own formula runs, others see by the former result that nothing has changed.
    else if (this.formularEquation) super.updateValue(values, false);
  }

  /** No formula and no data task finds it anew there. */
  override takeAsEntered(values: Values): void {
    if (Object.hasOwn(values, this.name)) this.control?.set(valueIn(values, this.name));
  }

  override shouldBeDisabled(): boolean {
    return false;
  }
}
