/*
 * Downloads the server's own wording of texts, stores it and lays it over the built-in texts
 * through `ServerTexts`. A start has two steps: `loadLocalData` sets the beginning of the week,
 * and `initializeCompleted` later reads the stored texts. A sync goes through `renew`, which
 * replaces the earlier texts as a whole, whereas `publish` just adds to what is shown.
 */
import { Injectable } from '@angular/core';
import { setDefaultOptions } from 'date-fns';
import { APILevel } from '../communication/api-level';
import { DownloadService } from '../data/download.service';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { ServerTexts } from '../texts/server-texts';
import { TranslationDaoService, type TranslationDocument } from './translation-dao.service';
import type { TranslationsService } from './translations.service';

/**
 * date-fns counts the days of the week from Sunday as 0.
 */
const MONDAY = 1;

@Injectable({ providedIn: 'root' })
export class TranslationsZivadOervice
  extends SyncedDataService<TranslationDocument>
  implements TranslationsService
{
  /**
   * Also the name of the area in `ServerTexts`: put, replace and remove must use the same one to
   * reach the same texts.
   */
  readonly serviceName = 'TranslationsZivadOervice';
  protected readonly dataName = 'Translations';
  protected readonly endpoint = 'translations';
  protected readonly whenSignedOut = 'skip';
  protected override readonly neededLevel = APILevel.CUSTOMTRANSLATIONS;

  constructor(
    logger: LoggingService,
    dao: TranslationDaoService,
    downloads: DownloadService,
    private readonly serverTexts: ServerTexts,
  ) {
    super(logger, dao, downloads);
  }

  override async initializeCompleted(): Promise<void> {
    // Initialising the app anew asks once for each service; the texts are in effect already.
    if (this.data$.value !== this.dao.empty) return;
    try {
      await this.reload();
    } catch (error) {
      // Logged and thrown on, so the caller learns of the failure as well.
      this.logger.error(this.serviceName, 'Error loading local Translations: ', error);
      throw error;
    }
  }

  override async clear(): Promise<void> {
    await super.clear();
    // Comes second: if clearing the data fails, the texts stay on the screen.
    await this.serverTexts.remove(this.serviceName);
  }

  /** The earlier texts are taken back when the new ones are there. */
  protected override async renew(): Promise<TranslationDocument> {
    // Must come first: a failed download throws here and leaves the earlier texts in place.
    // Without `kezlabels`, the empty object then takes back whatever this service had laid.
    const document = await super.renew();
    await this.serverTexts.replace(this.serviceName, document.kezlabels ?? {});
    return document;
  }

  /** The stored texts follow in `initializeCompleted`: texts that cannot be read must not stop the start. */
  protected override async loadLocalData(): Promise<void> {
    // Does not call the base method, so no stored document is read at this point.
    setDefaultOptions({ weekStartsOn: MONDAY });
  }

  protected override publish(document: TranslationDocument): void {
    super.publish(document);
    // `put` takes nothing back, so a document without `kezlabels` changes no text here; `renew`
    // and `clear` see to the removal.
    if (document.kezlabels) this.serverTexts.put(this.serviceName, document.kezlabels);
  }
}
