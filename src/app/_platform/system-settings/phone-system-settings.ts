/*
 * Opens pages of the phone's own settings through the native settings plugin. Each method names
 * one page for Android and one for iOS in the same call, so no method has to ask for the platform
 * itself, and a failure of the plugin reaches the caller as a rejection.
 */
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings';
import type { SystemSettings } from './system-settings';

export class PhoneSystemSettings implements SystemSettings {
  readonly isAvailable = true;

  async openApp(): Promise<void> {
    await NativeSettings.open({
      optionAndroid: AndroidSettings.ApplicationDetails,
      optionIOS: IOSSettings.App,
    });
  }

  async openLocation(): Promise<void> {
    await NativeSettings.open({
      optionAndroid: AndroidSettings.Location,
      optionIOS: IOSSettings.LocationServices,
    });
  }

  async openBluetooth(): Promise<void> {
    await NativeSettings.open({
      optionAndroid: AndroidSettings.Bluetooth,
      optionIOS: IOSSettings.Bluetooth,
    });
  }

  /**
   * On iOS this leads to the same Bluetooth page as openBluetooth; only Android has a different
   * target here, the wireless page.
   */
  async openTethering(): Promise<void> {
    await NativeSettings.open({
      optionAndroid: AndroidSettings.Wireless,
      optionIOS: IOSSettings.Bluetooth,
    });
  }
}
