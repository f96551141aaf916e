import { LogEntry, LogSummary, StoredLogEntry } from './log-entry';

export abstract class LoggingDaoService {
  /** Keeps the last hour. */
  abstract clearLogs(): Promise<void>;
  /** Settles when the entry is stored; never fails. */
  abstract saveLog(entry: LogEntry): Promise<void>;
  abstract loadLogs(): Promise<LogEntry[] | undefined>;
  abstract loadLogsInfo(): Promise<LogSummary | undefined>;
  abstract loadLogChunk(startingIndex: number, chunkSize: number): Promise<StoredLogEntry[] | undefined>;
}
