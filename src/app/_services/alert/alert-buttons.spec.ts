/*
 * Checks when closingAtOnce lets an alert close, by calling the wrapped handler as a tap would:
 * the answer true closes the alert and false keeps it open.
 */
import { AlertButtonHandler, closingAtOnce } from './alert-buttons';

describe('a button of an alert', () => {
  async function tap(handler: AlertButtonHandler): Promise<unknown> {
    const button = closingAtOnce({ text: 'Synchronise', handler });
    return typeof button === 'string' ? button : button.handler?.({ name: 'x' });
  }

  // The promise of the first row never settles. Were it passed on instead of true, tap would wait
  // for it and the test would time out.
  it.each<[string, AlertButtonHandler, boolean]>([
    ['closes it at once when its work goes on', () => new Promise(() => {}), true],
    ['keeps it open when the handler says so', ({ name }: { name: string }) => name !== 'x', false],
    ['closes it when the handler says nothing', () => {}, true],
  ])('%s', async (_, handler, closes) => {
    expect(await tap(handler)).toBe(closes);
  });

  it('closes it when the handler fails, and leaves the failure to the global error handler', async () => {
    const reported = vi.fn();
    vi.stubGlobal('reportError', reported);
    const failure = new Error('No network');
    const answer = await tap(() => {
      throw failure;
    });
    // Undone before the expectations, so that a failing one does not leave the stub behind for
    // other tests.
    vi.unstubAllGlobals();
    expect(answer).toBe(true);
    expect(reported).toHaveBeenCalledWith(failure);
  });
});
