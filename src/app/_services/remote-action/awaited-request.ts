import { BehaviorSubject, filter, firstValueFrom, from, map, type Observable, race } from 'rxjs';
import { KezError, KEZErrorCodes } from '../error-handler/kez-error';

/** Milliseconds without a reply after which people no longer wait. The request itself may still succeed. */
const LONGEST_SILENCE = 60_000;

/** The request that a transmission run waits for. It may hang for a quarter of an hour. */
export class AwaitedRequest {
  private readonly isSilent$ = new BehaviorSubject(false);
  private readonly isStopped$ = new BehaviorSubject(false);

  get isStopped(): boolean {
    return this.isStopped$.value;
  }

  async send<T>(request: () => Promise<T>): Promise<T> {
    if (this.isStopped) throw stopped();
    const timer = setTimeout(() => this.isSilent$.next(true), LONGEST_SILENCE);
    try {
      return await unless(this.isStopped$, stopped, request());
    } finally {
      clearTimeout(timer);
      this.isSilent$.next(false);
    }
  }

  /** Gives up the request under way, whose late reply is dropped, and lets none begin until `work` has ended. */
  async stopDuring(work: () => Promise<void>): Promise<void> {
    this.isStopped$.next(true);
    try {
      await work();
    } finally {
      this.isStopped$.next(false);
    }
  }

  /** For work that waits for runs: fails when a request has been silent for long. The work itself goes on. */
  unlessSilent<T>(work: Promise<T>): Promise<T> {
    return unless(this.isSilent$, silent, work);
  }
}

function unless<T>(signal$: Observable<boolean>, failure: () => Error, work: Promise<T>): Promise<T> {
  const failure$ = signal$.pipe(
    filter(Boolean),
    map((): never => {
      throw failure();
    }),
  );
  return firstValueFrom(race(from(work), failure$));
}

function stopped(): Error {
  return new Error('The transmission was stopped');
}

function silent(): Error {
  return new KezError(`Timeout after ${LONGEST_SILENCE} milliseconds`, KEZErrorCodes.TIMEOUT);
}
