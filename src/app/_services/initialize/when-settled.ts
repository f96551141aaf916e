import { filter, firstValueFrom, Observable } from 'rxjs';
import { InitializeStatus } from './initialize-aware';

/** Resolves when the service has loaded its data or has failed to. */
export function whenSettled(service: {
  readonly initializeStatus$: Observable<InitializeStatus>;
}): Promise<InitializeStatus> {
  const { INITIALIZED, FAILED_INITIALIZE } = InitializeStatus;
  return firstValueFrom(
    service.initializeStatus$.pipe(
      filter((status) => status === INITIALIZED || status === FAILED_INITIALIZE),
    ),
  );
}
