export interface RowHeight {
  index: number;
  height: number;
}

/**
 * Tells the heights of rows before the browser shows them. Reading them from the elements would lay the page out once more.
 */
export class RowHeights {
  private observer: ResizeObserver | undefined;

  /** @param tell gets them from the last to the first: each may move the list, which the places of later rows do not survive. */
  constructor(private readonly tell: (heights: readonly RowHeight[]) => void) {}

  /** Tells the height also when it is the same as before: the elements may show another row. */
  observe(row: HTMLElement): void {
    this.observer ??= new ResizeObserver((entries) => {
      const heights = entries.map(({ target, borderBoxSize }) => ({
        index: Number(target.getAttribute('data-index')),
        height: borderBoxSize[0]?.blockSize ?? 0,
      }));
      // Behind another page rows have none. Taken for one, it would scroll the list to its end when that returns.
      this.tell(heights.filter(({ height }) => height).sort((a, b) => b.index - a.index));
    });
    this.observer.observe(row);
  }

  disconnect(): void {
    this.observer?.disconnect();
  }
}
