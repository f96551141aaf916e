/*
 * Taps a sequence of eleven on fake timers, with the listed pause before each further tap, and
 * compares which taps complete it.
 */
import { TapSequence } from './tap-sequence';

describe('TapSequence', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each([
    { name: 'too few', pauses: Array<number>(9).fill(0), completed: [] },
    { name: 'just enough', pauses: Array<number>(10).fill(900), completed: [10] },
    { name: 'a long pause', pauses: [...Array<number>(9).fill(0), 1000, 0, 0], completed: [] },
    { name: 'twice', pauses: Array<number>(21).fill(0), completed: [10, 21] },
  ])('needs eleven quick taps: $name', ({ pauses, completed }) => {
    const taps = new TapSequence(11);
    const results = [taps.tap()];
    for (const pause of pauses) {
      vi.advanceTimersByTime(pause);
      results.push(taps.tap());
    }
    // Indexes start at 0 for the tap before any pause, so ten pauses end on index 10.
    expect(results.flatMap((isLast, index) => (isLast ? index : []))).toEqual(completed);
  });
});
