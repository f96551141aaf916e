/*
 * Reads the identity of the installed app from the system, where Capacitor calls the package name
 * `id`.
 */
import { App } from '@capacitor/app';
import type { AppIdentity, AppInfo } from './app-info';

export class PhoneAppInfo implements AppInfo {
  async load(): Promise<AppIdentity> {
    const { version, build, id } = await App.getInfo();
    return { version, build, packageName: id };
  }
}
