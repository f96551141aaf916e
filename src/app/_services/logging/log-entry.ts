export enum LogLevel {
  Log = 0,
  Warning = 1,
  Error = 2,
}

export interface LogEntry {
  level: LogLevel;
  /** Epoch milliseconds of the call. */
  timestamp: number;
  message: string;
  stacktrace: string | null;
}

export interface StoredLogEntry extends LogEntry {
  id: number;
}

export interface LogSummary {
  amount: number;
  firstId: number | null;
}
