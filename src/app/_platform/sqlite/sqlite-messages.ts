import type { SqlitePlugin } from './sqlite-engine';

export type SqliteMethod = keyof SqlitePlugin;
export type SqliteOptions = Parameters<SqlitePlugin[SqliteMethod]>[0];

export interface SqliteRequest {
  id: number;
  method: SqliteMethod;
  options: SqliteOptions;
}

/** The worker's first message. */
export interface SqliteStart {
  error?: string;
}

export interface SqliteReply {
  id: number;
  result?: unknown;
  error?: string;
}
