import { messageOf } from '../../_util/functions/error-details';
import { isDict, isValueSet } from '../../_util/functions/values';
import { PeripheralError } from './peripheral-error';

/** The messages of a payment terminal's failures. */
export enum TerminalError {
  NO_TERMINAL = 'no_terminal',
  LOGIN_FAILED = 'login_failed',
  HARDWARE_INFO_FAILED = 'cannot_request_battery_status',
  BALANCE_FAILED = 'balance_failed',
  TRANSACTION_FAILED = 'transaction_failed',
  /** A download has taken the job away: nobody is charged for it. */
  JOB_GONE = 'job_gone',
  /** The customer has paid; the device could not store the receipt. */
  PAYMENT_NOT_STORED = 'payment_not_stored',
}

/** Failures before a terminal asks for a card. */
const NOT_BEGUN: readonly (string | undefined)[] = [
  TerminalError.NO_TERMINAL,
  TerminalError.LOGIN_FAILED,
  PeripheralError.BT_PERMISSION_PROMPT,
  PeripheralError.BT_PERMISSION_DENIED,
  PeripheralError.NOT_IN_BROWSER,
];

export function terminalFailure(error: unknown): { code: unknown; data: Record<string, unknown> } {
  const { code, data } = isDict(error) ? error : {};
  return { code, data: isDict(data) ? data : {} };
}

/** Whether a failed payment has surely taken nothing. One whose connection broke may have been approved before. */
export function hasTakenNothing(error: unknown): boolean {
  const { data } = terminalFailure(error);
  // What the card's issuer answered: 0 approves.
  const answers = [data['ppEp2AuthReslt'], data['ppEp2AuthRespC']].filter(isValueSet);
  const isDeclined = answers.length > 0 && answers.every((answer) => Number(answer) > 0);
  return isDeclined || NOT_BEGUN.includes(messageOf(error));
}
