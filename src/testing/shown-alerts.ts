/*
 * Records each alert instead of presenting it, newest last, and lets a test run the handler of a
 * button. Lookups go to the newest alert only.
 */
import type { AlertButton, AlertOptions } from '@ionic/angular';
import { AlertPresenter } from '../app/_services/alert/alert-presenter';

/** Keeps the alerts in place of showing them, and taps their buttons. */
export class ShownAlerts extends AlertPresenter {
  readonly alerts: AlertOptions[] = [];

  override async present(options: AlertOptions): Promise<void> {
    // Resolves at once, without waiting for a tap.
    this.alerts.push(options);
  }

  get last(): AlertOptions {
    const alert = this.alerts.at(-1);
    if (!alert) throw new Error('No alert was shown');
    return alert;
  }

  get lastButtons(): AlertButton[] {
    return (this.last.buttons ?? []).map((button) =>
      typeof button === 'string' ? { text: button } : button,
    );
  }

  /** Gives what the button's handler answers. */
  async tap(text: string, inputs: Record<string, unknown> = {}): Promise<unknown> {
    // The text must match exactly. A tap leaves the alert in the list, so it can be tapped again.
    const button = this.lastButtons.find((candidate) => candidate.text === text);
    if (!button) throw new Error(`No button "${text}" in ${JSON.stringify(this.last)}`);
    return button.handler?.(inputs);
  }
}
