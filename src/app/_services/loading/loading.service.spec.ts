/*
 * Tests the loading indicator with a presenter that only records messages, and with fake timers.
 * The cases are those where calls overlap: two callers at once, a dismissal that comes too early,
 * and an indicator that fails to appear.
 */
import { SilentLogger } from '../../../testing/silent-logger';
import { testTexts } from '../../../testing/texts';
import { LoadingIndicator, LoadingPresenter } from './loading-presenter';
import { LoadingService } from './loading.service';

/**
 * `visible` holds the messages that were presented and not yet dismissed. Creating and dismissing
 * each take a turn of the microtask queue, which leaves room for other calls in between.
 */
class Indicators extends LoadingPresenter {
  readonly created: string[] = [];
  visible: string[] = [];
  failNext = false;

  override async create(message: string): Promise<LoadingIndicator> {
    this.created.push(message);
    await Promise.resolve();
    return {
      present: async () => {
        // Fails once and resets itself, so that the next indicator can be shown.
        if (this.failNext) {
          this.failNext = false;
          throw new Error('no room');
        }
        this.visible.push(message);
      },
      dismiss: async () => {
        await Promise.resolve();
        this.visible = this.visible.filter((other) => other !== message);
      },
    };
  }
}

describe('LoadingService', () => {
  let indicators: Indicators;
  let service: LoadingService;

  beforeEach(() => {
    // A waiting `showLoading` tries again every 300 ms; the tests advance that time themselves.
    vi.useFakeTimers();
    indicators = new Indicators();
    service = new LoadingService(new SilentLogger(), indicators, testTexts('en'));
  });

  afterEach(() => vi.useRealTimers());

  it('shows one indicator at a time, also when two calls find none at the same moment', async () => {
    const first = service.showLoading();
    const second = service.showLoading('Photos');
    await first;
    // The second call looks again at 300, 600 and 900 ms and finds the first indicator each time.
    // Its next try, at 1200 ms, falls within the 300 ms advanced after the dismissal.
    await vi.advanceTimersByTimeAsync(1000);
    expect(indicators.visible).toEqual(['Please Wait']);

    // Both dismissals get hold of the same indicator; the one that ends last finds it already
    // released and changes nothing.
    await Promise.all([service.dismissLoading(), service.dismissLoading()]);
    await vi.advanceTimersByTimeAsync(300);
    await second;
    expect(indicators.visible).toEqual(['Please Wait - Photos']);
  });

  it('ignores a dismissal while nothing is held or the indicator is still being created', async () => {
    await service.dismissLoading();
    const showing = service.showLoading('');
    // No indicator exists yet, so this call returns without effect and the indicator still
    // appears.
    await service.dismissLoading();
    await showing;
    expect(indicators.visible).toEqual(['Please Wait']);
    await service.dismissLoading();
    expect(indicators.visible).toEqual([]);
  });

  it('does not block the next caller after an indicator that could not be shown', async () => {
    // `showLoading` releases its hold before it passes the error on. Otherwise the next call would
    // wait for a timer that nobody advances here.
    indicators.failNext = true;
    await expect(service.showLoading()).rejects.toThrow('no room');
    await service.showLoading('again');
    expect(indicators.visible).toEqual(['Please Wait - again']);
  });
});
