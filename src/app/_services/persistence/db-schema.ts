import type { SQLiteDBConnection } from '@capacitor-community/sqlite';
import { DbTableDefinition } from './db-table-definition';

export interface DbSchema {
  version: number;
  tables: readonly DbTableDefinition[];
}

const TABLE_OF_COLUMN = /^\s*ALTER TABLE (\w+) ADD COLUMN (\w+)/i;
const COLUMNS = `SELECT tables.name || '.' || columns.name FROM sqlite_master AS tables, pragma_table_info(tables.name) AS columns
  WHERE tables.type = 'table'`;

/**
 * Brings an open database to the version of the app. The SQL plugin could do it, too, but copies the whole file
 * first and puts the copy back after a failure: on a full phone that copy is cut off, and the data is gone.
 */
export async function upgradeSchema(
  connection: SQLiteDBConnection,
  { version, tables }: DbSchema,
): Promise<void> {
  const [stored = 0] = await column<number>(connection, 'PRAGMA user_version');
  const present = await column<string>(connection, "SELECT name FROM sqlite_master WHERE type = 'table'");

  // An area may join the list only after the version that its tables belong to is in use.
  const late = stored > 0 ? tables.filter(({ tableName }) => !present.includes(tableName)) : [];
  const missed = range(1, stored).flatMap((passed) => statementsOf(late, passed));
  if (missed.length) await step(connection, stored, missed);
  if (stored >= version) return;

  // Earlier versions of the app marked a step only after its end: one that was cut off there has its columns already.
  const columns = new Set(await column<string>(connection, COLUMNS));
  const isThere = (statement: string) => {
    const [, table, name] = TABLE_OF_COLUMN.exec(statement) ?? [];
    return columns.has(`${table}.${name}`);
  };
  for (const next of range(stored + 1, version)) {
    const statements = statementsOf(tables, next).filter((statement) => !isThere(statement));
    if (statements.length || next === version) await step(connection, next, statements);
  }
}

/**
 * The version mark is part of the step's transaction: a column can be added only once, so a step that was cut off
 * between its statements and its mark would fail at every later start.
 */
async function step(connection: SQLiteDBConnection, toVersion: number, statements: string[]): Promise<void> {
  const set = [...statements, `PRAGMA user_version = ${toVersion}`];
  await connection.executeSet(set.map((statement) => ({ statement, values: [] })));
}

function statementsOf(tables: readonly DbTableDefinition[], version: number): string[] {
  return tables.flatMap((table) => table.getUpdateStatementsForDbVersion(version) ?? []);
}

/** The values of a query with one column. */
async function column<T>(connection: SQLiteDBConnection, statement: string): Promise<T[]> {
  const rows = ((await connection.query(statement)).values ?? []) as Record<string, T>[];
  return rows.flatMap((row) => Object.values(row));
}

function range(first: number, last: number): number[] {
  return Array.from({ length: Math.max(last - first + 1, 0) }, (_, index) => first + index);
}
