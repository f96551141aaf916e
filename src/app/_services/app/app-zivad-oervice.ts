/*
 * Tells who this device and this build are, asks for a missing token id, and decides once per
 * start whether the app was updated. The constructor starts all reading at once, and the getters
 * hand out the resulting promises. Each change of the token id or of the sign-in state runs the
 * same check, which opens the page for the token id when a signed-in user has none. The update
 * check compares the stored build with the running one and waits for the sign-in; after an update
 * for a signed-in user, a known older build stays stored until settleVersionUpdate.
 */
import { Injectable } from '@angular/core';
import { CommunityDevice } from '@capacitor-community/device';
import { Device } from '@capacitor/device';
import { filter, firstValueFrom, Subject } from 'rxjs';
import { AppIdentity, AppInfo } from '../../_platform/app-info/app-info';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { AuthenticationService } from '../authentication/authentication.service';
import { LoggingService } from '../logging/logging.service';
import type { Resetable } from '../reset/resetable';
import { AppDaoService } from './app-dao.service';
import { AppService, DeviceInfo } from './app.service';
import { TokenIdPagePresenter } from './token-id-page-presenter';

@Injectable({ providedIn: 'root' })
export class AppZivadOervice extends AppService implements Resetable {
  readonly serviceName = 'AppZivadOervice';
  /**
   * Keeps no last value: who subscribes late gets the current token id from getTokenId.
   */
  readonly tokenEvent$ = new Subject<string | undefined>();
  /**
   * Does not reject: after a failure it is an empty object, so version, build and package name are
   * undefined.
   */
  private readonly identity: Promise<Partial<AppIdentity>>;
  private readonly deviceInfo: Promise<DeviceInfo>;
  /** Tried again after a failure: the device's key store may have been locked. */
  private tokenId = sharedAttempt(() => this.dao.loadTokenId());
  private readonly versionUpdate: Promise<boolean | undefined>;
  private isTokenIdPageOpen = false;

  constructor(
    private readonly logger: LoggingService,
    private readonly dao: AppDaoService,
    private readonly authentication: AuthenticationService,
    private readonly tokenIdPage: TokenIdPagePresenter,
    appInfo: AppInfo,
  ) {
    super();
    this.identity = appInfo.load().catch((error: unknown) => {
      this.logger.error(this.serviceName, '- Could not read the app information', error);
      return {};
    });
    this.deviceInfo = loadDeviceInfo();
    // This only logs the failure. Callers of getDeviceInfo still get the rejection, as they are
    // given the original promise.
    this.deviceInfo.catch((error: unknown) =>
      this.logger.error(this.serviceName, '- Could not read the device information', error),
    );
    this.tokenEvent$.subscribe(() => void this.blockApplicationWithoutTokenId());
    this.authentication.authenticationState.subscribe(() => void this.blockApplicationWithoutTokenId());
    this.tokenId().then(
      (tokenId) => this.tokenEvent$.next(tokenId),
      (error: unknown) => {
        this.logger.error(this.serviceName, '- Could not read the token id', error);
        // A failed read opens no page by itself. The check set off here reads the token id again,
        // and ends with a log entry if that fails too.
        this.tokenEvent$.next(undefined);
      },
    );
    // Needs the identity, which must be set before, because the check reads it for the build
    // number right away.
    this.versionUpdate = this.checkForAppUpdate();
  }

  async getAppVersion(): Promise<string | undefined> {
    return (await this.identity).version;
  }

  async getBuildNumber(): Promise<string | undefined> {
    return (await this.identity).build;
  }

  async getPackageName(): Promise<string | undefined> {
    return (await this.identity).packageName;
  }

  getDeviceInfo(): Promise<DeviceInfo> {
    return this.deviceInfo;
  }

  getTokenId(): Promise<string | undefined> {
    return this.tokenId();
  }

  async updateTokenId(tokenId: string): Promise<void> {
    // Stored first: if that fails, the former token id stays in use and no event is sent.
    await this.dao.saveTokenId(tokenId);
    this.replaceTokenId(tokenId);
  }

  isVersionUpdate(): Promise<boolean | undefined> | undefined {
    return this.authentication.finishedSetup() && this.versionUpdate;
  }

  async settleVersionUpdate(): Promise<void> {
    const build = await this.getBuildNumber();
    if (build !== undefined) await this.dao.saveBuildVersion(build);
  }

  async reset(): Promise<void> {
    this.logger.log(this.serviceName, '- The token id is kept');
  }

  async clear(): Promise<void> {
    await this.dao.clear();
    this.replaceTokenId(undefined);
  }

  private replaceTokenId(tokenId: string | undefined): void {
    // Later reads get this value without the storage. It is replaced before the event, since the
    // check that the event sets off reads it.
    this.tokenId = () => Promise.resolve(tokenId);
    this.tokenEvent$.next(tokenId);
  }

  /**
   * Repeats itself after each closing of the page, until there is a token id or nobody is signed
   * in.
   */
  private async blockApplicationWithoutTokenId(): Promise<void> {
    try {
      const hasTokenId = (await this.tokenId()) !== undefined;
      // Nothing is awaited between this test and setting the flag, so two checks running at the
      // same time cannot both open a page.
      if (hasTokenId || !this.authentication.authenticationState.value || this.isTokenIdPageOpen) return;
      this.isTokenIdPageOpen = true;
      // The flag is also released when the page fails to open. That failure ends the check instead
      // of repeating it, which avoids an endless loop.
      await this.tokenIdPage.present().finally(() => (this.isTokenIdPageOpen = false));
    } catch (error) {
      this.logger.error(this.serviceName, '- Could not ask for the token id', error);
      return;
    }
    // The user may have signed out and in again while the page was closing.
    await this.blockApplicationWithoutTokenId();
  }

  /**
   * True means an update for a signed-in user, false the same build, and undefined anything else.
   * From "41" to "42" with a user signed in gives true and leaves "41" stored; from "42" to "41"
   * gives undefined and stores "41".
   */
  private async checkForAppUpdate(): Promise<boolean | undefined> {
    try {
      const build = await this.getBuildNumber();
      if (build === undefined) return undefined;
      const stored = await this.dao.loadBuildVersion();
      if (stored === build) return false;
      const isNewDevice = stored === undefined;
      const isUpdate = isNewDevice || !isOlder(build, stored);
      // A new device is stored before the wait for the sign-in, so the next start with this build
      // answers false even if the app ends meanwhile.
      if (isNewDevice) await this.dao.saveBuildVersion(build);
      const isSignedIn = isUpdate && (await this.isSignedInAfterSetup());
      // The next start decides when this one ends before the sign-in is renewed, as it does without a network.
      const isDecided = !isUpdate || (!isSignedIn && !this.authentication.hasRefreshToken());
      // Without a refresh token no sign-in can be renewed, so the update is settled here. With
      // one, the old build stays for the next start.
      if (isDecided && !isNewDevice) await this.dao.saveBuildVersion(build);
      return isSignedIn || undefined;
    } catch (error) {
      this.logger.warn(
        this.serviceName,
        'Could not check for App Update - storage does not return an old version',
        error,
      );
      return undefined;
    }
  }

  /** The first set-up may begin later than this service. */
  private async isSignedInAfterSetup(): Promise<boolean> {
    // An error ends the wait as well. It is thrown on to checkForAppUpdate, which answers
    // undefined and leaves a known older build stored.
    const settled = this.authentication.setup.pipe(filter(({ finished, error }) => finished || !!error));
    const { error } = await firstValueFrom(settled);
    if (error) throw error;
    return this.authentication.authenticationState.value;
  }
}

async function loadDeviceInfo(): Promise<DeviceInfo> {
  // The storage figures are optional, so their failure is swallowed. A failure of Device.getInfo
  // rejects, and its values win where both have the same member.
  const storage = await CommunityDevice.getInfo().catch(() => undefined);
  return { ...storage, ...(await Device.getInfo()) };
}

/**
 * Compares as numbers when both are digits only, so 99 is older than 100. Otherwise the text order
 * decides: "1.0.a" is older than "1.0.b".
 */
function isOlder(build: string, other: string): boolean {
  const areNumbers = [build, other].every((text) => /^\d+$/.test(text));
  return areNumbers ? Number(build) < Number(other) : build < other;
}
