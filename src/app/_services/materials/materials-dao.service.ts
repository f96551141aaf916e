/*
 * Adds to the plain storage of articles what the download has to remember between runs: its time,
 * the articles on the move and the translated texts.
 */
import type { Material } from '../../_model/material';
import { DataDaoService } from '../data/data-dao.service';
import type { LanguageTexts } from '../texts/server-texts';

export abstract class MaterialsDaoService extends DataDaoService<Material[]> {
  /** When the catalogue was last complete, in milliseconds. */
  abstract getLastSyncTstamp(): Promise<number | undefined>;
  /**
   * To be called once all changes up to that time are stored, since the next download asks only
   * for later ones.
   */
  abstract setLastSyncTstamp(tstamp: number): Promise<void>;
  abstract deleteMaterials(ids: readonly number[]): Promise<void>;
  abstract saveMaterialsOnTheMove(ids: readonly number[]): Promise<void>;
  abstract getMaterialsOnTheMove(): Promise<number[]>;
  abstract saveMaterialsTranslateObject(texts: LanguageTexts): Promise<void>;
  abstract getMaterialsTranslateObject(): Promise<LanguageTexts | undefined>;
}
