import type { Databag } from '../../_model/kez-object';
import type { KEZRecord } from '../../_model/kez-record';
import { isObject } from '../../_util/functions/values';
import { DbTableDefinition } from '../persistence/db-table-definition';
import type { DbTarget } from '../persistence/db-target';
import { DataDaoService } from './data-dao.service';
import type { Overlays } from './overlays';
import { OnBroken, RecordClass, recordsFromServer } from './record-class';
import { Columns, RecordMapping, RecordTable } from './record-table';
import { RecordTables } from './record-tables';
import { TypeLabels } from './type-labels';

export interface DbDaoOptions<T extends KEZRecord> {
  table: DbTableDefinition;
  /** For the objects that were created on this device. */
  localTable?: DbTableDefinition;
  /** The type, such as "kez/Car", whose label format the server can set. Without it lists show the plain label. */
  labelsOf?: string;
  overlays?: Overlays<T>;
}

/** Keeps a list of server objects in a table of its own. */
export abstract class DbDaoService<T extends KEZRecord>
  extends DataDaoService<T[]>
  implements RecordMapping<T>
{
  readonly empty: T[] = [];
  abstract readonly recordClass: RecordClass<T>;

  readonly labels: TypeLabels | undefined;

  /** Refuses what would not be there any more after a restart, or as another object. */
  private readonly storableClass: RecordClass<T> = {
    fromDto: (...values) => {
      const record = this.recordClass.fromDto(...values);
      // It would come anew with each download, in some lists as an object of this device.
      if (record.id.kezId === undefined || (this.localTable && record.isLocal()))
        throw new Error('The record has no id');
      for (const [name, value] of Object.entries<unknown>(this.toColumns(record)))
        if (isObject(value) && value !== null) throw new Error(`The member "${name}" has no plain value`);
      return record;
    },
  };

  private readonly onBroken: OnBroken;
  protected readonly serverTable: RecordTable<T>;
  private readonly localTable: RecordTable<T> | undefined;
  private readonly overlays: Overlays<T> | undefined;

  constructor(tables: RecordTables, { table, localTable, labelsOf, overlays }: DbDaoOptions<T>) {
    super();
    this.labels = labelsOf ? tables.labelsOf(labelsOf) : undefined;
    this.onBroken = tables.leftOut.of(table.tableName);
    this.serverTable = tables.open(table, this);
    this.localTable = localTable && tables.open(localTable, this, 'secondaryid');
    this.overlays = overlays;
  }

  async fromServer(reply: unknown, within?: DbTarget): Promise<T[]> {
    await this.overlays?.load(within);
    return recordsFromServer(this.storableClass, reply, this.labels?.current, this.onBroken);
  }

  /** A failure is logged and not passed on. */
  async save(records: T[], within?: DbTarget): Promise<void> {
    const { own, others } = this.byTable(records);
    await this.serverTable.save(others, within);
    await this.localTable?.save(own, within);
  }

  /** All or nothing: a value of the device that lay over the old row would tell of something that never happened. */
  override async saveChanges(records: T[], within?: DbTarget): Promise<void> {
    if (!this.overlays) return this.save(records, within);
    await this.overlays.load(within);
    await this.serverTable.transaction(async (transaction) => {
      const before = await this.serverTable.find(this.byTable(records).others, transaction);
      await this.overlays?.rememberChange(records, transaction, before);
      await this.save(records, transaction);
    }, within);
  }

  override transaction<R>(work: (within?: DbTarget) => Promise<R>, within?: DbTarget): Promise<R> {
    return this.serverTable.transaction(work, within);
  }

  override replace<R>(store: () => Promise<R>): Promise<R> {
    const { localTable } = this;
    return this.serverTable.replace(localTable ? () => localTable.replace(store) : store);
  }

  async load(): Promise<T[]> {
    await this.overlays?.load();
    const records: T[] = [];
    const collect = (page: T[]) => void records.push(...page);
    await this.serverTable.read(collect);
    await this.localTable?.read(collect);
    return records;
  }

  /**
   * Stores a new object of this device and gives it its id.
   * @throws when it could not be stored
   */
  async create(record: T, within?: DbTarget): Promise<T> {
    await this.createAll([record], within);
    return record;
  }

  createAll(records: readonly T[], within?: DbTarget): Promise<void> {
    return this.ownTable.insert(records, within);
  }

  async delete(records: readonly T[], within?: DbTarget): Promise<void> {
    const { own, others } = this.byTable(records);
    await this.serverTable.delete(others, within);
    await this.localTable?.delete(own, within);
  }

  /** Deletes objects that were created on this device. */
  deleteLocal(records: readonly T[], within?: DbTarget): Promise<void> {
    return this.ownTable.delete(records, within);
  }

  async clear(within?: DbTarget): Promise<void> {
    await this.clearServerRecords(within);
    await this.clearLocalRecords(within);
  }

  clearServerRecords(within?: DbTarget): Promise<void> {
    return this.serverTable.clear(within);
  }

  async clearLocalRecords(within?: DbTarget): Promise<void> {
    await this.localTable?.clear(within);
  }

  toColumns(record: T): Columns {
    return { label: record.label };
  }

  fromColumns(_columns: Columns): Databag {
    return {};
  }

  private byTable(records: readonly T[]): { own: T[]; others: T[] } {
    const isOwn = (record: T) => this.localTable !== undefined && record.isLocal();
    return { own: records.filter(isOwn), others: records.filter((record) => !isOwn(record)) };
  }

  private get ownTable(): RecordTable<T> {
    if (!this.localTable) throw new Error('This list has no table for objects of the device');
    return this.localTable;
  }
}
