import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Glyphs } from './glyphs';

const SIZES: Record<string, number | undefined> = {
  'xxx-large': 128,
  'xx-large': 96,
  'x-large': 64,
  larger: 48,
  large: 32,
  medium: 24,
  small: 16,
};
const MEDIUM = 24;
const SMALLEST_SCALED_SIZE = 64;

/** An icon whose name and set come from data, with an optional `ion-badge` at its corner. */
@Component({
  selector: 'kez-icon',
  templateUrl: './kez-icon.component.html',
  styleUrl: './kez-icon.component.css',
  imports: [IonSpinner],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KezIcon {
  readonly name = input<string>();
  /** "ionicons", "fontawesome" or "spinner", whose name is the spinner's style. */
  readonly library = input<string>();
  /** A colour of the theme. */
  readonly color = input<string>();
  /** Wins over `color`. */
  readonly hexValue = input<string>();
  readonly size = input<string>();

  readonly outterSizeInPixel = computed(() => SIZES[this.size() ?? ''] ?? MEDIUM);
  readonly innerSizeInPixel = computed(() => {
    const size = this.outterSizeInPixel();
    return size < SMALLEST_SCALED_SIZE ? size : size * this.getIconScale();
  });

  private readonly glyphs = inject(Glyphs);
  protected readonly glyph = computed(() => {
    const name = this.name();
    return name ? this.glyphs.get(this.library(), name)() : this.glyphs.none;
  });

  getIconScale(): number {
    return this.library() === 'fontawesome' ? 0.8 : 1;
  }
}
