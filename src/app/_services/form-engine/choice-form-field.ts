import { isString, isValueSet, toText } from '../../_util/functions/values';
import type { XmlElement } from '../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from './abstract-form-field';
import { Control } from './controls/control';
import { valueIn, Values } from './controls/control-node';
import type { FieldContext } from './field-context';

export interface FieldOption {
  label: string;
  value: unknown;
}

/**
 * A field whose value is one of a list. The text of the chosen option is stored beside it: whoever reads the form later
 * may have another list.
 */
export abstract class ChoiceFormField extends AbstractFormField {
  abstract readonly options: readonly FieldOption[];
  readonly labelControl = new Control<unknown>(undefined);

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly labelSuffix: string,
  ) {
    super(element, context);
  }

  get labelName(): string {
    return this.name + this.labelSuffix;
  }

  override generateFormControl(): NamedControl[] {
    const controls = super.generateFormControl();
    this.labelControl.follow(() => this.getOptionLabelForValue(this.control?.value));
    return controls;
  }

  override getFormControls(): NamedControl[] {
    return [...super.getFormControls(), [this.labelName, this.labelControl]];
  }

  /** The stored text stays until another option is chosen. */
  override updateValue(values: Values, _restored: boolean): void {
    const value = valueIn(values, this.name);
    if (isValueSet(value)) this.control?.set(value);
    const label = valueIn(values, this.labelName);
    if (isString(label) && label) this.labelControl.set(label);
  }

  /** A number and its digits are different values. */
  getOptionLabelForValue(value: unknown): string | undefined {
    return this.options.find((option) => option.value === value)?.label;
  }
}

/** The `option` elements of a definition. */
export function readOptions(element: XmlElement): FieldOption[] {
  return element.children('option').map((option) => {
    const value = option.value('value') ?? '';
    return { value, label: option.attribute('label') ?? toText(value) };
  });
}
