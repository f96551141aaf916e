import { Directive, ElementRef, inject, Input, SecurityContext } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';

const ALLOWED_LINK = /^(https?:\/\/|mailto:|tel:)/i;

/** Shows a text that may hold markup, without what could do harm. Most have none but line breaks and skip the cleaning. */
@Directive({ selector: '[appMarkup]' })
export class MarkupDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly sanitizer = inject(DomSanitizer);

  /** No signal: each of the many texts of a list would need an effect of its own. */
  @Input({ required: true }) set appMarkup(markup: string | undefined) {
    const lines = (markup ?? '').split(/<br ?\/?>/);
    if (markup && lines.some((line) => /[<&]/.test(line))) this.element.replaceChildren(this.clean(markup));
    else
      this.element.replaceChildren(
        ...lines.flatMap((line, index) => (index ? [document.createElement('br'), line] : line)),
      );
  }

  /** Customers write some of these texts. They shall not cover the screen, nor put a page of theirs in the app's place. */
  private clean(markup: string): DocumentFragment {
    const template = document.createElement('template');
    template.innerHTML = this.sanitizer.sanitize(SecurityContext.HTML, markup) ?? '';
    // The toolkit has classes for positions.
    for (const element of template.content.querySelectorAll('[class]')) element.removeAttribute('class');
    for (const link of template.content.querySelectorAll('[href]'))
      if (ALLOWED_LINK.test(link.getAttribute('href') ?? '')) {
        link.setAttribute('target', '_blank');
        link.setAttribute('rel', 'noopener');
      } else link.removeAttribute('href');
    return template.content;
  }
}
