/*
 * Collects the members that describe device, app and push registration for a request. The
 * constructor starts taking the registration at once, and getMembers reads whatever has arrived by
 * then. Waiting for it ends after five seconds at the latest; a registration that comes later is
 * still stored and goes out with the next request.
 */
import { Injectable } from '@angular/core';
import { NOXUtils } from '../../_util/nox-utils';
import { AppService } from '../app/app.service';
import { LoggingService } from '../logging/logging.service';
import { PushNotificationsService, PushRegistration } from '../push-notifications/push-notifications.service';

/** The registration may wait for the user's answer; requests then go without it. */
const REGISTRATION_TIMEOUT = 5000;

/** What every signed-in request tells about the device and the app. */
@Injectable({ providedIn: 'root' })
export class RequestEnvelopeService {
  /**
   * Empty until the registration arrives, so that getMembers can read id and type from it at any
   * time.
   */
  private registration: PushRegistration = {};
  private readonly registered: Promise<void>;
  private registrationAwaited: Promise<unknown> | undefined;

  constructor(
    private readonly app: AppService,
    private readonly logger: LoggingService,
    pushNotifications: PushNotificationsService,
  ) {
    this.registered = this.takeRegistration(pushNotifications.regId);
  }

  /** In the order in which the back end gets them. A member without a value does not reach it. */
  async getMembers(): Promise<Record<string, unknown>> {
    const tokenid = await this.app.getTokenId();
    const device = await this.app.getDeviceInfo();
    const appversion = await this.app.getBuildNumber();
    const packageName = await this.app.getPackageName();
    const versionName = await this.app.getAppVersion();
    // All calls share this one promise. Once it has settled, later calls pass without waiting
    // again, even if the timer won.
    await (this.registrationAwaited ??= Promise.race([this.registered, NOXUtils.wait(REGISTRATION_TIMEOUT)]));
    const { id, type } = this.registration;
    // Platform android gives OS_ANDROID and type FCM gives CMT_FCM; an empty id becomes undefined.
    return {
      tokenid,
      appType: 'AT_IONIC',
      appversion,
      andversion: device.osVersion,
      model: device.model,
      manufacturer: device.manufacturer,
      deviceName: device.name,
      memUsed: device.memUsed,
      realDiskFree: device.realDiskFree,
      realDiskTotal: device.realDiskTotal,
      webViewVersion: device.webViewVersion,
      operatingSystem: device.platform === 'web' ? undefined : `OS_${device.platform.toUpperCase()}`,
      packageName,
      versionName,
      regId: id || undefined,
      reqType: type ? `CMT_${type.toUpperCase()}` : undefined,
    };
  }

  private async takeRegistration(regId: Promise<PushRegistration>): Promise<void> {
    // Caught here so that registered never rejects, which would make the race in getMembers fail.
    try {
      this.registration = await regId;
    } catch (error) {
      this.logger.warn('RequestEnvelopeService', '- there is no push registration', error);
    }
  }
}
