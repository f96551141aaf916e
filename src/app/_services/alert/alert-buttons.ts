import type { AlertButton } from '@ionic/angular';

/**
 * Receives the values of the alert's inputs, keyed by input name. The alert closes once the handler is done, and
 * stays open when it answers false.
 */
export type AlertButtonHandler = NonNullable<AlertButton['handler']>;

export function cancelButton(text: string, handler: AlertButtonHandler | undefined): AlertButton {
  return { text, role: 'cancel', cssClass: 'primary', handler };
}

/** A confirm button needs both a text and something to do. */
export function confirmButtons(
  text: string | undefined,
  handler: AlertButtonHandler | undefined,
  cssClass?: string,
): AlertButton[] {
  return text && handler ? [{ text, cssClass, handler }] : [];
}
