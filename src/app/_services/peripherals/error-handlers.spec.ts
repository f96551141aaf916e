/*
 * Checks which failures each of the two handlers answers, and with what. The handlers and the
 * logger are built once and shared by the cases, so the check of the log looks at the last line
 * only. Answers are matched in part: a case names just what matters to it.
 */
import { SilentLogger } from '../../../testing/silent-logger';
import { WebSystemSettings } from '../../_platform/system-settings/web-system-settings';
import { PeripheralErrorHandler } from './peripheral-error-handler';
import { TerminalErrorHandler } from './terminal-error-handler';

describe('the failures of Bluetooth devices', () => {
  const logger = new SilentLogger();
  const peripherals = new PeripheralErrorHandler(logger, new WebSystemSettings());
  const terminals = new TerminalErrorHandler(logger);

  it.each([
    [terminals, { message: 'cannot_request_battery_status' }, {}],
    [
      terminals,
      { message: 'login_failed', code: 7, data: { tid: '25' } },
      {
        action: {
          type: 'action',
          target: 'logterminalconnectionproblem',
          params: { terminalId: '25', terminalError: 7 },
        },
      },
    ],
    [
      terminals,
      new Error('no_terminal'),
      { alert: { cancelAction: { type: 'navigation', target: 'peripherals' } } },
    ],
    [
      peripherals,
      new Error('bt_permission_prompt'),
      { alert: { confirmAction: { type: 'action', target: 'request_bt_permission' } } },
    ],
  ])('are answered: %#', async (handler, error, answer) => {
    expect(await handler.handleError(error)).toMatchObject(answer);
  });

  // The message must match exactly: other case, a prefix or no message at all gives undefined,
  // which leaves the failure to another handler.
  it.each(['NO_TERMINAL', 'Error: no_terminal', undefined])('are left to others: %s', async (message) => {
    expect(await peripherals.handleError({ message })).toBeUndefined();
    expect(await terminals.handleError({ message })).toBeUndefined();
  });

  it('are in the log with what the terminal says of them', async () => {
    // The empty paymentProtocol and the 0 do not appear in the expected line, while the code 17
    // and the message do.
    const data = { nativeErrorMessage: 'x', nativeErrorCode: 17, ppEp2AuthReslt: 0, paymentProtocol: '' };
    const answer = await terminals.handleError({ message: 'balance_failed', code: 3, data });
    // The bare code is shown as text, so it must not be looked up as a translation key.
    expect(answer?.alert).toMatchObject({ message: '3', messageTranslate: false });
    expect(logger.lines.at(-1)?.values.at(-1)).toBe(
      'Balance failed: 3 (NativeErrorCode: 17;NativeErrorMessage: x;)',
    );
  });
});
