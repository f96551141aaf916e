import { Directive, ElementRef, inject, input } from '@angular/core';
import { LoggingService } from '../_services/logging/logging.service';
import { isDefinedAndNotNull } from './functions/values';
import { ToolkitInput, withInnerInput } from './toolkit-input';

/** Selects the whole text when the field gets the focus, so that typing replaces it. */
@Directive({
  selector: '[appClearOnFocus]',
  host: { '(focus)': 'selectText()', '(ionFocus)': 'selectText()' },
})
export class ClearOnFocusDirective {
  /** On when not bound; form definitions give the setting as text. */
  readonly clearOnFocus = input(true, {
    transform: (value: unknown) => value === true || value === 'true',
  });
  private readonly field = inject<ElementRef<ToolkitInput>>(ElementRef).nativeElement;
  private readonly logger = inject(LoggingService);

  protected async selectText(): Promise<void> {
    const { name, value } = this.field;
    this.logger.log('ClearOnFocusDirective', '- focus on', name, this.clearOnFocus());
    if (!this.clearOnFocus()) return;
    if (isDefinedAndNotNull(value)) await withInnerInput(this.field, this.logger, (inner) => inner.select());
    else this.logger.warn('Element', name, 'does not have a value to be selected');
  }
}
