/*
 * Checks that a value kept in memory is not stored with a change from a transaction that is later
 * taken back. One write to the preferences is held up, a transaction changes the object and lets
 * the write go on, then fails; neither the stored value nor the loaded one may show the change.
 */
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { MemorySQLiteService } from '../../../testing/memory-sqlite';
import { SilentLogger } from '../../../testing/silent-logger';
import { LoggingDbTableDefinition } from '../logging/logging-db-table-definition';
import { CommittedKeyValueDbTableDefinition } from './committed-key-value-db-table-definition';
import { CommittedKeyValuesService } from './committed-key-values.service';
import { DbPersistenceService } from './db-persistence.service';
import { KeyValuePersistenceService } from './key-value-persistence.service';

it('stores no change of a transaction that is not committed, whoever stores the same value meanwhile', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const preferences = new MemoryPreferencesStore();
  const table = new CommittedKeyValueDbTableDefinition();
  const ready = { ready: () => Promise.resolve() };
  const persistence = new DbPersistenceService(
    ready,
    new MemorySQLiteService(),
    [table],
    new LoggingDbTableDefinition(),
  );
  const keyValues = new KeyValuePersistenceService(preferences);
  const service = new CommittedKeyValuesService(new SilentLogger(), persistence, keyValues, table);

  const state = { step: 'at home' };
  let finishWrite = () => {};
  const write = vi
    .spyOn(preferences, 'set')
    .mockReturnValueOnce(new Promise<void>((resolve) => (finishWrite = resolve)));
  // The object itself is handed over, not a copy: turned into JSON too late, it would already say
  // 'at work'.
  const writes = [service.store('other', 1), service.store('state', state)];
  await vi.waitFor(() => expect(write).toHaveBeenCalled());
  const failing = persistence.transaction(async (transaction) => {
    transaction.afterRollback(() => (state.step = 'at home'));
    state.step = 'at work';
    finishWrite();
    // Time for the move to go on to 'state' while the transaction is still open.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(await keyValues.load('state')).not.toEqual({ step: 'at work' });
    // Not valid SQL, so the work fails and afterRollback sets the object back.
    await transaction.run({ statement: 'no statement' });
  });
  await expect(failing).rejects.toThrow('syntax error');
  await Promise.all(writes);
  expect(await service.load('state')).toEqual({ step: 'at home' });
});
