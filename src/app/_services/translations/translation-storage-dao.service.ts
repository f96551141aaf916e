/*
 * Keeps the translation document as JSON text under one key. Replies from the server and stored
 * values pass the same check in `fromServer`, so anything that is not a dictionary throws.
 */
import { Injectable } from '@angular/core';
import { isDict } from '../../_util/functions/values';
import { KeyValueDaoService } from '../data/key-value-dao.service';
import type { TranslationDocument } from './translation-dao.service';

@Injectable({ providedIn: 'root' })
export class TranslationStorageDaoService extends KeyValueDaoService<TranslationDocument> {
  /**
   * `TranslationsZivadOervice` compares with this very object to see whether a document has been
   * loaded, so it must stay one instance and not be created on each access.
   */
  readonly empty = {};
  protected readonly key = '_custom_translations';

  fromServer(reply: unknown): TranslationDocument {
    // A reply such as the text `Maintenance` ends the download here, before any texts are
    // replaced.
    if (!isDict(reply)) throw new Error('The back end did not answer with translations');
    return reply;
  }

  /** The stored value is the document's JSON text. */
  override async save(document: TranslationDocument): Promise<void> {
    await this.keyValues.store(this.key, JSON.stringify(document));
  }

  protected override fromStored(stored: unknown): TranslationDocument {
    return this.fromServer(JSON.parse(String(stored)));
  }
}
