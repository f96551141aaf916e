import { inject, Injectable, Signal, signal } from '@angular/core';
import { DomSanitizer, SafeHtml } from '@angular/platform-browser';
import { findGlyph } from '../../_util/icon-sets';

const ADDRESS_OF_PICTURE = /^data:image\/svg\+xml;utf8,/;

/** The drawings of icons, which a page repeats in each of its rows: each is looked up once and then there at once. */
@Injectable({ providedIn: 'root' })
export class Glyphs {
  private readonly sanitizer = inject(DomSanitizer);
  private readonly drawings = new Map<string, Signal<SafeHtml>>();
  /** Not `undefined`: the framework would clean that, too, at some cost. */
  readonly none = this.sanitizer.bypassSecurityTrustHtml('');

  /** Empty until the icon set is loaded, and for a name that it does not have. */
  get(library: string | undefined, name: string): Signal<SafeHtml> {
    const key = `${library ?? ''} ${name}`;
    const known = this.drawings.get(key);
    if (known) return known;
    const drawing = signal(this.none);
    this.drawings.set(key, drawing);
    void findGlyph(library, name).then((glyph) => {
      // Comes with the app, never from data: those only name it.
      if (glyph) drawing.set(this.sanitizer.bypassSecurityTrustHtml(glyph.replace(ADDRESS_OF_PICTURE, '')));
    });
    return drawing;
  }
}
