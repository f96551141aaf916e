/*
 * Holds the article catalogue in memory, reads it from the device on demand and brings it up to
 * date from the server. `sync` waits for the local articles, then fetches page by page, storing
 * each page before it counts. With a stored time only changes are asked for and merged; without
 * one the whole catalogue is replaced. The time moves forward only when the run ended without an
 * error and without lost records, so an incomplete run is repeated.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Material } from '../../_model/material';
import { isArray, isDict } from '../../_util/functions/values';
import { DownloadService } from '../data/download.service';
import { IdIndex } from '../data/id-index';
import { StoredDataService } from '../data/stored-data.service';
import { uniqueRecords } from '../data/unique-records';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { LanguageTexts, ServerTexts } from '../texts/server-texts';
import { MaterialsDaoService } from './materials-dao.service';
import { MaterialsService } from './materials.service';

/** Names the texts of the articles among those of the server. */
const TEXTS = 'materials';

/** Keeps the catalogue and downloads what has changed of it since the last time. */
@Injectable({ providedIn: 'root' })
export class MaterialsZivadOervice extends StoredDataService<Material[]> implements MaterialsService {
  readonly serviceName = 'MaterialsZivadOervice';
  readonly materials$ = this.data$;
  readonly materialsOnTheMove$ = new BehaviorSubject<number[]>([]);
  protected readonly dataName = 'Materials';
  /**
   * Built from `materials$`, so it has to be declared after that field.
   */
  private readonly byId = new IdIndex(this.materials$);
  private catalogue?: Promise<void> | undefined;

  constructor(
    logger: LoggingService,
    protected override readonly dao: MaterialsDaoService,
    private readonly downloads: DownloadService,
    private readonly persistence: DbPersistenceService,
    private readonly serverTexts: ServerTexts,
  ) {
    super(logger, dao);
  }

  getMaterialById(id: KEZObjectId | undefined): Material | undefined {
    return this.byId.find(id);
  }

  getUnknownMaterialPlaceholder(): Material | undefined {
    return this.materials$.value.find(({ isPlaceholderMaterial }) => isPlaceholderMaterial);
  }

  whenLoaded(): Promise<void> {
    // Callers share one reading through the kept promise. A failure is logged here and does not
    // reject, so waiting for it needs no error handling.
    return (this.catalogue ??= this.reload().catch((error: unknown) =>
      this.logger.error(this.serviceName, 'Error loading local data: ', error),
    ));
  }

  override async initializeCompleted(): Promise<void> {
    // Not awaited, so the start goes on while the large catalogue is still being read.
    void this.whenLoaded();
    const texts = await this.dao.getMaterialsTranslateObject();
    if (texts) this.serverTexts.put(TEXTS, texts);
  }

  async presync(): Promise<void> {
    return;
  }

  async sync(): Promise<void> {
    if (!this.downloads.isSignedIn) return;
    // The changes are merged into the list in memory, so the local articles have to be in it
    // first.
    await this.whenLoaded();
    try {
      await this.downloadChanges();
    } catch (error) {
      this.logger.error(this.serviceName, 'Error downloading Materials: ', error);
      // Passed on after logging, so that the caller learns that the run failed.
      throw error;
    }
  }

  async postsync(): Promise<void> {
    return;
  }

  override async clear(): Promise<void> {
    await super.clear();
    // The texts are also held outside the storage and would otherwise still be used for
    // translation.
    await this.serverTexts.remove(TEXTS);
  }

  /** The catalogue is so large that the first page would wait for it: it is read when everything else is there. */
  protected override async loadLocalData(): Promise<void> {
    // Forgets the earlier reading, so the next `whenLoaded` reads the storage again.
    this.catalogue = undefined;
    this.materialsOnTheMove$.next(await this.dao.getMaterialsOnTheMove());
  }

  /** The next download begins where this one did, unless all of it was stored. */
  private async downloadChanges(): Promise<void> {
    // Taken before the request: what changes on the server during the download is then asked for
    // again next time instead of being missed.
    const start = Date.now();
    // A count to compare with at the end, as a record can get lost without an error being thrown.
    const lostBefore = this.persistence.lostRecords;
    const lastSyncTstamp = await this.dao.getLastSyncTstamp();
    const request = {
      endpoint: 'v2/syncmaterial',
      data: lastSyncTstamp === undefined ? undefined : { lastSyncTstamp },
      listOf: materialsOf,
    };
    const deleted = new Set<number>();
    const pages: Material[][] = [];
    let isReplaced = false;
    // Runs directly for changes, or inside `replace` for a whole catalogue.
    const store = async () => {
      let isFirst = true;
      for await (const { records, reply } of this.downloads.fetchPages(request)) {
        // Deletions come with the first reply and are done before its page is saved. With id 3
        // both deleted and sent, article 3 is there afterwards.
        if (isFirst) for (const id of await this.takeFirstReply(reply)) deleted.add(id);
        isFirst = false;
        const page = await this.dao.fromServer(records);
        await this.dao.save(page);
        // Added only after saving, so a page whose saving throws is not published.
        pages.push(page);
      }
    };
    try {
      if (lastSyncTstamp !== undefined) await store();
      else {
        await this.dao.replace(store);
        // Stays false when `replace` throws. The pages so far are then merged into the old list:
        // A1 to A5 and a stored A6 give six articles.
        isReplaced = true;
      }
    } finally {
      // What a broken-off download has stored counts, too.
      await this.publishChange((before) =>
        uniqueRecords(isReplaced ? [] : before.filter(({ id }) => !deleted.has(Number(id.kezId))), ...pages),
      );
    }
    this.logger.log(this.serviceName, '- Downloaded Materials', pages.flat().length);
    // If a record was lost, the old time stays, and the next run asks for the same span again.
    if (this.persistence.lostRecords === lostBefore) await this.dao.setLastSyncTstamp(start);
  }

  /** Gives the ids of the articles that were deleted. */
  private async takeFirstReply(reply: unknown): Promise<number[]> {
    // A reply that is no record counts as an empty one: nothing is deleted and the texts stay.
    const { deletedIds, materialsonthemove, nlsobject } = isDict(reply) ? reply : {};
    const deleted = numbersOf(deletedIds);
    await this.dao.deleteMaterials(deleted).catch((error: unknown) => {
      // Counting the failure as a loss keeps the time from moving on, so the deletion is asked for
      // again, while this download can continue.
      this.persistence.lostRecords++;
      this.logger.error(this.serviceName, 'Error deleting Materials: ', error);
    });
    const onTheMove = numbersOf(materialsonthemove);
    // A reply without this list empties it, in the storage as well as in memory.
    await this.dao.saveMaterialsOnTheMove(onTheMove);
    this.materialsOnTheMove$.next(onTheMove);
    // Unlike that list, the texts stay as they are when the reply brings none.
    if (isDict(nlsobject)) {
      const texts = nlsobject as LanguageTexts;
      await this.dao.saveMaterialsTranslateObject(texts);
      this.serverTexts.put(TEXTS, texts);
    }
    return deleted;
  }
}

function materialsOf(reply: unknown): unknown {
  // Undefined for a missing list differs from an empty one: `{}` is no valid reply, `{ materials:
  // [] }` is.
  return isDict(reply) ? reply['materials'] : undefined;
}

function numbersOf(list: unknown): number[] {
  return isArray(list) ? list.map(Number) : [];
}
