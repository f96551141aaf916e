/** A shorter way may still become a scroll. */
const BEGINS_AFTER = 10;
/** Starts nearer to the edge of the screen belong to the system's back gesture. */
const SCREEN_EDGE = 20;

type Side = 'start' | 'end';

/**
 * Lets rows be dragged aside to their options: one set of listeners for the whole list. Works on the elements
 * themselves, since each movement through the framework would cost a frame on an old phone.
 */
export class RowSwipe {
  private opened: HTMLElement | undefined;
  private drag: { line: HTMLElement; x: number; y: number; from: number; hasBegun: boolean } | undefined;

  /** @param drawOptions is called when a finger may be about to need them. */
  constructor(
    private readonly list: HTMLElement,
    private readonly drawOptions: () => void,
  ) {
    list.addEventListener('pointerdown', (event) => this.press(event));
    list.addEventListener('pointermove', (event) => this.move(event));
    list.addEventListener('pointerup', () => this.release());
    list.addEventListener('pointercancel', () => this.release());
    list.addEventListener('click', (event) => this.keepClick(event), { capture: true });
    list.addEventListener('focusin', (event) => this.showFocused(event));
  }

  close(): void {
    if (this.opened) this.slide(this.opened, 0);
    this.opened = undefined;
  }

  /** The elements of that row now show another one. */
  reset(row: HTMLElement): void {
    if (this.drag && row.contains(this.drag.line)) this.drag = undefined;
    if (!this.opened || !row.contains(this.opened)) return;
    this.slide(this.opened, 0, false);
    this.opened = undefined;
  }

  private press(event: PointerEvent): void {
    const line = event.target instanceof Element ? event.target.closest<HTMLElement>('.swipes') : null;
    const isAtEdge = event.clientX < SCREEN_EDGE || event.clientX > innerWidth - SCREEN_EDGE;
    if (!line || isAtEdge || !event.isPrimary) return;
    this.drawOptions();
    const from = line === this.opened ? offsetOf(line) : 0;
    this.drag = { line, x: event.clientX, y: event.clientY, from, hasBegun: false };
  }

  private move(event: PointerEvent): void {
    const { drag } = this;
    if (!drag) return;
    const [x, y] = [event.clientX - drag.x, event.clientY - drag.y];
    if (!drag.hasBegun) {
      if (Math.abs(y) > BEGINS_AFTER) this.drag = undefined;
      if (Math.abs(x) <= BEGINS_AFTER || Math.abs(x) < Math.abs(y)) return;
      if (this.opened !== drag.line) this.close();
      drag.hasBegun = true;
      this.list.setPointerCapture(event.pointerId);
    }
    const offset = Math.min(Math.max(drag.from + x, -widthOf(drag.line, 'end')), widthOf(drag.line, 'start'));
    this.slide(drag.line, offset, false);
  }

  private release(): void {
    const { drag } = this;
    this.drag = undefined;
    if (!drag?.hasBegun) return;
    const offset = offsetOf(drag.line);
    const side = offset > 0 ? 'start' : 'end';
    const width = widthOf(drag.line, side);
    // Back to where it came from, or on to the options, whichever way it went a third.
    const isOpening = Math.abs(offset) > Math.abs(drag.from);
    const isOpen = Math.abs(offset) > width * (isOpening ? 1 / 3 : 2 / 3);
    this.open(drag.line, isOpen ? side : undefined);
    this.ignoreNextClick = true;
    setTimeout(() => (this.ignoreNextClick = false));
  }

  private ignoreNextClick = false;

  /** A tap on the row closes it again and does nothing else. */
  private keepClick(event: Event): void {
    const target = event.target instanceof Element ? event.target : undefined;
    const isOnOption = target?.closest('.options');
    if (!this.ignoreNextClick && (!this.opened || isOnOption)) return;
    event.stopPropagation();
    event.preventDefault();
    if (!this.ignoreNextClick) this.close();
    this.ignoreNextClick = false;
  }

  /** The options are there for the keyboard and for screen readers, too. */
  private showFocused(event: FocusEvent): void {
    const options = event.target instanceof Element ? event.target.closest<HTMLElement>('.options') : null;
    const line = options?.parentElement?.querySelector<HTMLElement>('.swipes');
    if (line) this.open(line, options?.classList.contains('start') ? 'start' : 'end');
    else if (this.opened && !this.drag) this.close();
  }

  private open(line: HTMLElement, side: Side | undefined): void {
    if (this.opened !== line) this.close();
    const width = side ? widthOf(line, side) : 0;
    this.slide(line, side === 'end' ? -width : width);
    this.opened = width ? line : undefined;
  }

  private slide(line: HTMLElement, offset: number, isAnimated = true): void {
    line.style.transition = isAnimated ? 'transform 180ms ease-out' : 'none';
    line.style.transform = offset ? `translateX(${offset}px)` : '';
    line.dataset['offset'] = String(offset);
  }
}

function offsetOf(line: HTMLElement): number {
  return Number(line.dataset['offset'] ?? 0);
}

function widthOf(line: HTMLElement, side: Side): number {
  return line.parentElement?.querySelector<HTMLElement>(`.options.${side}`)?.offsetWidth ?? 0;
}
