import type { SqlitePlugin } from './sqlite-engine';

export type SqliteMethod = keyof SqlitePlugin;
export type SqliteOptions = Parameters<SqlitePlugin[SqliteMethod]>[0];

export interface SqliteRequest {
  id: number;
  method: SqliteMethod;
  options: SqliteOptions;
}

/** The page's first message: until it holds them, another one may be using them. */
export const OPEN_DATABASES = 'open databases';

/** The worker's first message. */
export interface SqliteStart {
  error?: string;
}

export interface SqliteReply {
  id: number;
  result?: unknown;
  error?: string;
}
