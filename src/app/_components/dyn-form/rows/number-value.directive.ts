import { Directive, effect, ElementRef, inject, input } from '@angular/core';
import type { Control } from '../../../_services/form-engine/controls/control';
import { isValueSet, toText } from '../../../_util/functions/values';

/** Ties a number input to a control, which holds a number, or null once the input is emptied. */
@Directive({ selector: 'input[appNumber]', host: { '(input)': 'take()' } })
export class NumberValueDirective {
  readonly control = input.required<Control | undefined>({ alias: 'appNumber' });
  private readonly element = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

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
    this.control()?.set(this.read());
  }

  private read(): number | null {
    const { value } = this.element;
    return value === '' ? null : Number(value);
  }
}
