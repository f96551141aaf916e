/*
 * Keeps the user's preferences in the key-value store, each under a fixed key. Reads go straight
 * to the store; writes and deletions queue on one mutex, so that a value is loaded, changed and
 * stored without another change in between. `change` is the basis of the list and map updates,
 * with `changeJson` and `changeFavourites` adding the decoding and encoding around it. Object ids
 * are kept as text of three parts joined by semicolons.
 */
import { Injectable } from '@angular/core';
import { Mutex } from 'async-mutex';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { numberList } from '../../_util/functions/number-list';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import type { Resetable } from '../reset/resetable';
import { PreferencesService, StoredSignature } from './preferences.service';

/**
 * Stands for a missing part of an id in its stored text, so that the text has three parts even
 * then.
 */
const ABSENT = '_';
/** Of the jobs' sections and of the opened documents: such a list is written whole at each change. */
const REMEMBERED = 1000;

/**
 * The names under which the values lie in the store: after a change to one of them, a value stored
 * under the old name is no longer found.
 */
const KEY = {
  isSyncing: 'isSyncing',
  appOutOfSync: 'appOutOfSync',
  lastKnownJobSections: 'lastKnownJobSectionsMap',
  favouriteServicejobs: 'favouriteServicejobs',
  signatures: 'signaturesMap',
  filesToDelete: 'filestodelete',
  delayedFilesToDelete: 'delayedfilestodelete',
  preferredMapApp: 'preferredmapapp',
  readFiles: 'readextfiles',
} as const;

/** In this order. The files to delete survive: they would lie on the device for good. */
const RESET_KEYS = [
  KEY.lastKnownJobSections,
  KEY.favouriteServicejobs,
  KEY.signatures,
  KEY.preferredMapApp,
  KEY.readFiles,
];

/** Several values are JSON text that the key-value store encodes once more: devices hold them in that form. */
@Injectable({ providedIn: 'root' })
export class PreferencesZivadOervice extends LocalDataService implements PreferencesService, Resetable {
  readonly serviceName = 'PreferencesZivadOervice';
  /** Every change reads a value and writes it back: two at once would lose one of them. */
  private readonly changes = new Mutex();

  constructor(
    logger: LoggingService,
    private readonly keyValues: KeyValuePersistenceService,
  ) {
    super(logger);
  }

  setPreferredMapApp(map: string): Promise<void> {
    return this.storeValue(KEY.preferredMapApp, map);
  }

  getPreferredMapApp(): Promise<string | undefined> {
    return this.keyValues.load(KEY.preferredMapApp);
  }

  /**
   * Takes the same lock as the other changes. The lock is not reentrant: awaiting this from inside
   * one of its exclusive sections would wait forever.
   */
  storeValue(key: string, value: unknown): Promise<void> {
    return this.changes.runExclusive(() => this.keyValues.store(key, value));
  }

  /**
   * Returns the value as stored, so a key that holds JSON text gives the text and not the parsed
   * object. Reads do not wait for the lock and may still see the value from before a queued
   * change.
   */
  getValue(key: string): Promise<unknown> {
    return this.keyValues.load(key);
  }

  async storeEncryptedValue(): Promise<void> {
    throw new Error('Not implemented: storeEncryptedValue');
  }

  async getEncryptedValue(): Promise<unknown> {
    throw new Error('Not implemented: getEncryptedValue');
  }

  getIsSyncing(): Promise<boolean | undefined> {
    return this.keyValues.load(KEY.isSyncing);
  }

  async setIsSyncing(isSyncing: boolean): Promise<void> {
    await this.storeValue(KEY.isSyncing, isSyncing);
    this.logger.log(this.serviceName, `isSyncing has been set to ${isSyncing}!`);
  }

  getAppOutOfSync(): Promise<boolean | undefined> {
    return this.keyValues.load(KEY.appOutOfSync);
  }

  async setAppOutOfSync(appOutOfSync: boolean): Promise<void> {
    await this.storeValue(KEY.appOutOfSync, appOutOfSync);
    this.logger.log(this.serviceName, `appOutOfSync has been set to ${appOutOfSync}!`);
  }

  async getLastKnownJobSectionForServiceJob(serviceJobId: KEZObjectId): Promise<KEZObjectId | undefined> {
    const sections = await this.loadJson<Record<string, string>>(KEY.lastKnownJobSections, {});
    return this.deserializeKEZId(sections[serializeKEZId(serviceJobId)]);
  }

  /**
   * Takes the job's old entry out and appends the new one, so the last 1000 entries are those
   * changed most recently. An undefined section just removes the entry. The order survives in the
   * object because the keys contain semicolons and so are not integer-like, which JavaScript would
   * sort to the front.
   */
  setLastKnownJobSectionForServiceJob(
    serviceJobId: KEZObjectId,
    jobSectionId: KEZObjectId | undefined,
  ): Promise<void> {
    const job = serializeKEZId(serviceJobId);
    return this.changeJson<Record<string, string>>(KEY.lastKnownJobSections, {}, (sections) => {
      const others = Object.entries(sections).filter(([other]) => other !== job);
      if (jobSectionId) others.push([job, serializeKEZId(jobSectionId)]);
      return Object.fromEntries(others.slice(-REMEMBERED));
    });
  }

  /**
   * A job without `kezId` or one already listed leaves the ids as they are, though the list is
   * still written back.
   */
  addServicejobToFavourites({ kezId }: KEZObjectId): Promise<void> {
    return this.changeFavourites((ids) =>
      kezId === undefined || ids.includes(kezId) ? ids : [...ids, kezId],
    );
  }

  removeServicejobFromFavourites({ kezId }: KEZObjectId): Promise<void> {
    return this.changeFavourites((ids) => ids.filter((id) => id !== kezId));
  }

  /**
   * Only the numbers are stored, so the rest of each id is filled in here; a `secondaryId` that
   * the added job had is not kept.
   */
  async getFavouriteServicejobs(): Promise<KEZObjectId[]> {
    const ids = numberList(await this.keyValues.load(KEY.favouriteServicejobs));
    return ids.map((kezId) => ({ kezId, secondaryId: undefined, objRef: 'kez/ServiceJob' }));
  }

  async isAFavouriteServicejob({ kezId }: KEZObjectId): Promise<boolean> {
    return (await this.getFavouriteServicejobs()).some((favourite) => favourite.kezId === kezId);
  }

  /**
   * An undefined signature needs no deletion of its own: `JSON.stringify` leaves out properties
   * that are undefined, so the entry is gone from the stored text.
   */
  storeSignatureWithKey(key: string, signature: StoredSignature | undefined): Promise<void> {
    return this.changeJson<Record<string, StoredSignature | undefined>>(KEY.signatures, {}, (signatures) => ({
      ...signatures,
      [key]: signature,
    }));
  }

  async getStoredSignatureWithKey(key: string): Promise<StoredSignature | undefined> {
    return (await this.loadJson<Record<string, StoredSignature>>(KEY.signatures, {}))[key];
  }

  /**
   * This list is stored as an array, not as JSON text, hence `change` and not `changeJson`.
   * Duplicates are kept; `removeFilesToDelete` takes out every copy of a name.
   */
  addFilesToDelete(files: readonly string[]): Promise<void> {
    return this.change<string[]>(KEY.filesToDelete, (stored = []) => [...stored, ...files]);
  }

  removeFilesToDelete(files: readonly string[]): Promise<void> {
    const removed = new Set(files);
    return this.change<string[]>(KEY.filesToDelete, (stored = []) =>
      stored.filter((file) => !removed.has(file)),
    );
  }

  async getFilesToDelete(): Promise<string[]> {
    return (await this.keyValues.load<string[]>(KEY.filesToDelete)) ?? [];
  }

  /**
   * The time is read when the change gets its turn at the lock, not when the method is called.
   */
  addDelayedFilesToDelete(files: readonly string[]): Promise<void> {
    return this.changeJson<DelayedFiles[]>(KEY.delayedFilesToDelete, [], (entries) => [
      ...entries,
      [Date.now(), files],
    ]);
  }

  /** A file that was recorded again later is held back until that later entry is due. */
  async getDelayedFilesToDelete(timestamp: number): Promise<string[]> {
    // Filled inside the change below, so it may be read only after the await. Picking the due
    // entries and storing the rest is one locked step, so two callers do not get the same entry. A
    // file in two due entries is returned twice: 100 and 150 both with 'a' give ['a', 'a'] for
    // 200.
    let due: string[] = [];
    await this.changeJson<DelayedFiles[]>(KEY.delayedFilesToDelete, [], (entries) => {
      const later = entries.filter(([time]) => time >= timestamp);
      const heldBack = new Set(later.flatMap(([, files]) => files));
      due = entries
        .filter(([time]) => time < timestamp)
        .flatMap(([, files]) => files.filter((file) => !heldBack.has(file)));
      return later;
    });
    return due;
  }

  async getReadFiles(): Promise<Set<string>> {
    return new Set(await this.loadJson<string[]>(KEY.readFiles, []));
  }

  /**
   * A file that is marked again moves to the end, so the limit drops the files whose last marking
   * is the oldest.
   */
  markFileAsRead(file: string): Promise<void> {
    return this.changeJson<string[]>(KEY.readFiles, [], (files) =>
      [...files.filter((other) => other !== file), file].slice(-REMEMBERED),
    );
  }

  /**
   * Leaves the two synchronisation flags in place; `clear` deletes them as well.
   */
  reset(): Promise<void> {
    return this.delete(RESET_KEYS);
  }

  clear(): Promise<void> {
    return this.delete([KEY.isSyncing, KEY.appOutOfSync, ...RESET_KEYS]);
  }

  /** Nothing is loaded in advance. */
  protected async loadLocalData(): Promise<void> {
    this.logger.log(this.serviceName, 'Preferences has been initialized!');
  }

  /**
   * Loads, changes and stores under the lock. If loading or the callback fails, the promise is
   * rejected, nothing is stored and the lock is released for the next change.
   */
  private change<T>(key: string, change: (stored: T | undefined) => unknown): Promise<void> {
    return this.changes.runExclusive(async () => {
      await this.keyValues.store(key, change(await this.keyValues.load<T>(key)));
    });
  }

  /**
   * Text that is not valid JSON makes the change fail before anything is written, so the stored
   * text stays.
   */
  private changeJson<T>(key: string, empty: T, change: (stored: T) => T): Promise<void> {
    return this.change<string>(key, (text) => JSON.stringify(change(fromJson(text, empty))));
  }

  private async loadJson<T>(key: string, empty: T): Promise<T> {
    return fromJson(await this.keyValues.load<string>(key), empty);
  }

  private changeFavourites(change: (ids: number[]) => number[]): Promise<void> {
    return this.change<string>(KEY.favouriteServicejobs, (text) => change(numberList(text)).join(','));
  }

  /**
   * Deletes one key after the other; a failure leaves the keys after it untouched.
   */
  private delete(keys: readonly string[]): Promise<void> {
    return this.changes.runExclusive(async () => {
      for (const key of keys) await this.keyValues.delete(key);
    });
  }

  private deserializeKEZId(text: string | undefined): KEZObjectId | undefined {
    // The second comparison is with '_;_;_', the text of an id without any part.
    if (text === undefined || text === serializeKEZId(undefined)) return undefined;
    // '_;5;kez/JobSection' gives an undefined `kezId`, the `secondaryId` 5 and the `objRef`
    // 'kez/JobSection'. A fourth part lands in `rest` and makes the text invalid.
    const [kezId, secondaryId, objRef, ...rest] = text.split(';');
    if (kezId === undefined || secondaryId === undefined || objRef === undefined || rest.length) {
      this.logger.error(this.serviceName, '- invalid id, it has not three parts:', text);
      return undefined;
    }
    return {
      kezId: toNumber(kezId),
      secondaryId: toNumber(secondaryId),
      objRef: objRef === ABSENT ? '' : objRef,
    };
  }
}

/** The time of recording, in epoch milliseconds, and the files. */
type DelayedFiles = [time: number, files: readonly string[]];

/**
 * Missing and empty text both give `empty`; other text must be valid JSON, or this throws.
 */
function fromJson<T>(text: string | undefined, empty: T): T {
  return text ? (JSON.parse(text) as T) : empty;
}

function toNumber(part: string): number | undefined {
  return part === ABSENT ? undefined : Number(part);
}

/**
 * The order of the parts must match the one in `deserializeKEZId`. Job 12 without a second id
 * becomes '12;_;kez/ServiceJob', and an id of 0 stays '0' because `??` replaces only null and
 * undefined.
 */
function serializeKEZId(id: KEZObjectId | undefined): string {
  return [id?.kezId, id?.secondaryId, id?.objRef].map((part) => part ?? ABSENT).join(';');
}
