import type { AlertButton } from '@ionic/angular';

/**
 * Receives the values of the alert's inputs, keyed by input name. The alert closes at once and does not wait for what
 * the handler starts; it stays open when the handler answers `false` without a promise.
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

/**
 * The toolkit keeps an alert open until its button's handler is done, and for good when that fails. Here a failure
 * reaches the global error handler, like any other that nobody caught.
 */
export function closingAtOnce(button: AlertButton | string): AlertButton | string {
  if (typeof button === 'string' || !button.handler) return button;
  const { handler } = button;
  return {
    ...button,
    handler: (values) => {
      try {
        return handler(values) !== false;
      } catch (error) {
        reportError(error);
        return true;
      }
    },
  };
}
