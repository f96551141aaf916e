import { DbConnection } from '../persistence/db-connection';
import { DbPersistenceService } from '../persistence/db-persistence.service';

/** All or nothing. Becomes part of a transaction that the caller or a screen has open. */
export async function inTransaction(
  persistence: DbPersistenceService,
  db: DbConnection,
  work: () => Promise<void>,
): Promise<void> {
  if (!(await persistence.startTransaction(db))) return work();
  try {
    await work();
  } catch (error) {
    await persistence.rollbackTransaction(db);
    throw error;
  }
  await persistence.finishTransaction(db);
}
