import { LogEntry, LogSummary, StoredLogEntry } from './log-entry';

/**
 * Every class writes its diagnostics here: its class name first (as a literal, since minifying renames
 * classes), then a message that begins with "- ", then values. A caught failure comes last, as it is, so that its stack
 * is kept. Never pass a password, token or other secret: a failed sign-in may hold some, so log its `errorSummary`.
 */
export abstract class LoggingService {
  abstract log(...values: unknown[]): void;
  abstract warn(...values: unknown[]): void;
  abstract error(...values: unknown[]): void;

  abstract exportLogs(): Promise<LogEntry[]>;
  abstract exportLogsInfo(): Promise<LogSummary | undefined>;
  abstract exportLogChunk(startingIndex: number, chunkSize: number): Promise<StoredLogEntry[] | undefined>;
  /** Keeps the last hour. */
  abstract clearLogs(): Promise<void>;
}
