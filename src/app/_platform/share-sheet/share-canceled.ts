/** The message of the failure when the user closes the sheet. */
export const SHARE_CANCELED = 'Share canceled';
