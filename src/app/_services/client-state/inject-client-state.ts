import { inject, Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { ClientState } from '../../_model/client-state';
import { ClientStateService } from './client-state.service';

/** Tells of each change, though the state is always the same object. */
export function injectClientState(): Signal<ClientState | undefined> {
  return toSignal(inject(ClientStateService).theState, { requireSync: true, equal: () => false });
}
