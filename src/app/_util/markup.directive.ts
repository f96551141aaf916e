import { Directive, ElementRef, inject, Input, SecurityContext } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';

/** Shows a text that may hold markup, without what could do harm. Most have none but line breaks and skip the cleaning. */
@Directive({ selector: '[appMarkup]' })
export class MarkupDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly sanitizer = inject(DomSanitizer);

  /** No signal: each of the many texts of a list would need an effect of its own. */
  @Input({ required: true }) set appMarkup(markup: string | undefined) {
    const lines = (markup ?? '').split(/<br ?\/?>/);
    if (markup && lines.some((line) => /[<&]/.test(line)))
      this.element.innerHTML = this.sanitizer.sanitize(SecurityContext.HTML, markup) ?? '';
    else
      this.element.replaceChildren(
        ...lines.flatMap((line, index) => (index ? [document.createElement('br'), line] : line)),
      );
  }
}
