import type { LogEntry } from './log-entry';

/** Milliseconds in which lines count as repeated. */
const BURST = 10_000;
/** So many lines of a burst are kept as they are. */
const KEPT = 20;
/** Beginning of a message by which its kind is told. */
const KIND_LENGTH = 500;

interface Burst {
  since: number;
  count: number;
  last: LogEntry;
}

/**
 * Folds storms of lines that differ in nothing but their numbers, as when a list of a thousand jobs looks up what
 * it shows: the first ones are kept, and the last one tells how many there were.
 */
export class RepeatedLines {
  /** By kind, the oldest first. */
  private readonly bursts = new Map<string, Burst>();

  /** Gives what is to be stored now. */
  fold(entry: LogEntry): LogEntry[] {
    const ended = this.end(({ since }) => Math.abs(entry.timestamp - since) >= BURST);
    const kind = `${entry.level} ${entry.message.slice(0, KIND_LENGTH).replace(/\d+/g, '#')}`;
    const { since, count } = this.bursts.get(kind) ?? { since: entry.timestamp, count: 0 };
    this.bursts.set(kind, { since, count: count + 1, last: entry });
    return count < KEPT ? [...ended, entry] : ended;
  }

  /** What is still held back. */
  takeRest(): LogEntry[] {
    return this.end(() => true);
  }

  private end(isOver: (burst: Burst) => boolean): LogEntry[] {
    const rest: LogEntry[] = [];
    for (const [kind, burst] of this.bursts) {
      if (!isOver(burst)) break;
      this.bursts.delete(kind);
      const { count, last } = burst;
      if (count > KEPT) rest.push({ ...last, message: `${last.message}\n(the last of ${count} such lines)` });
    }
    return rest;
  }
}
