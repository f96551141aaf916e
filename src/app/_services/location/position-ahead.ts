import type { DevicePosition } from './location.service';

type Answer = DevicePosition | undefined;

/** After a search without a result the next one begins so soon that there always is a recent answer. */
const PAUSE_MS = 1000;
const MISS_HOLDS_MS = 12_500;
/** A screen that lies open for longer must not empty the battery. */
const LONGEST_SEARCH_MS = 300_000;

/** Looks for the position again and again, so that whoever needs it soon need not wait. */
export class PositionAhead {
  private readonly startedAt = Date.now();
  private latest: { position: Answer; endedAt: number } | undefined;
  private search: Promise<Answer> | undefined;
  private isStopped = false;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly locate: () => Promise<Answer>,
    private readonly maximumAge: number,
  ) {
    void this.look();
  }

  stop(): void {
    this.isStopped = true;
    clearTimeout(this.timer);
  }

  /** A recent position, or that there was none just now; else what the search under way will give. */
  get answer(): Promise<Answer> | undefined {
    return this.latest && this.isRecent(this.latest) ? Promise.resolve(this.latest.position) : this.search;
  }

  private isRecent({ position, endedAt }: { position: Answer; endedAt: number }): boolean {
    if (position) return Date.now() - position.timestamp <= this.maximumAge;
    return Date.now() - endedAt <= MISS_HOLDS_MS;
  }

  private async look(): Promise<void> {
    this.search = this.locate();
    try {
      const position = await this.search;
      this.latest = { position, endedAt: Date.now() };
      if (this.isStopped || Date.now() - this.startedAt > LONGEST_SEARCH_MS) return;
      this.timer = setTimeout(() => void this.look(), position ? this.maximumAge / 2 : PAUSE_MS);
    } catch {
      // Whoever needs the position asks anew, and learns what is missing.
      this.latest = undefined;
    } finally {
      this.search = undefined;
    }
  }
}
