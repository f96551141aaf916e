import { Injectable } from '@angular/core';
import type { Databag } from '../../_model/kez-object';
import type { KEZRecord } from '../../_model/kez-record';
import { isUndefinedOrNull } from '../../_util/functions/values';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { DataDaoService } from './data-dao.service';
import { LeftOutRecords } from './left-out-records';
import { RecordClass, recordsFromServer } from './record-class';

/** Keeps the data under one key, in the form in which the server sent them unless a class says otherwise. */
@Injectable()
export abstract class KeyValueDaoService<T> extends DataDaoService<T> {
  protected abstract readonly key: string;

  constructor(
    protected readonly keyValues: KeyValuePersistenceService,
    protected readonly leftOut: LeftOutRecords,
  ) {
    super();
  }

  async save(data: T): Promise<void> {
    await this.keyValues.store(this.key, this.toStored(data));
  }

  async load(): Promise<T> {
    const stored = await this.keyValues.load(this.key);
    if (isUndefinedOrNull(stored)) return this.empty;
    try {
      return await this.fromStored(stored);
    } catch {
      this.keyValues.unreadableKeys.add(this.key);
      return this.empty;
    }
  }

  async clear(): Promise<void> {
    await this.keyValues.delete(this.key);
  }

  protected toStored(data: T): unknown {
    return data;
  }

  protected fromStored(stored: unknown): T | Promise<T> {
    return this.fromServer(stored);
  }
}

/** Keeps a short list of server objects under a key. */
@Injectable()
export abstract class KeyValueListDaoService<T extends KEZRecord> extends KeyValueDaoService<T[]> {
  readonly empty: T[] = [];
  protected abstract readonly recordClass: RecordClass<T>;

  fromServer(reply: unknown): T[] {
    return recordsFromServer(this.recordClass, reply, undefined, this.leftOut.of(this.key));
  }

  /** The objects are stored as they are, but each is built anew from the server record that it carries. */
  protected override fromStored(stored: { databag: Databag }[]): T[] {
    return recordsFromServer(
      this.recordClass,
      stored.map(({ databag }) => databag),
    );
  }
}
