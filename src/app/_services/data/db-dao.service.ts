import type { Databag } from '../../_model/kez-object';
import type { KEZRecord } from '../../_model/kez-record';
import { DbTableDefinition } from '../persistence/db-table-definition';
import { DataDaoService } from './data-dao.service';
import { RecordClass, recordsFromServer } from './record-class';
import { Columns, RecordMapping, RecordTable } from './record-table';
import { RecordTables } from './record-tables';
import { TypeLabels } from './type-labels';

export interface DbDaoOptions {
  table: DbTableDefinition;
  /** For the objects that were created on this device. */
  localTable?: DbTableDefinition;
  /** The type, such as "kez/Car", whose label format the server can set. Without it lists show the plain label. */
  labelsOf?: string;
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
  private readonly localTable: RecordTable<T> | undefined;

  constructor(tables: RecordTables, { table, localTable, labelsOf }: DbDaoOptions) {
    super();
    this.labels = labelsOf ? tables.labelsOf(labelsOf) : undefined;
    this.serverTable = tables.open(table, this);
    this.localTable = localTable && tables.open(localTable, this, 'secondaryid');
  }

  fromServer(reply: unknown): T[] {
    return recordsFromServer(this.recordClass, reply, this.labels?.current);
  }

  /** A failure is logged and not passed on. */
  async save(records: T[]): Promise<void> {
    const isLocal = (record: T) => this.localTable !== undefined && record.isLocal();
    await this.serverTable.save(records.filter((record) => !isLocal(record)));
    await this.localTable?.save(records.filter(isLocal));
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
}
