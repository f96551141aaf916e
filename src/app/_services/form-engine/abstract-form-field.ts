import { computed } from '@angular/core';
import { Subject } from 'rxjs';
import type { KEZObject } from '../../_model/kez-object';
import type { BadgesService } from '../badges/badges.service';
import { equals } from '../../_util/functions/equals';
import { TimeUtils } from '../../_util/functions/time-utils';
import { isString, isValueSet, toText } from '../../_util/functions/values';
import type { XmlElement } from '../../_util/functions/xml-element';
import { answered, notEmpty } from './controls/checks';
import { Check, Control } from './controls/control';
import { ControlGroup } from './controls/control-group';
import { ControlNode, valueIn, Values } from './controls/control-node';
import { evaluateFormula } from './controls/formula';
import type { FieldContext } from './field-context';
import { readScanConfig, ScanConfig } from './scan-config';

export interface FieldEvent {
  type: string;
  params: unknown;
}

export type NamedControl = readonly [name: string, control: ControlNode];

/** Changes an operand before it is calculated with, such as a time into hours. */
export type OperandTransform = (value: unknown, name: string) => unknown;

/**
 * A field of a form: what its definition says, its controls, its checks and what it does when the form is saved or sent.
 * Each type of field extends it; this class itself is a field of one value.
 *
 * `required`, `label`, `shouldBeHidden`, `shouldBeReadOnly` and all checks only read, so that a `computed` around them
 * follows what they depend on. Nothing subscribes to values.
 */
export class AbstractFormField {
  readonly name: string;
  readonly type: string;
  /** The resolved default; the empty text when there is none. */
  readonly defValue: unknown;
  /** The default is a value of another form, "#form.REPORT.remark". */
  readonly isRef: boolean;
  /** What the submitted value does beside being sent. */
  readonly bindTo: string | undefined;
  /** The value is the number that the back end gives the form. */
  readonly isManualNextNumberRangeValue: boolean;
  readonly clearOnFocus: boolean;
  /** The repeating group to which the field belongs. */
  readonly parentViewId: string | undefined;
  readonly requiredIf: string | undefined;
  readonly requiredIfNot: string | undefined;
  readonly hiddenIf: string | undefined;
  readonly hiddenIfNot: string | undefined;
  readonly readOnlyIf: string | undefined;
  readonly readOnlyIfNot: string | undefined;
  /** In pixels, like `topMargin`. */
  readonly labelSize: string | undefined;
  readonly topMargin: string | undefined;
  readonly colorClass: string | undefined;
  readonly postProcess: boolean;
  /** Stays in sight while the form is scrolled. */
  readonly sticky: boolean;
  readonly previewHidden: boolean;
  readonly previewOnly: boolean;
  readonly formularEquation: string | undefined;
  readonly formularEquationFields: readonly string[];
  readonly formularEquationMagnitude: number;
  /** The field with the highest is offered a scanned code first. */
  readonly eventPriority: number;
  readonly scanConfigs: readonly ScanConfig[] | undefined;

  /** Never editable, unless a condition decides. */
  readOnly: boolean;
  /** There once `generateFormControl` has run. */
  control: Control | undefined;
  /** What the form held when it was last submitted, while that is being changed: the device has booked it. */
  booked: Values | undefined;
  /** Proposes what the device knows, such as ordered goods. That may be out of date in a form that was only looked at. */
  readonly beginsAnew: boolean = false;
  readonly childFormFields: AbstractFormField[] = [];
  /** Has the field in one of its repetitions. */
  repeatedBy: AbstractFormField | undefined;
  /** From the field's view to the form. */
  readonly eventEmitter = new Subject<FieldEvent>();

  /** What the form held when it was left, until its formulas are set up. */
  private restored: Values | undefined;
  protected readonly labelText: string;
  /** Whatever else the form says. */
  protected isAlwaysRequired: boolean;

  constructor(
    readonly element: XmlElement,
    protected readonly context: FieldContext,
    /** Further values of the field are stored under its name with these endings. */
    readonly namePostfixes?: readonly string[],
  ) {
    this.defValue = element.value('defValue') || '';
    this.isRef = element.flag('isRef');
    this.name = element.attribute('name') ?? '';
    this.labelText = element.attribute('label') ?? '';
    this.type = element.attribute('type') ?? '';
    this.bindTo = element.attribute('bindTo');
    this.isManualNextNumberRangeValue = element.flag('isManualNextNumberRangeValue');
    this.isAlwaysRequired = element.flag('required');
    this.readOnly = element.flag('readOnly');
    this.clearOnFocus = element.flag('clearOnFocus');
    this.parentViewId = element.attribute('parentViewId');
    this.requiredIf = element.attribute('requiredIf');
    this.requiredIfNot = element.attribute('requiredIfNot');
    this.labelSize = element.attribute('labelSize');
    this.topMargin = element.attribute('topMargin');
    this.colorClass = element.attribute('colorClass');
    this.hiddenIf = element.attribute('hiddenIf');
    this.hiddenIfNot = element.attribute('hiddenIfNot');
    this.readOnlyIf = element.attribute('readOnlyIf');
    this.readOnlyIfNot = element.attribute('readOnlyIfNot');
    this.postProcess = element.flag('postProcess', true);
    this.sticky = element.flag('sticky');
    this.previewHidden = element.flag('previewHidden');
    this.previewOnly = element.flag('previewOnly');
    this.formularEquation = element.attribute('formularEquation');
    this.formularEquationFields = element.list('formularEquationFields');
    this.formularEquationMagnitude = element.number('formularEquationMagnitude', 100);
    this.eventPriority = element.number('eventPriority', 0);
    const scanConfigs = element.children('scanConfig').map(readScanConfig);
    this.scanConfigs = scanConfigs.length ? scanConfigs : undefined;
  }

  get object(): KEZObject {
    return this.context.object;
  }

  get hasLabel(): boolean {
    return this.labelText !== '';
  }

  /** Empty for a value of another form, which comes like a stored one. */
  protected get initialValue(): unknown {
    return this.isRef ? '' : this.defValue;
  }

  /** With a star while the field is required. */
  get label(): string | undefined {
    if (!this.hasLabel) return undefined;
    return this.required ? `${this.labelText} *` : this.labelText;
  }

  /** A condition asks for an answer only until there is one, and goes before the fixed setting. */
  get required(): boolean {
    const { control } = this;
    if (!control) return this.isAlwaysRequired;
    return (
      this.isUnmet(control, this.requiredIfNot, false) ??
      this.isUnmet(control, this.requiredIf, true) ??
      this.isAlwaysRequired
    );
  }

  /** Makes the field's controls under the names by which they are stored and sent. */
  generateFormControl(): NamedControl[] {
    this.control = new Control(this.initialValue, this.generateValidators());
    return this.getFormControls();
  }

  getFormControls(): NamedControl[] {
    return this.control ? [[this.name, this.control]] : [];
  }

  generateValidators(): Check[] {
    if (this.meets(this.readOnlyIf) === true || this.meets(this.readOnlyIfNot) === false)
      this.readOnly = true;
    return [
      ...(this.isAlwaysRequired ? [notEmpty] : []),
      ...(this.requiredIf ? [this.conditionallyRequiredValidator()] : []),
      ...(this.requiredIfNot ? [this.conditionallyNotRequiredValidator()] : []),
    ];
  }

  addChildFormField(field: AbstractFormField): void {
    this.childFormFields.push(field);
  }

  addChildFormFields(fields: readonly AbstractFormField[]): void {
    this.childFormFields.push(...fields);
  }

  /** Whether the stored values hold something that goes back into the field. */
  isStored(values: Values): boolean {
    return ['', ...(this.namePostfixes ?? [])].some((ending) => Boolean(valueIn(values, this.name + ending)));
  }

  /** @param restored the values are those that the user left, not those of a data task */
  updateValue(values: Values, restored: boolean): void {
    if (restored) this.restored = values;
    this.control?.set(valueIn(values, this.name));
  }

  /** After `updateValue`, when the form is only summed up, checked or sent: then all of it counts as it was entered. */
  takeAsEntered(_values: Values): void {
    return;
  }

  /** Before values are shown that nobody changes there: those of a submitted form, or of the summary. */
  makeRoomFor(_submitted: Values): void {
    return;
  }

  /** When all fields have their values: the place to `follow` those of others. */
  formSetupFinished(group: ControlNode | undefined = this.control?.parent): void {
    const result = group instanceof ControlGroup ? group.get(this.name) : undefined;
    if (!(group instanceof ControlGroup) || !(result instanceof Control)) return;
    this.generateFormularForFormGroup(
      group,
      result,
      this.formularEquation,
      this.formularEquationFields,
      this.formularEquationMagnitude,
      undefined,
      this.isRestoredFor(group),
    );
    this.restored = undefined;
  }

  /** The user may change the form from now on. One that is only shown, checked or sent stays as it is stored. */
  startEditing(): void {
    return;
  }

  /**
   * From `startEditing` on, and again whenever the field's view comes up: the place for values that nobody may send unseen.
   * A condition may hide the field (`isHidden`).
   */
  appear(): void {
    return;
  }

  /** Whether the submitted form keeps the back end from distributing it. May be asked more than once. */
  shouldAbortDistribution(): boolean {
    return false;
  }

  /** Whether the form must be filled in before the delivery to which it belongs can be finished. */
  isRequiredAsDependentForm(): boolean {
    return false;
  }

  /** What the form holds now is on the device's storage. */
  async saved(): Promise<void> {
    return;
  }

  /** After each save of the form. */
  async updateBadgeService(_object: KEZObject, _badges: BadgesService): Promise<void> {
    return;
  }

  /** Before the form is sent. A failure stops the submission. */
  async onPreSend(): Promise<void> {
    return;
  }

  /** "positions" for "sysarpositions": the stem of the names of further values. */
  getNameWithoutSysPrefix(): string {
    return this.name.replace(/^(sysar|sysobj)/, '');
  }

  timeSpanToNumber(text: string | undefined): number {
    return TimeUtils.timespanToNumber(text);
  }

  numberToTimespan(hours: number): string {
    return TimeUtils.numberToTimespan(hours);
  }

  conditionallyRequiredValidator(condition = this.requiredIf): Check {
    return (control) => (this.isUnmet(control, condition, true) ? { required: true } : undefined);
  }

  conditionallyNotRequiredValidator(condition = this.requiredIfNot): Check {
    return (control) => (this.isUnmet(control, condition, false) ? { required: true } : undefined);
  }

  /** An answer is required while the other control has one. */
  customRequiredIfValidator(other: Control | undefined): Check {
    return (control) => (other && isAnswer(other.value) ? answered(control) : undefined);
  }

  customRequiredIfNotValidator(other: Control | undefined): Check {
    return (control) => (other && !isAnswer(other.value) ? answered(control) : undefined);
  }

  /** @param group holds the field's controls: the whole form, or one repetition */
  shouldBeHidden(group: ControlNode, isPreview = false): boolean {
    if (isPreview && this.previewHidden) return true;
    const isSet = (value: unknown) => Boolean(value) && value !== 'false';
    return this.decide(group, this.hiddenIf, this.hiddenIfNot, isSet) ?? false;
  }

  shouldBeReadOnly(group: ControlNode): boolean {
    return this.decide(group, this.readOnlyIf, this.readOnlyIfNot, Boolean) ?? this.readOnly;
  }

  isZivadOerviceCondition(condition: unknown): condition is string {
    return isString(condition) && condition.startsWith('$');
  }

  /**
   * Lets a control follow an equation over others of its group.
   * @param keepsValue the control's value stays until an operand changes: the user may have typed it over the result
   */
  generateFormularForFormGroup(
    group: ControlGroup,
    result: Control,
    equation: string | undefined,
    operandNames: readonly string[],
    magnitude: number,
    transform: OperandTransform = (value) => value,
    keepsValue = false,
  ): void {
    if (!equation || !operandNames.length) return;
    // An operand that is calculated, too, takes its formula later: as long as it has the same value, that is no change.
    const operands = computed(
      () => operandNames.map((name) => asOperand(transform(group.valueAt(name), name))),
      { equal: equals },
    );
    result.follow(() => evaluateFormula(equation, operands(), magnitude), keepsValue);
  }

  /** Whether the result that was left belongs to the operands as they are: a data task may have changed them. */
  private isRestoredFor(group: ControlGroup): boolean {
    const { restored } = this;
    if (!restored || !valueIn(restored, this.name)) return false;
    return this.formularEquationFields.every(
      (name) => asOperand(group.valueAt(name)) === asOperand(valueIn(restored, name)),
    );
  }

  /** By a condition, as things are now, also with the repeating group around it. */
  protected get isHidden(): boolean {
    const group = this.getFormControls()[0]?.[1].parent;
    return (group !== undefined && this.shouldBeHidden(group)) || this.repeatedBy?.isHidden === true;
  }

  /** Nothing when the condition names no control, or the control has no place in a form yet. */
  private isUnmet(control: Control, condition: string | undefined, expected: boolean): boolean | undefined {
    if (!condition || !control.parent) return undefined;
    const form = control.root;
    let applies: boolean;
    if (this.isZivadOerviceCondition(condition)) {
      const [path = '', ...rest] = condition.slice(1).split('=');
      if (rest.length > 1 || (rest.length && !form.get(path))) return undefined;
      applies = this.context.zivadOervice.evaluate(condition, form) === true;
    } else {
      if (!form.get(condition)) return undefined;
      applies = isAnswer(form.valueAt(condition));
    }
    return applies === expected && answered(control) !== undefined;
  }

  private decide(
    group: ControlNode,
    condition: string | undefined,
    opposite: string | undefined,
    isSet: (value: unknown) => boolean,
  ): boolean | undefined {
    const holds = (text: string) =>
      this.isZivadOerviceCondition(text)
        ? this.context.zivadOervice.evaluate(text, group) === true
        : isSet(group.valueAt(text));
    if (condition) return holds(condition);
    return opposite ? !holds(opposite) : undefined;
  }

  /** Without a form to look at; nothing for what is no "$" condition. */
  private meets(condition: string | undefined): boolean | undefined {
    return this.isZivadOerviceCondition(condition)
      ? this.context.zivadOervice.evaluate(condition) === true
      : undefined;
  }
}

/** As it stands in the equation. */
function asOperand(value: unknown): string {
  return toText(value) || '0';
}

/** 0 counts as an answer, false does not. */
function isAnswer(value: unknown): boolean {
  return isValueSet(value) && value !== false;
}
