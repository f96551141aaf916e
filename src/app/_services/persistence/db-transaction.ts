import { Mutex } from 'async-mutex';
import type { DbQuery, DbResult } from './db-query';
import { DbStatements, mayEndTransaction } from './db-statements';
import type { DbTarget } from './db-target';

/** So many seconds without a statement end a transaction whose work has not ended. */
const PATIENCE = 10;

/** The statements of one piece of work, committed or taken back together. */
export class DbTransaction implements DbTarget {
  private readonly turns = new Mutex();
  private readonly publications: (() => void)[] = [];
  private readonly corrections: (() => void)[] = [];
  private hasEnded = false;
  private idleSeconds = 0;
  /** Nothing more can become part of it, whatever its work makes of the failure. */
  private brokenBy: { error: unknown } | undefined;

  constructor(private readonly statements: DbStatements) {}

  run(query: DbQuery): Promise<DbResult> {
    return this.enqueue(() => this.statements.run(query));
  }

  runSet(queries: readonly DbQuery[]): Promise<void> {
    return this.enqueue(() => this.statements.runSet(queries));
  }

  runEach(queries: readonly DbQuery[]): Promise<void> {
    return this.enqueue(() => this.statements.runEach(queries));
  }

  afterCommit(publish: () => void): void {
    this.publications.push(publish);
  }

  afterRollback(takeBack: () => void): void {
    this.corrections.unshift(takeBack);
  }

  /**
   * Gives the work's result once all its statements have run. Work that waits for a statement outside of its
   * transaction would wait for its own end: it fails.
   */
  async complete<T>(work: (transaction: DbTarget) => Promise<T>): Promise<T> {
    let watch: ReturnType<typeof setInterval> | undefined;
    // Counted second by second, so that a phone that sleeps uses up none of the patience.
    const stalled = new Promise<never>((_, reject) => {
      watch = setInterval(() => {
        if (!this.turns.isLocked() && ++this.idleSeconds >= PATIENCE)
          reject(
            new Error(
              'A transaction was taken back: its work waits for something else, probably for a statement that was not run through it',
            ),
          );
      }, 1000);
    });
    let result: T;
    try {
      result = await Promise.race([work(this), stalled]);
    } finally {
      clearInterval(watch);
      await this.turns.runExclusive(() => (this.hasEnded = true));
    }
    if (this.brokenBy) throw this.brokenBy.error;
    return result;
  }

  publish(): void {
    callEach(this.publications);
  }

  /** The latest change first. */
  takeBack(): void {
    callEach(this.corrections);
  }

  private enqueue<T>(run: () => Promise<T>): Promise<T> {
    return this.turns.runExclusive(async () => {
      if (this.hasEnded) throw new Error('The transaction has ended: wait for each of its statements');
      if (this.brokenBy) throw this.brokenBy.error;
      this.idleSeconds = 0;
      try {
        return await run();
      } catch (error) {
        if (mayEndTransaction(error)) this.brokenBy = { error };
        throw error;
      }
    });
  }
}

function callEach(followUps: readonly (() => void)[]): void {
  for (const followUp of followUps)
    try {
      followUp();
    } catch (error) {
      console.error('- could not show what a transaction changed', error);
    }
}
