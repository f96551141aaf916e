import {
  BehaviorSubject,
  filter,
  firstValueFrom,
  from,
  map,
  merge,
  type Observable,
  race,
  Subject,
} from 'rxjs';
import { KezError, KEZErrorCodes } from '../error-handler/kez-error';

/** Milliseconds without a reply after which people no longer wait. */
const LONGEST_SILENCE = 60_000;

/**
 * The request that a transmission run waits for. It may hang for a quarter of an hour, which is right as long as
 * nobody waits for the run: a photo may take long. The late reply of one that was given up is dropped.
 */
export class AwaitedRequest {
  private readonly isSilent$ = new BehaviorSubject(false);
  private readonly isStopped$ = new BehaviorSubject(false);
  private readonly isGivenUp$ = new Subject<true>();

  get isStopped(): boolean {
    return this.isStopped$.value;
  }

  async send<T>(request: () => Promise<T>): Promise<T> {
    if (this.isStopped) throw givenUp();
    const timer = setTimeout(() => this.isSilent$.next(true), LONGEST_SILENCE);
    try {
      return await unless(merge(this.isStopped$, this.isGivenUp$), request());
    } finally {
      clearTimeout(timer);
      this.isSilent$.next(false);
    }
  }

  /** Gives up the request under way and lets none begin until `work` has ended. */
  async stopDuring(work: () => Promise<void>): Promise<void> {
    this.isStopped$.next(true);
    try {
      await work();
    } finally {
      this.isStopped$.next(false);
    }
  }

  /** For who waits for runs: fails, and gives up the request under way, once that has been silent for long. */
  async unlessSilent<T>(work: Promise<T>): Promise<T> {
    try {
      return await unless(this.isSilent$, work);
    } finally {
      if (this.isSilent$.value) this.isGivenUp$.next(true);
    }
  }
}

function unless<T>(signal$: Observable<boolean>, work: Promise<T>): Promise<T> {
  const failure$ = signal$.pipe(
    filter(Boolean),
    map((): never => {
      throw givenUp();
    }),
  );
  return firstValueFrom(race(from(work), failure$));
}

function givenUp(): Error {
  return new KezError(`Timeout after ${LONGEST_SILENCE} milliseconds`, KEZErrorCodes.TIMEOUT);
}
