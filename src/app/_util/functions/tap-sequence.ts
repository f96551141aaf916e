const LONGEST_PAUSE = 1000;

/** Counts towards a function that is hidden behind many quick taps. A longer pause starts the count anew. */
export class TapSequence {
  private count = 0;
  private lastTap = -Infinity;

  constructor(private readonly required: number) {}

  /** Gives whether this tap completes the sequence. */
  tap(): boolean {
    // Not the clock, which may be set meanwhile.
    const now = performance.now();
    this.count = now - this.lastTap < LONGEST_PAUSE ? this.count + 1 : 1;
    this.lastTap = now;
    if (this.count < this.required) return false;
    this.count = 0;
    return true;
  }
}
