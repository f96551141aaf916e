import type { KEZObjectId } from '../../_model/kez-object-id';

/** A signature that the user may use again. */
export interface StoredSignature {
  /** Reference to the file that holds the picture. */
  image: string;
  timestamp: number;
}

/** Small facts that the device remembers for the user. */
export abstract class PreferencesService {
  abstract setPreferredMapApp(map: string): Promise<void>;
  abstract getPreferredMapApp(): Promise<string | undefined>;

  abstract storeValue(key: string, value: unknown): Promise<void>;
  abstract getValue(key: string): Promise<unknown>;
  /** Always fails: nothing stores encrypted values yet. */
  abstract storeEncryptedValue(key: string, value: unknown): Promise<void>;
  abstract getEncryptedValue(key: string): Promise<unknown>;

  /** A synchronisation has started and not ended; also after the app was killed in the middle of it. */
  abstract getIsSyncing(): Promise<boolean | undefined>;
  abstract setIsSyncing(isSyncing: boolean): Promise<void>;
  /** The last synchronisation failed or was cut off. */
  abstract getAppOutOfSync(): Promise<boolean | undefined>;
  abstract setAppOutOfSync(appOutOfSync: boolean): Promise<void>;

  abstract getLastKnownJobSectionForServiceJob(serviceJobId: KEZObjectId): Promise<KEZObjectId | undefined>;
  abstract setLastKnownJobSectionForServiceJob(
    serviceJobId: KEZObjectId,
    jobSectionId: KEZObjectId | undefined,
  ): Promise<void>;

  abstract addServicejobToFavourites(servicejobId: KEZObjectId): Promise<void>;
  abstract removeServicejobFromFavourites(servicejobId: KEZObjectId): Promise<void>;
  abstract getFavouriteServicejobs(): Promise<KEZObjectId[]>;
  abstract isAFavouriteServicejob(servicejobId: KEZObjectId): Promise<boolean>;

  /** An absent signature removes the stored one. */
  abstract storeSignatureWithKey(key: string, signature: StoredSignature | undefined): Promise<void>;
  abstract getStoredSignatureWithKey(key: string): Promise<StoredSignature | undefined>;

  /** Files that are deleted once no action waits in the outbox. */
  abstract addFilesToDelete(files: readonly string[]): Promise<void>;
  abstract removeFilesToDelete(files: readonly string[]): Promise<void>;
  abstract getFilesToDelete(): Promise<string[]>;
  /** Files that are held back for a while first. */
  abstract addDelayedFilesToDelete(files: readonly string[]): Promise<void>;
  /** Hands over, and forgets, the files recorded before `timestamp`. */
  abstract getDelayedFilesToDelete(timestamp: number): Promise<string[]>;

  /** Local names of the attached files that the user has opened. */
  abstract getReadFiles(): Promise<Set<string>>;
  abstract markFileAsRead(file: string): Promise<void>;
}
