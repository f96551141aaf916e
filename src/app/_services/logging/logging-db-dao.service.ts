import { Injectable } from '@angular/core';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { sharedNextRun } from '../../_util/functions/shared-next-run';
import { NOXUtils } from '../../_util/nox-utils';
import { DbConnection } from '../persistence/db-connection';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { DbQuery } from '../persistence/db-query';
import { LogEntry, LogSummary, StoredLogEntry } from './log-entry';
import { LoggingDaoService } from './logging-dao.service';

const HOUR_MS = 60 * 60 * 1000;
const LOG_DURATION = 4 * 24 * HOUR_MS;
/** Entries kept in memory while there is no database to write them to. */
const MAX_WAITING = 5000;
const RETRY_AFTER_MS = 60_000;

const INSERT = 'INSERT INTO log_messages (level, timestamp, message, stacktrace) VALUES (?, ?, ?, ?)';

/**
 * Stores entries in groups: while one group is being written, the next one gathers. A list that redraws logs
 * thousands of entries, and each would otherwise be a write of its own.
 */
@Injectable({ providedIn: 'root' })
export class LoggingDbDaoService extends LoggingDaoService {
  private readonly waiting: LogEntry[] = [];
  private isLogDbLoaded = false;
  private readonly writeWaiting = sharedNextRun(() => this.write(this.waiting.splice(0)));
  private readonly connect = sharedAttempt(() => this.start());

  constructor(private readonly persistence: DbPersistenceService) {
    super();
    void this.keepConnecting();
  }

  async clearLogs(): Promise<void> {
    await this.deleteOlderThan(await this.connect(), HOUR_MS);
  }

  saveLog(entry: LogEntry): Promise<void> {
    this.waiting.push(entry);
    if (!this.isLogDbLoaded) {
      if (this.waiting.length > MAX_WAITING) this.waiting.shift();
      return Promise.resolve();
    }
    return this.writeWaiting();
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
      await this.deleteOlderThan(connection, LOG_DURATION);
      this.isLogDbLoaded = true;
      void this.writeWaiting();
      return connection;
    } catch (error) {
      console.warn('LoggingDbDaoService', '- Error initializing logdb', error);
      throw new Error('Error initializing logdb', { cause: error });
    }
  }

  private async write(entries: LogEntry[]): Promise<void> {
    try {
      await this.persistence.executeBatch(await this.connect(), entries.map(toInsert));
    } catch (error) {
      console.warn('Error saving logs from db', error);
    }
  }

  private async read<T extends object>(query: DbQuery): Promise<T[] | undefined> {
    try {
      const connection = await this.connect();
      await this.writeWaiting();
      return (await this.persistence.executeQuery(connection, query))?.values as T[] | undefined;
    } catch (error) {
      console.warn('Error reading logs from db', error);
      return undefined;
    }
  }

  private async deleteOlderThan(connection: DbConnection, age: number): Promise<void> {
    await this.persistence.executeQuery(connection, {
      statement: 'DELETE FROM log_messages WHERE timestamp < ?',
      parameters: [Date.now() - age],
    });
  }
}

function toInsert({ level, timestamp, message, stacktrace }: LogEntry): DbQuery {
  return { statement: INSERT, parameters: [level, timestamp, message, stacktrace ?? ''] };
}
