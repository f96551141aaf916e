/*
 * Collects log calls of all levels in one list, in the order they came. The export methods answer
 * as if nothing was logged, so tests read lines instead.
 */
import { LogEntry, LogSummary, StoredLogEntry } from '../app/_services/logging/log-entry';
import { LoggingService } from '../app/_services/logging/logging.service';

/** Keeps what was logged, so that a test can read it, and prints nothing. */
export class SilentLogger extends LoggingService {
  readonly lines: { level: 'log' | 'warn' | 'error'; values: unknown[] }[] = [];

  log(...values: unknown[]): void {
    // Values are kept by reference: an object changed later shows its new state.
    this.lines.push({ level: 'log', values });
  }

  warn(...values: unknown[]): void {
    this.lines.push({ level: 'warn', values });
  }

  error(...values: unknown[]): void {
    this.lines.push({ level: 'error', values });
  }

  async exportLogs(): Promise<LogEntry[]> {
    return [];
  }

  async exportLogsInfo(): Promise<LogSummary> {
    return { amount: 0, firstId: null };
  }

  async exportLogChunk(): Promise<StoredLogEntry[]> {
    return [];
  }

  async clearLogs(): Promise<void> {
    // Empties the same array, so references to it stay valid.
    this.lines.length = 0;
  }
}
