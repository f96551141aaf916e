import { Injectable } from '@angular/core';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { sharedNextRun } from '../../_util/functions/shared-next-run';
import { NOXUtils } from '../../_util/nox-utils';
import { DbConnection } from '../persistence/db-connection';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { DbQuery } from '../persistence/db-query';
import { LogEntry, LogLevel, LogSummary, StoredLogEntry } from './log-entry';
import { LoggingDaoService } from './logging-dao.service';
import { RepeatedLines } from './repeated-lines';

const HOUR_MS = 60 * 60 * 1000;
const LOG_DURATION = 4 * 24 * HOUR_MS;
/** Entries kept in memory while there is no database to write them to. */
const MAX_WAITING = 5000;
/** Each group is a durable write for which the app's own data wait: a start or a download would take twice as long. */
const GATHERING_MS = 300;
const RETRY_AFTER_MS = 60_000;
/** Bytes. Four days of 75,000 lines fit; a driver's day with tracking writes some 40,000. */
const MAX_SIZE = 64 * 1024 * 1024;
/** Characters. No single entry may push out the others. */
const MAX_TEXT = 100_000;
/** Characters written until the size is looked at again. */
const SIZE_CHECK = 4 * 1024 * 1024;

const INSERT = 'INSERT INTO log_messages (level, timestamp, message, stacktrace) VALUES (?, ?, ?, ?)';

const USED_BYTES = `SELECT (page_count - freelist_count) * page_size AS bytes
  FROM pragma_page_count, pragma_freelist_count, pragma_page_size`;
const DELETE_OLDEST_TENTH = `DELETE FROM log_messages
  WHERE id <= (SELECT MIN(id) + (MAX(id) - MIN(id)) / 10 FROM log_messages)`;
/** Looks at no entry that stays, for they lie in the order of their time. To look at all takes 0.3 s of a start. */
const DELETE_OLD = `DELETE FROM log_messages
  WHERE id < COALESCE((SELECT id FROM log_messages WHERE timestamp >= ? ORDER BY id LIMIT 1), ${Number.MAX_SAFE_INTEGER})`;
/** Finds also those that a wrong clock has put among newer ones. */
const DELETE_ALL_OLD = 'DELETE FROM log_messages WHERE timestamp < ?';

/**
 * Stores entries in groups. A list that redraws logs thousands of entries, and each would otherwise be a write of its
 * own.
 */
@Injectable({ providedIn: 'root' })
export class LoggingDbDaoService extends LoggingDaoService {
  private readonly waiting: LogEntry[] = [];
  private readonly repeated = new RepeatedLines();
  private writtenSinceCheck = 0;
  private isLogDbLoaded = false;
  private readonly writeWaiting = sharedNextRun(() => this.write(this.waiting.splice(0)));
  private isGathering = false;
  private readonly connect = sharedAttempt(() => this.start());
  /** Not before the first group is written: at the start the app's own data wait for whatever the log does. */
  private readonly tidyUp = sharedAttempt(async () => {
    const connection = await this.connect();
    await this.deleteOlderThan(LOG_DURATION, connection, DELETE_OLD);
    await this.limitSize(connection);
  });

  constructor(private readonly persistence: DbPersistenceService) {
    super();
    void this.keepConnecting();
  }

  async clearLogs(): Promise<void> {
    await this.deleteOlderThan(HOUR_MS, await this.connect(), DELETE_ALL_OLD);
  }

  saveLog(entry: LogEntry): Promise<void> {
    const entries = this.repeated.fold(entry);
    this.waiting.push(...entries);
    if (!this.isLogDbLoaded) {
      while (this.waiting.length > MAX_WAITING) this.waiting.shift();
      return Promise.resolve();
    }
    if (!entries.length) return Promise.resolve();
    // The last thing before the app ends is often a failure.
    return entry.level === LogLevel.Error ? this.writeWaiting() : this.writeSoon();
  }

  loadLogs(): Promise<LogEntry[] | undefined> {
    return this.read<LogEntry>({
      statement: 'SELECT level, timestamp, message, stacktrace FROM log_messages',
    });
  }

  async loadLogsInfo(): Promise<LogSummary | undefined> {
    const rows = await this.read<{ amount: number; firstid: number | null }>({
      statement: 'SELECT COUNT(*) AS amount, MIN(id) AS firstid FROM log_messages',
    });
    return rows?.[0] && { amount: rows[0].amount, firstId: rows[0].firstid };
  }

  loadLogChunk(startingIndex: number, chunkSize: number): Promise<StoredLogEntry[] | undefined> {
    return this.read<StoredLogEntry>({
      statement:
        'SELECT id, level, timestamp, message, stacktrace FROM log_messages WHERE id >= ? ORDER BY id LIMIT ?',
      parameters: [startingIndex, chunkSize],
    });
  }

  /** A failed start may be followed by a working day: its log must not end with the app. */
  private async keepConnecting(): Promise<void> {
    while (!this.isLogDbLoaded) await this.connect().catch(() => NOXUtils.wait(RETRY_AFTER_MS));
  }

  private async start(): Promise<DbConnection> {
    try {
      const connection = await this.persistence.getLogDb();
      this.isLogDbLoaded = true;
      void this.writeSoon();
      return connection;
    } catch (error) {
      console.warn('LoggingDbDaoService', '- Error initializing logdb', error);
      throw new Error('Error initializing logdb', { cause: error });
    }
  }

  private async writeSoon(): Promise<void> {
    if (this.isGathering) return;
    this.isGathering = true;
    await NOXUtils.wait(GATHERING_MS);
    this.isGathering = false;
    await this.writeWaiting();
  }

  private async write(entries: LogEntry[]): Promise<void> {
    try {
      const connection = await this.connect();
      await this.tidyUp().catch((error: unknown) => console.warn('- old logs not deleted', error));
      await this.persistence.executeBatch(connection, entries.map(toInsert));
      for (const { message } of entries) this.writtenSinceCheck += message.length;
      if (this.writtenSinceCheck > SIZE_CHECK) await this.limitSize(connection);
    } catch (error) {
      console.warn('Error saving logs from db', error);
    }
  }

  private async read<T extends object>(query: DbQuery): Promise<T[] | undefined> {
    try {
      const connection = await this.connect();
      this.waiting.push(...this.repeated.takeRest());
      await this.writeWaiting();
      return (await this.persistence.executeQuery(connection, query))?.values as T[] | undefined;
    } catch (error) {
      console.warn('Error reading logs from db', error);
      return undefined;
    }
  }

  private async limitSize(connection: DbConnection): Promise<void> {
    this.writtenSinceCheck = 0;
    const isTooLarge = async () => {
      const used = await this.persistence.executeQuery(connection, { statement: USED_BYTES });
      return Number(used?.values[0]?.['bytes']) > MAX_SIZE;
    };
    while (await isTooLarge())
      await this.persistence.executeQuery(connection, { statement: DELETE_OLDEST_TENTH });
  }

  private async deleteOlderThan(age: number, connection: DbConnection, statement: string): Promise<void> {
    await this.persistence.executeQuery(connection, { statement, parameters: [Date.now() - age] });
  }
}

function toInsert({ level, timestamp, message, stacktrace }: LogEntry): DbQuery {
  return {
    statement: INSERT,
    parameters: [level, timestamp, message.slice(0, MAX_TEXT), (stacktrace ?? '').slice(0, MAX_TEXT)],
  };
}
