import { NOXUtils } from '../../_util/nox-utils';
import type { DevicePosition } from './location.service';

type Answer = DevicePosition | undefined;

/** How long a user who goes on at once is kept waiting for a search that has already begun. */
const PATIENCE_MS = 500;
/** The least between two searches. After one without a result no more, so that there always is a recent answer. */
const PAUSE_MS = 1000;
const MISS_HOLDS_MS = 12_500;
/** A screen that lies open for longer must not empty the battery. */
const LONGEST_SEARCH_MS = 300_000;

/** Looks for the position again and again, so that whoever needs it soon need not wait. */
export class PositionAhead {
  private startedAt = 0;
  search: Promise<Answer> | undefined;
  private latest: { position: Answer; endedAt: number } | undefined;
  private permission: Promise<void> | undefined;
  private isStopped = false;
  private readonly maximumAge: number;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    /** Rejects when the search is not allowed; this may take as long as the user needs for an answer. */
    private readonly checkPermissions: () => Promise<void>,
    private readonly locate: () => Promise<Answer>,
    maximumAge: number,
  ) {
    // A company may want none but new positions. That of a moment ago is one.
    this.maximumAge = Math.max(maximumAge, PAUSE_MS);
  }

  /** Once more for each screen: the search goes on for as long as if it had just begun. */
  start(): void {
    this.startedAt = Date.now();
    if (!this.search && this.timer === undefined) void this.look();
  }

  stop(): void {
    this.isStopped = true;
    clearTimeout(this.timer);
  }

  /** A recent position, or that there was none just now; else what the search under way gives in a moment. */
  get answer(): Promise<Answer> | undefined {
    if (this.latest && this.isRecent(this.latest)) return Promise.resolve(this.latest.position);
    return this.search && this.inAMoment(this.search);
  }

  private async inAMoment(search: Promise<Answer>): Promise<Answer> {
    await this.permission;
    return Promise.race([search, NOXUtils.wait(PATIENCE_MS).then(() => undefined)]);
  }

  private isRecent({ position, endedAt }: { position: Answer; endedAt: number }): boolean {
    if (position) return Date.now() - position.timestamp <= this.maximumAge;
    return Date.now() - endedAt <= MISS_HOLDS_MS;
  }

  private async look(): Promise<void> {
    this.timer = undefined;
    this.permission = this.checkPermissions();
    this.search = this.permission.then(() => this.locate());
    try {
      const position = await this.search;
      this.latest = { position, endedAt: Date.now() };
      if (this.isStopped || Date.now() - this.startedAt > LONGEST_SEARCH_MS) return;
      this.timer = setTimeout(
        () => void this.look(),
        position ? Math.max(this.maximumAge / 2, PAUSE_MS) : PAUSE_MS,
      );
    } catch {
      // Whoever needs the position asks anew, and learns what is missing.
      this.latest = undefined;
    } finally {
      this.search = undefined;
    }
  }
}
