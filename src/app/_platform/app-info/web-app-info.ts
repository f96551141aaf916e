import { format } from 'date-fns';
import { version } from '../../../../package.json';
import type { AppIdentity, AppInfo } from './app-info';

/** A browser does not tell when the app was updated: each new hour counts as a new build. */
export class WebAppInfo implements AppInfo {
  async load(): Promise<AppIdentity> {
    return { version, build: format(new Date(), 'yyyyMMddHH'), packageName: 'app.kez.web' };
  }
}
