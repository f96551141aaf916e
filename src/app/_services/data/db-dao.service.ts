import type { Databag } from '../../_model/kez-object';
import type { KEZRecord } from '../../_model/kez-record';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { DbTableDefinition } from '../persistence/db-table-definition';
import { DataDaoService } from './data-dao.service';
import { RecordClass, recordsFromServer } from './record-class';
import { Columns, RecordMapping, RecordTable, saveRows } from './record-table';
import { TypeLabels } from './type-labels';

export interface DbDaoOptions {
  table: DbTableDefinition;
  /** For the objects that were created on this device. */
  localTable?: DbTableDefinition;
  /** Without them lists show the plain label. */
  labels?: TypeLabels;
}

/** Keeps a list of server objects in a table of its own. */
export abstract class DbDaoService<T extends KEZRecord>
  extends DataDaoService<T[]>
  implements RecordMapping<T>
{
  readonly empty: T[] = [];
  abstract readonly recordClass: RecordClass<T>;

  readonly labels: TypeLabels | undefined;

  private readonly serverTable: RecordTable<T>;
  private readonly localTable?: RecordTable<T>;

  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    { table, localTable, labels }: DbDaoOptions,
  ) {
    super();
    this.labels = labels;
    this.serverTable = new RecordTable(logger, persistence, table, this);
    if (localTable) this.localTable = new RecordTable(logger, persistence, localTable, this, 'secondaryid');
  }

  fromServer(reply: unknown): T[] {
    return recordsFromServer(this.recordClass, reply, this.labels?.current);
  }

  /** A failure is logged and not passed on. */
  async save(records: T[]): Promise<void> {
    try {
      const inserts = records.map((record) => this.tableOf(record).toInsert(record));
      await saveRows(this.logger, this.persistence, inserts);
    } catch (error) {
      this.logger.error('DbDaoService', `Error saving ${this.serverTable.name} to db`, error);
    }
  }

  async load(onFirstPart?: (records: T[]) => void): Promise<T[]> {
    const records: T[] = [];
    await this.serverTable.read((page, isLast) => {
      if (!records.length && !isLast) onFirstPart?.(page);
      for (const record of page) records.push(record);
    });
    await this.localTable?.read((page) => records.push(...page));
    return records;
  }

  async clear(): Promise<void> {
    await this.serverTable.clear();
    await this.localTable?.clear();
  }

  toColumns(record: T): Columns {
    return { label: record.label };
  }

  fromColumns(columns: Columns): Databag {
    return columns;
  }

  private tableOf(record: T): RecordTable<T> {
    return (record.isLocal() && this.localTable) || this.serverTable;
  }
}
