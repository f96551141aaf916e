import type { SqlRow } from '../../_platform/sqlite/sqlite-engine';

export type DbRow = SqlRow;

export interface DbQuery {
  /** SQL text with "?" for every value. */
  statement: string;
  /** An absent value is bound as NULL, a boolean reads back as 1 or 0. */
  parameters?: readonly DbValue[];
}

export function insertStatement(
  verb: 'INSERT' | 'INSERT OR REPLACE',
  tableName: string,
  columns: readonly string[],
): string {
  return `${verb} INTO ${tableName} (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`;
}

export type DbValue = string | number | boolean | null | undefined;

export interface DbResult {
  /** Rows of a SELECT, keyed by column name or alias. */
  values: DbRow[];
  /** Row id of the last inserted row. */
  lastId?: number;
}
