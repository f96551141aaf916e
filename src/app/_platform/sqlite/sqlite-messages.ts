import type { SqlitePlugin } from './sqlite-engine';

export type SqliteMethod = keyof SqlitePlugin;
export type SqliteOptions = Parameters<SqlitePlugin[SqliteMethod]>[0];

export interface SqliteRequest {
  id: number;
  method: SqliteMethod;
  options: SqliteOptions;
}

export interface SqliteReply {
  id: number;
  result?: unknown;
  error?: string;
}
