/** So near to the upper or lower end of the list a dragged row makes it scroll. */
const SCROLL_ZONE = 72;
const SCROLL_STEP = 12;

export interface Reordering {
  /** Puts the row at that place, both counted among the shown rows. */
  move(from: number, to: number): void;
  /** The row stands elsewhere than before. */
  end(): void;
}

/** Moves a row with its handle: it changes places with its neighbours as the finger passes them. */
export class RowDrag {
  private drag: { start: number; index: number; y: number; frame: number } | undefined;

  constructor(
    private readonly list: HTMLElement,
    private readonly reordering: Reordering,
  ) {
    list.addEventListener('pointerdown', (event) => this.press(event));
    list.addEventListener('pointermove', (event) => {
      if (this.drag) this.drag.y = event.clientY;
    });
    list.addEventListener('pointerup', () => this.release());
    list.addEventListener('pointercancel', () => this.release());
  }

  release(): void {
    if (!this.drag) return;
    const { start, index, frame } = this.drag;
    cancelAnimationFrame(frame);
    this.drag = undefined;
    if (index !== start) this.reordering.end();
  }

  private press(event: PointerEvent): void {
    const handle = event.target instanceof Element ? event.target.closest('.handle') : null;
    const row = handle?.closest<HTMLElement>('[data-index]');
    if (!row || !event.isPrimary) return;
    event.preventDefault();
    // Held by the list: the row's own element leaves the page for a moment whenever it changes places.
    this.list.setPointerCapture(event.pointerId);
    const index = indexOf(row);
    const frame = requestAnimationFrame(() => this.follow());
    this.drag = { start: index, index, y: event.clientY, frame };
  }

  private follow(): void {
    const { drag } = this;
    if (!drag) return;
    const { top, bottom } = this.list.getBoundingClientRect();
    if (drag.y < top + SCROLL_ZONE) this.list.scrollTop -= SCROLL_STEP;
    if (drag.y > bottom - SCROLL_ZONE) this.list.scrollTop += SCROLL_STEP;
    const rows = [...this.list.querySelectorAll<HTMLElement>('[data-index]')];
    const target = rows.find((row) => isPassed(row, drag.y, drag.index));
    if (target) {
      const to = indexOf(target);
      this.reordering.move(drag.index, to);
      drag.index = to;
    }
    drag.frame = requestAnimationFrame(() => this.follow());
  }
}

/** Past the middle of a neighbour, so that a row of another height does not jump back and forth. */
function isPassed(row: HTMLElement, y: number, dragged: number): boolean {
  const { top, bottom, height } = row.getBoundingClientRect();
  const index = indexOf(row);
  if (index === dragged || y < top || y > bottom) return false;
  return index < dragged ? y < top + height / 2 : y > top + height / 2;
}

function indexOf(row: HTMLElement): number {
  return Number(row.dataset['index']);
}
