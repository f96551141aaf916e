/*
 * Builds repetitions from the fields nested in the group's own element and lets them remember
 * whether they are folded. The base class calls `build` and then `restore` for each repetition, so
 * only these two steps differ.
 */
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { AbstractFormField } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { DynamicElementsFormField } from './dynamic-elements-form-field';
import { Repetition } from './repetition';

const COLLAPSED = 'collapsed';

/** The fields stand inside the group. It is stored which repetitions are folded. */
export class DynamicElements2FormField extends DynamicElementsFormField {
  override readonly isSecondForm = true;
  readonly openCollapsed: boolean;

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.openCollapsed = element.flag('openCollapsed');
  }

  protected override build(stored: Values): Repetition {
    // Parsed anew on each call, so that repetitions do not share fields.
    const fields = this.context.parse(this.element.children('field'));
    // With `openCollapsed` a stored false is overruled, and without `collapsible` nothing begins
    // folded.
    const isCollapsed = this.collapsible && (valueIn(stored, COLLAPSED) === true || this.openCollapsed);
    const collapsed = new Control(isCollapsed);
    // The flag joins the stored values only if the group can be folded.
    return new Repetition(fields, collapsed, this.collapsible ? [[COLLAPSED, collapsed]] : []);
  }

  /**
   * Leaves out the base class's second step, which patches stored texts into the controls
   * directly.
   */
  protected override restore(field: AbstractFormField, stored: Values): void {
    field.updateValue(stored, true);
  }
}
