import { isValueSet } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { signal } from '@angular/core';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

/** The label that stands for the field's value. */
const VALUE_LABEL = '#?';

/** A line of text, or what turns the pages of a form that shows one month or week at a time. Stores nothing. */
export class LabelFormField extends AbstractFormField {
  /** In pixels. */
  readonly textSize: string | undefined;
  /** "paginglabel" turns the pages. */
  readonly subtype: string | undefined;
  /** A colour of the theme. */
  readonly pagingButtonColor: string | undefined;

  private readonly value = signal(this.defValue);

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.textSize = element.attribute('textSize');
    this.subtype = element.attribute('subtype');
    this.pagingButtonColor = element.attribute('pagingButtonColor');
  }

  get isPaging(): boolean {
    return this.subtype === 'paginglabel';
  }

  get text(): unknown {
    return this.labelText === VALUE_LABEL ? this.value() : this.label;
  }

  get stickyHeaderHeight(): string | undefined {
    return this.context.dynFormConfig.stickyHeaderHeight;
  }

  override generateFormControl(): NamedControl[] {
    return [];
  }

  /** Takes what another form says. */
  override updateValue(values: Values): void {
    const value = valueIn(values, this.name);
    if (this.isRef && isValueSet(value)) this.value.set(value);
  }
}
