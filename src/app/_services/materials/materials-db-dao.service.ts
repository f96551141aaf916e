/*
 * Stores articles in their database table and the facts about their download as key-value pairs.
 * The article side comes from the base class, which uses the column mapping given here. The stored
 * time ties both together: while it exists, the service asks the server for changes only, so it
 * must not outlive the articles it stands for.
 */
import { Injectable } from '@angular/core';
import { Material } from '../../_model/material';
import { DbDaoService } from '../data/db-dao.service';
import type { Columns } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import type { DbTarget } from '../persistence/db-target';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import type { LanguageTexts } from '../texts/server-texts';
import { MaterialDbTableDefinition } from './material-db-table-definition';
import { MaterialsDaoService } from './materials-dao.service';

const LAST_SYNC_KEY = 'materials_last_sync_tstamp';
const ON_THE_MOVE_KEY = 'materials_on_the_move';
const TEXTS_KEY = 'material_i18n';

@Injectable({ providedIn: 'root' })
export class MaterialsDbDaoService extends DbDaoService<Material> implements MaterialsDaoService {
  readonly recordClass = Material;

  constructor(
    tables: RecordTables,
    table: MaterialDbTableDefinition,
    private readonly keyValues: KeyValuePersistenceService,
  ) {
    super(tables, { table });
  }

  getLastSyncTstamp(): Promise<number | undefined> {
    // Undefined stands for no complete download so far, and the service then asks for the whole
    // catalogue.
    return this.keyValues.load(LAST_SYNC_KEY);
  }

  setLastSyncTstamp(tstamp: number): Promise<void> {
    return this.keyValues.store(LAST_SYNC_KEY, tstamp);
  }

  deleteMaterials(ids: readonly number[]): Promise<void> {
    return this.serverTable.deleteIds(ids);
  }

  saveMaterialsOnTheMove(ids: readonly number[]): Promise<void> {
    return this.keyValues.store(ON_THE_MOVE_KEY, ids);
  }

  async getMaterialsOnTheMove(): Promise<number[]> {
    // Callers get an empty list when nothing was stored yet, so they need no check.
    return (await this.keyValues.load<number[]>(ON_THE_MOVE_KEY)) ?? [];
  }

  saveMaterialsTranslateObject(texts: LanguageTexts): Promise<void> {
    return this.keyValues.store(TEXTS_KEY, texts);
  }

  getMaterialsTranslateObject(): Promise<LanguageTexts | undefined> {
    return this.keyValues.load(TEXTS_KEY);
  }

  override reset(): Promise<void> {
    // The articles stay in the table and remain usable until the next full download replaces them.
    return this.keyValues.delete(LAST_SYNC_KEY);
  }

  /** The time goes first: without the articles it would keep them from being downloaded again. */
  override async clear(within?: DbTarget): Promise<void> {
    // Awaited one by one before the table is touched: if a deletion fails, the articles are still
    // there.
    for (const key of [LAST_SYNC_KEY, ON_THE_MOVE_KEY, TEXTS_KEY]) await this.keyValues.delete(key);
    await super.clear(within);
  }

  override toColumns(material: Material) {
    // Property and column names are the same here, so a new column needs its name in both lines.
    const { label, unit, groupid, name, searchkey, extid, costcenter, wtrelevant } = material;
    return { label, unit, groupid, name, searchkey, extid, costcenter, wtrelevant };
  }

  override fromColumns(columns: Columns) {
    // The database holds the flag as a number: 1 becomes true, while 0 or null becomes false.
    return { wtrelevant: columns['wtrelevant'] === 1 };
  }
}
