import { Directive, effect, ElementRef, inject, input } from '@angular/core';
import type { Control } from '../../../_services/form-engine/controls/control';
import { isValueSet, toText } from '../../../_util/functions/values';

type Input = HTMLElement & { value?: string | number | null };

/** Ties a number input, of the browser or the toolkit, to a control, which holds a number, or null once the input is emptied. */
@Directive({ selector: '[appNumber]', host: { '(input)': 'take()', '(ionInput)': 'take()' } })
export class NumberValueDirective {
  readonly control = input.required<Control | undefined>({ alias: 'appNumber' });
  /** The control takes the text as it was typed. */
  readonly keepsText = input<boolean>();
  private readonly element = inject<ElementRef<Input>>(ElementRef).nativeElement;

  constructor() {
    effect(() => {
      // Definitions and older forms hold texts, also with a decimal comma.
      const text = toText(this.control()?.value).replace(',', '.');
      const value = isValueSet(text) ? Number(text) : null;
      // "1." and a lone "-" read as what the control holds: writing it back would take them from under the cursor.
      if (value !== this.read()) this.element.value = value === null ? '' : text;
    });
  }

  protected take(): void {
    this.control()?.set(this.keepsText() ? this.element.value : this.read());
  }

  private read(): number | null {
    const { value } = this.element;
    return isValueSet(value) ? Number(value) : null;
  }
}
