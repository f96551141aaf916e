import type { DeviceInfo } from '@capacitor/device';
import { Subject } from 'rxjs';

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
  /** Absent while it is undecided. */
  abstract isVersionUpdate(): Promise<boolean> | undefined;
}
