import type { CommunityDeviceInfo } from '@capacitor-community/device';
import type { DeviceInfo as CoreDeviceInfo } from '@capacitor/device';
import { Subject } from 'rxjs';

/** A browser does not tell its storage. */
export type DeviceInfo = CoreDeviceInfo & Pick<CommunityDeviceInfo, 'realDiskFree' | 'realDiskTotal'>;

/** Who this device and this build are towards the back end. */
export abstract class AppService {
  abstract readonly tokenEvent$: Subject<string | undefined>;
  abstract getAppVersion(): Promise<string | undefined>;
  abstract getBuildNumber(): Promise<string | undefined>;
  abstract getPackageName(): Promise<string | undefined>;
  abstract getDeviceInfo(): Promise<DeviceInfo>;
  /** The id that the back end gave this device; a secret: never log it. */
  abstract getTokenId(): Promise<string | undefined>;
  abstract updateTokenId(tokenId: string): Promise<void>;
  /**
   * Ends when it is decided, which waits for the sign-in to be set up, and with nothing when it cannot be told. Absent
   * while no identity server is known.
   */
  abstract isVersionUpdate(): Promise<boolean | undefined> | undefined;
  /** What follows from the update is under way. Until then it is one at each start. */
  abstract settleVersionUpdate(): Promise<void>;
}
