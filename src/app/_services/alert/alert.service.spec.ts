/*
 * Checks which buttons an alert gets, in which order, and what the confirm function receives. Each
 * test builds a new service over a presenter that records the alert, so buttons and options are
 * read back from that record instead of from a screen.
 */
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { testTexts } from '../../../testing/texts';
import { AlertService } from './alert.service';

describe('AlertService', () => {
  let shown: ShownAlerts;
  let service: AlertService;

  beforeEach(() => {
    shown = new ShownAlerts();
    service = new AlertService(new SilentLogger(), testTexts('en'), shown);
  });

  afterEach(() => vi.restoreAllMocks());

  const texts = () => shown.lastButtons.map((button) => button.text);

  it.each([
    ['Android 16; Pixel', ['Cancel', 'Delete', 'Later', 'Never']],
    ['iPhone; CPU iPhone OS 19', ['Later', 'Never', 'Cancel', 'Delete']],
  ])('orders the buttons as users of %s expect', async (system, expected) => {
    // In a browser, Device.getInfo derives the operating system from the user agent. With "Android
    // 16" the additional buttons come last, with "iPhone" they come first.
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(`Mozilla/5.0 (${system}) AppleWebKit/600`);
    const noop = () => {};
    await service.showAlert('Photo', '', '', 'Delete', noop, noop, [], true, 'danger', undefined, [
      { text: 'Later', handler: noop },
      { text: 'Never', handler: noop },
    ]);
    expect(texts()).toEqual(expected);
  });

  it('shows only the cancel button for a confirm text without a function', async () => {
    await service.showAlert('Photo', undefined, undefined, 'Delete');
    expect(texts()).toEqual(['Cancel']);
    // No backdropDismiss was given, so the true here comes from the fallback in show.
    expect(shown.last).toMatchObject({ header: 'Photo', backdropDismiss: true, cssClass: 'buttonCss' });
  });

  it('hands the typed values to the confirm function', async () => {
    const confirm = vi.fn();
    await service.showAlert('Key', '', '', 'Open', confirm, undefined, [
      { name: 'phrase', type: 'password' },
    ]);
    await shown.tap('Open', { phrase: 'abc' });
    expect(confirm).toHaveBeenCalledWith({ phrase: 'abc' });
  });
});
