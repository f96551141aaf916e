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
