/*
 * Passes the frame's calls on to Capacitor plugins, one of which is registered here by name; a
 * plugin's failure rejects the method that called it.
 */
import { App } from '@capacitor/app';
import { registerPlugin } from '@capacitor/core';
import { SplashScreen } from '@capacitor/splash-screen';
import { StatusBar, Style } from '@capacitor/status-bar';
import type { AppFrame } from './app-frame';

interface TerminateNotificationPlugin {
  setupTerminateNotification(options: { title: string; message: string }): Promise<void>;
}

/**
 * The name must match that of the native plugin. Registering gives a proxy, so a missing native
 * side shows at the first call and not here.
 */
const TerminateNotification = registerPlugin<TerminateNotificationPlugin>('TerminateNotification');

export class PhoneAppFrame implements AppFrame {
  async setTerminateNotice(title: string, message: string): Promise<void> {
    await TerminateNotification.setupTerminateNotification({ title, message });
  }

  async hideSplash(): Promise<void> {
    await SplashScreen.hide();
    // Dark text on the light header, and the reverse while the device is in dark mode.
    await StatusBar.setStyle({ style: Style.Default });
  }

  async minimize(): Promise<void> {
    await App.minimizeApp();
  }
}
