/**
 * One table of the main database. Stored databases are upgraded from these texts, so `tableStructure` never changes once
 * released: a later column is an ALTER TABLE statement of its version. A database that lacks a new table gets it by itself.
 */
export abstract class DbTableDefinition {
  abstract readonly tableName: string;
  /** The column list in parentheses with its closing ";". */
  abstract readonly tableStructure: string;
  /** Schema version (2 or more) to the statements that bring this table to it, in their order. */
  readonly updateStatements: ReadonlyMap<number, string[]> = new Map();

  get createStatement(): string {
    return `CREATE TABLE IF NOT EXISTS ${this.tableName}${this.tableStructure}`;
  }

  getUpdateStatementsForDbVersion(version: number): string[] | undefined {
    if (version <= 0) return undefined;
    if (version === 1) return [this.createStatement];
    return this.updateStatements.get(version) ?? [];
  }
}
