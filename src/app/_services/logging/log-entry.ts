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

/** Texts and numbers stand as they are, errors as their messages, and records as JSON. */
export function toEntry(level: LogLevel, values: unknown[]): LogEntry {
  const errors = values.filter((value) => value instanceof Error);
  return {
    level,
    timestamp: Date.now(),
    message: values.flatMap(toParts).join('\n'),
    stacktrace: errors.length ? errors.map(({ stack }) => stack ?? '').join('\n\n') : null,
  };
}

function toParts(value: unknown): string[] {
  if (value instanceof Error) return [value.message];
  if (typeof value === 'string' || typeof value === 'number') return [`${value}`];
  try {
    return [JSON.stringify(value) ?? ''];
  } catch {
    return [];
  }
}
