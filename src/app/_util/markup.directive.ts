import { Directive, effect, ElementRef, inject, input, SecurityContext } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';

/** Shows a text that may hold markup, without what could do harm. Most texts have none and skip the cleaning. */
@Directive({ selector: '[appMarkup]' })
export class MarkupDirective {
  readonly appMarkup = input.required<string | undefined>();

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const sanitizer = inject(DomSanitizer);
    effect(() => {
      const markup = this.appMarkup() ?? '';
      if (/[<&]/.test(markup))
        nativeElement.innerHTML = sanitizer.sanitize(SecurityContext.HTML, markup) ?? '';
      else nativeElement.textContent = markup;
    });
  }
}
