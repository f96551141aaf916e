import { Directive, ElementRef, inject } from '@angular/core';
import { LoggingService } from '../_services/logging/logging.service';
import { isString } from './functions/values';
import { ToolkitInput, withInnerInput } from './toolkit-input';

/** Removes white space at both ends of the text when the field loses the focus. */
@Directive({
  selector: '[appTrimValue]',
  host: { '(blur)': 'trimText()', '(ionBlur)': 'trimText()' },
})
export class TrimValueDirective {
  private readonly field = inject<ElementRef<ToolkitInput>>(ElementRef).nativeElement;
  private readonly logger = inject(LoggingService);

  protected async trimText(): Promise<void> {
    const { name, value } = this.field;
    if (!value) {
      this.logger.warn('Element', name, 'does not have a value to be trim');
      return;
    }
    if (!isString(value)) return;
    const text = value.trim();
    if (text === value) return;
    this.field.value = text;
    // A value that code sets reaches the form only with this event.
    this.field.dispatchEvent(new CustomEvent('ionInput', { detail: { value: text } }));
    await withInnerInput(this.field, this.logger, (inner) => (inner.value = text));
  }
}
