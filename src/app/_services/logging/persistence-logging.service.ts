/*
 * Turns each call of log, warn or error into one entry, hands it to the DAO and prints the
 * original values once saving has settled. Exports and clearing are passed on to the same DAO.
 */
import { Injectable } from '@angular/core';
import { LogEntry, LogLevel, LogSummary, StoredLogEntry, toEntry } from './log-entry';
import { LoggingDaoService } from './logging-dao.service';
import { LoggingService } from './logging.service';

type Echo = (...values: unknown[]) => void;

/** Stores what is logged and echoes it to the console afterwards; the caller never waits for either. */
@Injectable({ providedIn: 'root' })
export class PersistenceLoggingService extends LoggingService {
  constructor(private readonly dao: LoggingDaoService) {
    super();
    // Sets each start apart in a log that outlives the app. These entries are saved like any
    // others, so they count in every export.
    for (let line = 0; line < 4; line++) this.log('');
    this.log('*** *** *** Logger DB Initialized (Kez.app 4.0 Start Up) *** *** ***');
  }

  async exportLogs(): Promise<LogEntry[]> {
    const entries = await this.dao.loadLogs();
    // The DAO answers a failed read with undefined; throwing keeps that from passing for an empty
    // log.
    if (!entries) throw new Error('The stored log could not be read');
    // Logged after the read, so this line appears in the next export and not in the one it
    // reports.
    this.log('PersistenceLoggingService', '- Exporting logs (', entries.length, ')');
    return entries;
  }

  exportLogsInfo(): Promise<LogSummary | undefined> {
    return this.dao.loadLogsInfo();
  }

  exportLogChunk(startingIndex: number, chunkSize: number): Promise<StoredLogEntry[] | undefined> {
    return this.dao.loadLogChunk(startingIndex, chunkSize);
  }

  clearLogs(): Promise<void> {
    return this.dao.clearLogs();
  }

  log(...values: unknown[]): void {
    this.record(LogLevel.Log, values, console.log);
  }

  warn(...values: unknown[]): void {
    this.record(LogLevel.Warning, values, console.warn);
  }

  error(...values: unknown[]): void {
    this.record(LogLevel.Error, values, console.error);
  }

  private record(level: LogLevel, values: unknown[], echo: Echo): void {
    // The entry is made at once, so its time and texts are those of the call even if a logged
    // object changes before the echo.
    this.dao
      .saveLog(toEntry(level, values))
      .catch((error: unknown) => console.warn('PersistenceLoggingService', '- Could not save Log', error))
      .finally(() => echo(...values));
  }
}
