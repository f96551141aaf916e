import type { LanguageTexts } from '../translation/server-texts';
import { DataDaoService } from '../data/data-dao.service';

/** Has more members, which nobody reads. */
export interface TranslationDocument {
  kezlabels?: LanguageTexts | null;
}

export abstract class TranslationDaoService extends DataDaoService<TranslationDocument> {}
