/*
 * Lays one button per marker over the page, and turns every click within the host element into a
 * place and, where there is one, the marker that was meant. The buttons have no handlers of their
 * own: clicks bubble up to the host, which decides by distance. The shapes of the icons load in
 * the background, so a button can stand there without a drawing at first.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  resource,
} from '@angular/core';
import { findSolidShape, type SolidShape } from '../../_util/icon-sets';
import { DEFAULT_PIN_ICON } from '../../_components/pin-select/pin-rows';
import { markerAt, type PinMarker, type Place } from './pin-marker';

export interface TapOnPlan {
  /**
   * Given even when a marker was hit, since a new pin may be put on top of an old one.
   */
  place: Place;
  marker: PinMarker | undefined;
}

/** Draws pins over a page. Zooming leaves them untouched: their places are parts of the page's size. */
@Component({
  selector: 'app-pin-markers',
  template: `
    @for (marker of markers(); track marker.id) {
      @let shape = shapeOf(marker);
      <button
        type="button"
        [id]="marker.id"
        [class.pinselected]="marker.id === selectedId()"
        [attr.aria-label]="marker.pin.name"
        [style.left.%]="marker.place[0] * 100"
        [style.top.%]="marker.place[1] * 100"
        [style.color]="marker.pin.color"
        [style.translate]="-100 * marker.anchor[0] + '% ' + -100 * marker.anchor[1] + '%'"
      >
        @if (shape) {
          <svg
            aria-hidden="true"
            [attr.viewBox]="'0 0 ' + shape.width + ' ' + shape.height"
            [style.height.px]="marker.size"
          >
            @for (path of shape.paths; track $index) {
              <path [attr.d]="path" />
            }
          </svg>
        }
      </button>
    }
  `,
  styleUrl: './pin-markers.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'tap($event)' },
})
export class PinMarkersComponent {
  readonly markers = input.required<readonly PinMarker[]>();
  readonly selectedId = input<string>();
  /** Anywhere on the page. */
  readonly tapped = output<TapOnPlan>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** A text, which stays equal when the pins come anew. */
  private readonly iconNames = computed(() =>
    [...new Set([DEFAULT_PIN_ICON, ...this.markers().map(({ icon }) => icon)])].sort().join(' '),
  );
  /**
   * Loads again only when the set of names changes. All names are fetched together, so one failure
   * leaves the whole map without a value.
   */
  private readonly shapes = resource({
    params: () => this.iconNames(),
    loader: async ({ params }) =>
      new Map<string, SolidShape | undefined>(
        await Promise.all(params.split(' ').map(async (name) => [name, await findSolidShape(name)] as const)),
      ),
  });

  /**
   * A click by pointer has a count of at least 1 in detail, one by keyboard has 0 and no useful
   * coordinates.
   */
  protected tap({ clientX, clientY, detail, target }: MouseEvent): void {
    const page = this.element.getBoundingClientRect();
    const place: Place = [(clientX - page.left) / page.width, (clientY - page.top) / page.height];
    // A key or a screen reader means the button itself.
    const marker = detail
      ? markerAt(place, this.markers(), page)
      : this.markers().find(({ id }) => target instanceof Element && target.id === id);
    this.tapped.emit({ place, marker });
  }

  protected shapeOf({ icon }: PinMarker): SolidShape | undefined {
    // Reading the value of a failed resource throws, hence the question first.
    const shapes = this.shapes.hasValue() ? this.shapes.value() : undefined;
    // An icon without a shape gets the default one, which is why that name is in the list to load
    // even if no marker uses it.
    return shapes?.get(icon) ?? shapes?.get(DEFAULT_PIN_ICON);
  }
}
