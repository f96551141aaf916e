import type { Databag, KEZObject } from '../../_model/kez-object';
import type { KEZRecord } from '../../_model/kez-record';
import type { LabelFormatSettings } from '../../_model/label-format-settings';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { DbQuery, DbRow, DbValue, insertStatement } from '../persistence/db-query';
import { DbTableDefinition } from '../persistence/db-table-definition';
import type { DbTarget } from '../persistence/db-target';
import { LeftOutRecords } from './left-out-records';
import type { RecordClass } from './record-class';
import { TypeLabels } from './type-labels';

const NAME = 'RecordTable';

export type Columns = Record<string, DbValue>;

/** How the server objects of a class become rows and are built from them again. */
export interface RecordMapping<T extends KEZRecord> {
  readonly recordClass: RecordClass<T>;
  /** Lists show the plain label without them. */
  readonly labels?: TypeLabels | undefined;
  /** The columns besides "id" and "databag", always in the same order. */
  toColumns(record: T): Columns;
  /** The members of the server record that stand in other columns than those of their name. */
  fromColumns(columns: Columns): Databag;
}

/** "secondaryid" in a table of objects that were created on this device. */
export type IdMember = 'id' | 'secondaryid';

/** So many rows are read and built at a time: the user interface gets its turn between two pages. */
const PAGE_SIZE = 500;

/** One table of server objects. Its column "id" holds the object's id, "databag" its complete server record. */
export class RecordTable<T extends KEZRecord> {
  private insertStatement?: string;
  /** The last row that a list which is just being stored replaces. */
  private lastEarlierRow = 0;

  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    private readonly leftOut: LeftOutRecords,
    private readonly table: DbTableDefinition,
    private readonly mapping: RecordMapping<T>,
    private readonly idMember: IdMember = 'id',
  ) {}

  /**
   * Writes all rows in one batch. When the database refuses one of them, the others are still saved. What is
   * lost is logged; the caller does not fail.
   */
  async save(records: readonly T[], within?: DbTarget): Promise<void> {
    await this.write(records, (record) => this.toInsert(record), within);
  }

  /** Like `save`, but a row that is there already keeps its values in the columns that only the device writes. */
  async saveAround(
    deviceColumns: readonly string[],
    records: readonly T[],
    within?: DbTarget,
  ): Promise<void> {
    await this.write(records, (record) => this.toUpsert(record, deviceColumns), within);
  }

  /**
   * Runs what stores a list, then deletes the rows that were there before and have not been stored again: those get a
   * number above all others, unless `saveAround` stores them.
   */
  async replace<R>(store: () => Promise<R>): Promise<R> {
    const lostBefore = this.persistence.lostRecords;
    const db = await this.persistence.getKezDb();
    this.lastEarlierRow = await this.lastRow(db);
    const result = await store();
    // Of a record that could not be stored the device has only the earlier copy.
    if (this.persistence.lostRecords === lostBefore)
      await this.persistence.executeQuery(db, {
        statement: `DELETE FROM ${this.name} WHERE rowid <= ?`,
        parameters: [this.lastEarlierRow],
      });
    return result;
  }

  /**
   * Stores new objects of this device in one batch; their row ids become their secondary ids.
   * @throws when one could not be stored
   */
  async insert(records: readonly T[], within?: DbTarget): Promise<void> {
    await this.transaction(async (transaction) => {
      // The last id that was ever given, which is never given again.
      const statement = 'SELECT seq FROM sqlite_sequence WHERE name = ?';
      const last = await this.persistence.executeQuery(transaction, { statement, parameters: [this.name] });
      const first = Number(last?.values[0]?.['seq'] ?? 0) + 1;
      const inserts = records.map((record, index) => {
        const row = { id: first + index, ...this.toRow(record) };
        return {
          statement: insertStatement('INSERT', this.name, Object.keys(row)),
          parameters: Object.values(row),
        };
      });
      await this.persistence.executeBatch(transaction, inserts);
      records.forEach((record, index) => (record.id.secondaryId = first + index));
    }, within);
  }

  /** Replaces a row of the same id. */
  toInsert(record: T): DbQuery {
    const row = this.toRow(record);
    this.insertStatement ??= insertStatement('INSERT OR REPLACE', this.name, ['id', ...Object.keys(row)]);
    return { statement: this.insertStatement, parameters: [idOf(record), ...Object.values(row)] };
  }

  toDelete(record: T): DbQuery {
    return { statement: `DELETE FROM ${this.name} WHERE id=?`, parameters: [idOf(record)] };
  }

  /**
   * Hands the records over page by page. Fails when the database cannot be opened or read: that is no empty list. A row
   * that makes no record is logged and left out.
   */
  async read(onPage: (records: T[]) => void): Promise<void> {
    const db = await this.persistence.getKezDb();
    const labelFormatSettings = await this.mapping.labels?.whenLoaded();
    const statement = `SELECT rowid AS row_number, * FROM ${this.name} WHERE rowid > ? ORDER BY rowid LIMIT ${PAGE_SIZE}`;
    const rowsAfter = async (lastRow: number) =>
      (await this.persistence.executeQuery(db, { statement, parameters: [lastRow] }))?.values ?? [];
    let rows = await rowsAfter(0);
    while (rows.length) {
      // The database reads the next page while this one is being built.
      const next = rows.length < PAGE_SIZE ? [] : rowsAfter(Number(rows.at(-1)?.['row_number']));
      onPage(rows.flatMap((row) => this.toRecord(row, labelFormatSettings) ?? []));
      rows = await next;
    }
  }

  /** The records as they are stored. */
  async find(records: readonly T[], within: DbTarget): Promise<T[]> {
    const statement = `SELECT * FROM ${this.name} WHERE id IN (${records.map(() => '?').join()})`;
    const found = await this.persistence.executeQuery(within, { statement, parameters: records.map(idOf) });
    return (found?.values ?? []).flatMap((row) => this.toRecord(row) ?? []);
  }

  transaction<R>(work: (within: DbTarget) => Promise<R>, within?: DbTarget): Promise<R> {
    return this.persistence.transaction(work, within);
  }

  async delete(records: readonly T[], within?: DbTarget): Promise<void> {
    await this.deleteIds(records.map(idOf), within);
  }

  async deleteIds(ids: readonly (number | undefined)[], within?: DbTarget): Promise<void> {
    const statement = `DELETE FROM ${this.name} WHERE id=?`;
    const deletes = ids.map((id) => ({ statement, parameters: [id] }));
    await this.persistence.transaction(async (transaction) => {
      await this.persistence.executeBatch(transaction, deletes);
      // The next row gets the number of a last one that was deleted.
      if (this.lastEarlierRow)
        this.lastEarlierRow = Math.min(this.lastEarlierRow, await this.lastRow(transaction));
    }, within);
  }

  async clear(within?: DbTarget): Promise<void> {
    this.logger.log(NAME, 'truncate table', this.name);
    this.lastEarlierRow = 0;
    await this.persistence.truncateTable(within ?? (await this.persistence.getKezDb()), this.name);
  }

  private get name(): string {
    return this.table.tableName;
  }

  private async lastRow(target: DbTarget): Promise<number> {
    const statement = `SELECT MAX(rowid) AS last_row FROM ${this.name}`;
    return Number((await this.persistence.executeQuery(target, { statement }))?.values[0]?.['last_row']);
  }

  private async write(
    records: readonly T[],
    toQuery: (record: T) => DbQuery,
    within: DbTarget | undefined,
  ): Promise<void> {
    try {
      const db = within ?? (await this.persistence.getKezDb());
      await this.persistence
        .executeBatch(db, records.map(toQuery))
        .catch(() => this.writeOneByOne(records, toQuery, within));
    } catch (error) {
      this.persistence.lostRecords += records.length;
      this.logger.error(NAME, `Error saving ${this.name} to db`, error);
    }
  }

  private async writeOneByOne(
    records: readonly T[],
    toQuery: (record: T) => DbQuery,
    within: DbTarget | undefined,
  ): Promise<void> {
    const refused: [T, error: unknown][] = [];
    await this.persistence.transaction(async (transaction) => {
      for (const record of records)
        await this.persistence
          .executeQuery(transaction, toQuery(record))
          .catch((error: unknown) => void refused.push([record, error]));
    }, within);
    // Where the storage is at fault, the whole transaction fails.
    for (const [record, error] of refused) {
      if (this.idMember === 'id') this.leftOut.of(this.name)(record.databag, error);
      else {
        this.persistence.lostRecords++;
        this.logger.error(NAME, `Error saving ${this.name} to db`, record.id, record.label, error);
      }
    }
  }

  /** All columns but the id, always in the same order. */
  private toRow(record: T): Columns {
    return {
      databag: record.databag && JSON.stringify(record.databag),
      ...this.mapping.toColumns(record),
    };
  }

  private toUpsert(record: T, deviceColumns: readonly string[]): DbQuery {
    const row = this.toRow(record);
    const replaced = Object.keys(row).filter((column) => !deviceColumns.includes(column));
    const insert = insertStatement('INSERT', this.name, ['id', ...Object.keys(row)]);
    return {
      statement: `${insert} ON CONFLICT(id) DO UPDATE SET ${replaced.map((column) => `${column} = excluded.${column}`).join(', ')}`,
      parameters: [idOf(record), ...Object.values(row)],
    };
  }

  private toRecord(row: DbRow, labelFormatSettings?: LabelFormatSettings): T | undefined {
    const { id, databag: storedDatabag } = row;
    try {
      const databag = storedDatabag ? (JSON.parse(String(storedDatabag)) as Databag) : undefined;
      // Nobody else has the row: copies of it would take longer than all the rest.
      const dto: Databag = withoutFillers(row as Columns, databag);
      Object.assign(dto, this.mapping.fromColumns(row as Columns));
      dto['id'] = dto['databag'] = dto['row_number'] = undefined;
      dto[this.idMember] = id;
      return this.mapping.recordClass.fromDto(dto, databag, labelFormatSettings);
    } catch (error) {
      // An object of this device would not come back with a synchronisation.
      if (this.idMember === 'id') this.persistence.unreadableRecords++;
      this.logger.error(NAME, `Error reading ${this.name} from db, row`, id, error);
      return undefined;
    }
  }
}

/** The columns of a reference to another object, read back by `referenceFrom`. */
export function referenceColumns(name: string, reference: KEZObject | undefined): Columns {
  return { [`${name}id`]: reference?.getKezId(), [`${name}label`]: reference?.label };
}

export function referenceFrom(columns: Columns, name: string): Databag {
  return { id: columns[`${name}id`], label: columns[`${name}label`] };
}

function idOf(record: KEZRecord): number | undefined {
  const id = record.getKezId();
  return id === undefined ? undefined : Number(id);
}

/** A column is empty also for a member that the server never sent: such a member is absent again. */
function withoutFillers(columns: Columns, databag: Databag | undefined): Columns {
  for (const name in columns)
    if (columns[name] === null || (columns[name] === '' && databag && databag[name] == null))
      columns[name] = undefined;
  return columns;
}
