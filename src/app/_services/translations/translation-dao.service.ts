/*
 * Describes the document with the server's texts and the injectable type of its store.
 */
import { DataDaoService } from '../data/data-dao.service';
import type { LanguageTexts } from '../texts/server-texts';

/** Has more members, which nobody reads. */
export interface TranslationDocument {
  /**
   * Null and a missing member both mean that there are no texts.
   */
  kezlabels?: LanguageTexts | null;
}

export abstract class TranslationDaoService extends DataDaoService<TranslationDocument> {}
