import { Directive, effect, ElementRef, inject, input } from '@angular/core';
import { toText } from '../../_util/functions/values';
import type { Control } from '../../_services/form-engine/controls/control';

type Input = HTMLElement & { value?: string | number | null; type?: string };

/**
 * Ties an input, of the browser or the toolkit, to a control. The element is written to only when it reads differently:
 * a number input reads as empty while it holds a lone "-", and would lose it.
 */
@Directive({
  selector: '[appControl]',
  host: { '(input)': 'take()', '(ionInput)': 'take()' },
})
export class ControlValueDirective {
  readonly control = input.required<Control | undefined>({ alias: 'appControl' });
  private readonly element = inject<ElementRef<Input>>(ElementRef).nativeElement;

  constructor() {
    effect(() => {
      const value = toText(this.control()?.value);
      // A number input shows nothing for a decimal comma.
      const text = this.element.type === 'number' ? value.replace(',', '.') : value;
      if (text !== toText(this.element.value)) this.element.value = text;
    });
  }

  protected take(): void {
    this.control()?.set(toText(this.element.value));
  }
}
