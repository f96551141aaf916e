import { KEZAction } from '../../_model/kez-action';

/** Texts are translation keys; they are looked up when the alert is shown. */
export interface ErrorHandlerAlert {
  title: string;
  subtitle: string;
  message: string;
  /** False: `message` is finished text. */
  messageTranslate?: boolean;
  confirm?: string;
  /** Wins over `confirmFunc`. */
  confirmAction?: KEZAction;
  confirmFunc?: () => void;
  /** Without it the alert has no cancel button. */
  cancel?: string;
  /** Wins over `cancelFunc`. */
  cancelAction?: KEZAction;
  cancelFunc?: () => void;
  showExportLog: boolean;
}

/** What the user gets for a failure. With neither member the failure is handled and nothing is shown. */
export interface ErrorHandlerResult {
  /** Started before the alert is shown. */
  action?: KEZAction;
  alert?: ErrorHandlerAlert;
}
