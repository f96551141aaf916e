import type { AppFrame } from './app-frame';

/** A browser has its own frame, which the app leaves alone. */
export class WebAppFrame implements AppFrame {
  async setTerminateNotice(): Promise<void> {
    return;
  }

  async hideSplash(): Promise<void> {
    return;
  }

  async minimize(): Promise<void> {
    return;
  }
}
