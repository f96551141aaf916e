import { App } from '@capacitor/app';
import { Subject } from 'rxjs';
import type { AppState } from './app-state';

/** Serves phones and browsers alike: in a browser, a hidden tab is an app in the background. */
export class DeviceAppState implements AppState {
  isActive = true;
  readonly changes$ = new Subject<boolean>();

  constructor() {
    void App.addListener('appStateChange', ({ isActive }) => this.publish(isActive));
    void App.getState().then(({ isActive }) => this.publish(isActive));
  }

  private publish(isActive: boolean): void {
    if (isActive === this.isActive) return;
    this.isActive = isActive;
    this.changes$.next(isActive);
  }
}
