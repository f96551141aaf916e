/*
 * Checks permission and shows notices through the Capacitor plugin. `show` does not look at the
 * permission itself.
 */
import { LocalNotifications as Plugin } from '@capacitor/local-notifications';
import { NOXUtils } from '../../_util/nox-utils';
import type { LocalNotifications } from './local-notifications';

const ICON = 'notification_icon';
/**
 * Ids are signed 32-bit integers: `show` draws from -2147483648 to 2147483647, both of which fit.
 */
const MAX_ID = 2 ** 31 - 1;

/** The plugin has a browser side of its own, over the browser's notifications. */
export class DeviceLocalNotifications implements LocalNotifications {
  async isAllowed(): Promise<boolean> {
    return (await Plugin.checkPermissions()).display === 'granted';
  }

  async askForPermission(): Promise<void> {
    if ((await Plugin.checkPermissions()).display !== 'denied') await Plugin.requestPermissions();
  }

  /**
   * A random default `id` makes it very unlikely that a notice replaces an earlier one.
   */
  async show(
    title: string,
    body: string,
    id = NOXUtils.randomIntFromInterval(-MAX_ID - 1, MAX_ID),
  ): Promise<void> {
    const look = { smallIcon: ICON, largeIcon: ICON, autoCancel: true, actionTypeId: 'testActionTypeid' };
    // Without a `schedule` the plugin does not wait for a later time.
    await Plugin.schedule({ notifications: [{ id, title, body, ...look }] });
  }
}
