import { computed, Directive, input } from '@angular/core';

/** The size that a form's definition gives a text, in pixels for type of the usual size. It grows with the user's type. */
@Directive({ selector: '[appTextSize]', host: { '[style.font-size.rem]': 'size()' } })
export class TextSizeDirective {
  readonly appTextSize = input<string | null>();
  protected readonly size = computed(() => parseFloat(this.appTextSize() ?? '') / 16 || undefined);
}
