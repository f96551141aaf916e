import type { Pin } from './pin';

/** With what a plan closes as a modal; with `canceled` when the user has chosen no pin. */
export interface ChosenPin {
  pin: Pin;
}
