import type { Vibration } from './vibration';

const USUAL_MS = 300;

export class WebVibration implements Vibration {
  async vibrate(): Promise<void> {
    // Not every browser has it, and a desk cannot vibrate anyway.
    if ('vibrate' in navigator) navigator.vibrate(USUAL_MS);
  }
}
