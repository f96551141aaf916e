/*
 * Turns a failure of the payment terminal into what the app does about it: an alert, an action or
 * nothing. `handleError` reads the message to choose the case and takes the code and data from
 * `terminalFailure`; the helpers below build the alert from text keys and the line for the log.
 * The class keeps no state between failures.
 */
import { Injectable } from '@angular/core';
import type { TerminalFailureData } from '../../../../plugins/nox-peripherals/src/definitions';
import { messageOf } from '../../_util/functions/error-details';
import { toText } from '../../_util/functions/values';
import type { ErrorHandlerAlert, ErrorHandlerResult } from '../error-handler/error-handler-result';
import { NOXErrorHandler } from '../error-handler/nox-error-handler';
import { LoggingService } from '../logging/logging.service';
import { TerminalError, terminalFailure } from './terminal-error';

const NAME = 'TerminalErrorHandler';
const TEXTS = 'ERROR-HANDLERS.TERMINAL-ERRORS';

/** What support reads in the log, by the members of the failure's data. */
const LOGGED_DATA: readonly (readonly [member: keyof TerminalFailureData, label: string])[] = [
  ['paymentProtocol', 'PaymentProtocol'],
  ['ppEp2AuthReslt', 'Ep2AuthResult'],
  ['ppEp2AuthRespC', 'Ep2AuthRespCode'],
  ['nativeErrorCode', 'NativeErrorCode'],
  ['nativeErrorMessage', 'NativeErrorMessage'],
  ['nativeErrorSource', 'NativeErrorSource'],
];

/** Explains the failures of a payment terminal. */
@Injectable({ providedIn: 'root' })
export class TerminalErrorHandler extends NOXErrorHandler {
  constructor(private readonly logger: LoggingService) {
    super();
  }

  /**
   * Gives undefined for a failure that is not one of the terminal's, and an empty result for one
   * that is known but needs no reaction. The two must not be mixed up.
   */
  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    const message = messageOf(error);
    const { code, data } = terminalFailure(error);
    switch (message) {
      case TerminalError.NO_TERMINAL:
        // The cancel button is used as the way to the page of the devices, where a terminal can be
        // connected.
        return {
          alert: {
            ...alertWith('NO_TERMINAL'),
            cancel: `${TEXTS}.NO_TERMINAL.OPEN-PERIPHERALS`,
            cancelAction: { type: 'navigation', target: 'peripherals' },
          },
        };
      case TerminalError.LOGIN_FAILED:
        // A failed login shows no alert from here; it is passed on as an action with the
        // terminal's id and code.
        return {
          action: {
            type: 'action',
            target: 'logterminalconnectionproblem',
            params: { terminalId: data['tid'], terminalError: code },
          },
        };
      case TerminalError.HARDWARE_INFO_FAILED:
        return {};
      case TerminalError.BALANCE_FAILED:
        // The alert shows only the code, so the details of the failure are kept in the log.
        this.logger.error(NAME, `Balance failed: ${toText(code)} ${attachment(data)}`);
        return { alert: alertWith('BALANCE_FAILED', toText(code)) };
      case TerminalError.TRANSACTION_FAILED:
        this.logger.error(NAME, `Transaction failed: ${toText(code)} ${attachment(data)}`);
        return { alert: alertWith('TRANSACTION_FAILED', toText(code)) };
      case TerminalError.JOB_GONE:
        return { alert: alertWith('JOB_GONE') };
      case TerminalError.PAYMENT_NOT_STORED:
        return { alert: alertWith('PAYMENT_NOT_STORED') };
      default:
        this.logger.error(NAME, 'given error', message, 'is not of type TerminalError');
        return undefined;
    }
  }
}

/** @param code of the terminal, which is shown as it comes */
function alertWith(name: keyof typeof TerminalError, code?: string): ErrorHandlerAlert {
  // The text keys use the name of the member, not its value. With a code, the message is the code
  // itself and must not be translated: 51 is shown as '51'. Without one, the message is a text key
  // like the others.
  return {
    title: `${TEXTS}.${name}.TITLE`,
    subtitle: `${TEXTS}.${name}.SUBTITLE`,
    ...(code === undefined
      ? { message: `${TEXTS}.${name}.MESSAGE` }
      : { message: code, messageTranslate: false }),
    confirm: `${TEXTS}.${name}.CONFIRM`,
    confirmFunc: () => {},
    showExportLog: false,
  };
}

/**
 * Joins the known members in the order of the table and leaves out those that are missing: with
 * only `ppEp2AuthRespC` '51' it gives '(Ep2AuthRespCode: 51;)', and without any of them '()'.
 */
function attachment(data: Record<string, unknown>): string {
  const entries = LOGGED_DATA.flatMap(([member, label]) =>
    data[member] ? `${label}: ${toText(data[member])};` : [],
  );
  return `(${entries.join('')})`;
}
