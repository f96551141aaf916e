import { DivIcon, type DivIconOptions } from 'leaflet';
import { findGlyph } from '../../_util/icon-sets';

const DEFAULT_SIZE = 30;

/** Draws its glyph once the icon set is loaded; the marker stands in its place from the start. */
class GlyphIcon extends DivIcon {
  constructor(
    private readonly iconName: string,
    size: number,
    options: DivIconOptions,
  ) {
    super({ className: '', iconSize: [size, size], popupAnchor: [0, -size / 2], ...options });
  }

  override createIcon(oldIcon?: HTMLElement): HTMLElement {
    const icon = super.createIcon(oldIcon);
    void findGlyph('fontawesome', this.iconName).then((glyph) => {
      if (!glyph) return;
      // As a mask, so that the styles give the colour.
      const picture = document.createElement('span');
      picture.className = 'map-glyph';
      picture.style.maskImage = `url("${glyph}")`;
      icon.replaceChildren(picture);
    });
    return icon;
  }
}

/** One icon of the solid set in a box of `size` pixels. */
export function iconTemplate(iconName: string, size = DEFAULT_SIZE, options: DivIconOptions = {}): DivIcon {
  return new GlyphIcon(iconName, size, options);
}
