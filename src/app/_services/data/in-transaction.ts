import { DbConnection } from '../persistence/db-connection';
import { DbPersistenceService } from '../persistence/db-persistence.service';

/**
 * All or nothing. Becomes part of a transaction that the caller or a screen has open, else of a private one: what
 * the user does meanwhile must not be lost with it.
 */
export async function inTransaction(
  persistence: DbPersistenceService,
  db: DbConnection,
  work: () => Promise<void>,
): Promise<void> {
  if (!(await persistence.startTransaction(db, true))) return work();
  try {
    await work();
  } catch (error) {
    await persistence.rollbackTransaction(db);
    throw error;
  }
  await persistence.finishTransaction(db);
}
