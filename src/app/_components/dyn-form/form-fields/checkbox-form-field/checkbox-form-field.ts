/*
 * Holds a yes or no answer in one control and the text beside it in another, stored under the
 * field's name with a suffix. The label control exists from construction on, the box only once
 * generateFormControl has run, which is why it is read with a question mark elsewhere. Both are
 * handed to the form together and written together by updateValue.
 */
import { isString } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { mustBeTrue } from '../../../../_services/form-engine/controls/checks';
import { Control } from '../../../../_services/form-engine/controls/control';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

export const CHECKBOXFORMFIELD_LABEL_SUFFIX = '_label';

/** Yes or no, with the text that was ticked. */
export class CheckboxFormField extends AbstractFormField {
  /** The user writes the text beside the box. */
  readonly freeLabel: boolean;
  readonly freeLabelPlaceholder: string | undefined;
  readonly freeLabelPlaceholderTranslate: boolean;
  readonly abortsDistribution: boolean;
  /** Else the unticked box does. */
  readonly abortsIfChecked: boolean;
  readonly labelControl: Control;

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.freeLabel = element.flag('freeLabel');
    this.freeLabelPlaceholder = element.attribute('freeLabelPlaceholder');
    this.freeLabelPlaceholderTranslate = element.flag('freeLabelPlaceholderTranslate');
    this.abortsDistribution = element.flag('abortsDistribution');
    this.abortsIfChecked = element.flag('abortsIfChecked');
    // The text is checked only where the user can edit it; a fixed label could not be corrected.
    this.labelControl = new Control<unknown>(
      this.label ?? '',
      this.freeLabel ? this.generateValidators() : [],
    );
  }

  get labelName(): string {
    return this.name + CHECKBOXFORMFIELD_LABEL_SUFFIX;
  }

  override generateFormControl(): NamedControl[] {
    const checks = this.generateValidators();
    // False is an answer too, so a box that is always required gets the additional check that it
    // is ticked.
    this.control = new Control<unknown>(
      this.element.flag('defValue'),
      this.isAlwaysRequired ? [...checks, mustBeTrue] : checks,
    );
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [...super.getFormControls(), [this.labelName, this.labelControl]];
  }

  /** An unticked box goes before a default that ticks it. */
  override isStored(values: Values): boolean {
    return valueIn(values, this.name) === false || super.isStored(values);
  }

  override updateValue(values: Values): void {
    const value = valueIn(values, this.name);
    // Anything but true or 1 unticks the box, also a missing value, whatever the default says. The
    // label below keeps its text unless a new one is given.
    this.control?.set(value === true || value === 1);
    const label = valueIn(values, this.labelName);
    if (isString(label)) this.labelControl.set(label);
  }

  override shouldAbortDistribution(): boolean {
    // With abortsIfChecked off, an unticked box gives false === false and aborts. A missing
    // control counts as unticked.
    return this.abortsDistribution && (this.control?.value === true) === this.abortsIfChecked;
  }
}
