import { isArray, isDict, isObject } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlList } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { startEditing, takeAsEntered } from '../../../../_services/form-engine/form-group';
import { Repetition } from './repetition';

/** Fields that the user fills in as often as needed. They stand after the group in the form and name it. */
export class DynamicElementsFormField extends AbstractFormField {
  /** Only for what the user adds: a stored form may hold more. */
  readonly maxElements: number | undefined;
  readonly autoExtend: boolean;
  readonly cannotDeleteFirstEntry: boolean;
  readonly collapsible: boolean;
  /** In pixels. */
  readonly headerHeight: string | undefined;
  /** Whether the summary can fold the repetitions, too, and they know what the form's fields tell each other. */
  readonly isSecondForm: boolean = false;

  private readonly list = new ControlList<Repetition>();

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.maxElements = element.number('maxElements');
    this.autoExtend = element.flag('autoExtend');
    this.cannotDeleteFirstEntry = element.flag('cannotDeleteFirstEntry');
    this.collapsible = element.flag('collapsible');
    this.headerHeight = this.sticky ? context.dynFormConfig.stickyHeaderHeight : undefined;
  }

  get repetitions(): readonly Repetition[] {
    return this.list.groups;
  }

  get canAdd(): boolean {
    return this.maxElements === undefined || this.repetitions.length < this.maxElements;
  }

  get canRemove(): boolean {
    const { length } = this.repetitions;
    return length > (this.autoExtend && this.cannotDeleteFirstEntry && length === 1 ? 1 : 0);
  }

  override generateFormControl(): NamedControl[] {
    this.list.replace(this.autoExtend ? [this.generateDynamicElementsGroup()] : []);
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [[this.name, this.list]];
  }

  /** For the user, who goes on with it at once. */
  addDynamicElementsGroup(): void {
    const repetition = this.generateDynamicElementsGroup();
    this.list.push(repetition);
    repetition.setUp();
    startEditing(repetition.fields);
  }

  popFormGroup(): void {
    this.list.remove(this.repetitions.length - 1);
  }

  override updateValue(values: Values, restored: boolean): void {
    const stored = valueIn(values, this.name);
    if (restored && isArray(stored))
      this.list.replace(stored.map((entry) => this.generateDynamicElementsGroup(isDict(entry) ? entry : {})));
  }

  override takeAsEntered(values: Values): void {
    for (const [repetition, entry] of this.entriesIn(values))
      takeAsEntered(repetition.fields, repetition, entry);
  }

  override makeRoomFor(submitted: Values): void {
    for (const [repetition, entry] of this.entriesIn(submitted))
      for (const field of repetition.fields) field.makeRoomFor(entry);
  }

  override formSetupFinished(): void {
    for (const repetition of this.repetitions) repetition.setUp();
  }

  override startEditing(): void {
    for (const field of this.allFields) field.startEditing();
  }

  /** Those of a folded repetition have no views. */
  override appear(): void {
    for (const field of this.allFields) field.appear();
  }

  override async saved(): Promise<void> {
    for (const field of this.allFields) await field.saved();
  }

  protected generateDynamicElementsGroup(stored: Values = {}): Repetition {
    const repetition = this.build(stored);
    for (const field of repetition.fields) {
      field.repeatedBy = this;
      if (field.getFormControls().some(([name]) => Object.hasOwn(stored, name))) this.restore(field, stored);
    }
    return repetition;
  }

  protected build(_stored: Values): Repetition {
    const fields = this.childFormFields.map((field) => this.context.repeat(field));
    return new Repetition(fields, new Control(true));
  }

  /** Takes each stored text, also for a field that would rather find it anew. */
  protected restore(field: AbstractFormField, stored: Values): void {
    field.updateValue(stored, true);
    for (const [name, control] of field.getFormControls()) {
      const value = valueIn(stored, name);
      if (value !== undefined && !isObject(value) && !isObject(control.raw())) control.patch(value);
    }
  }

  /** The repetitions with what is stored of them, which `updateValue` has put back in the same order. */
  private entriesIn(values: Values): (readonly [Repetition, Values])[] {
    const stored = valueIn(values, this.name);
    return this.repetitions.flatMap((repetition, index) => {
      const entry = isArray(stored) ? stored[index] : undefined;
      return isDict(entry) ? [[repetition, entry] as const] : [];
    });
  }

  private get allFields(): readonly AbstractFormField[] {
    return this.repetitions.flatMap(({ fields }) => fields);
  }
}
