import { Injectable } from '@angular/core';
import { RemoteAction, RemoteActionData } from '../../_model/remote-action';
import { AuthenticationService } from '../authentication/authentication.service';
import { RemoteActionService } from '../remote-action/remote-action.service';

/** Asks the back end for data at once, past the queue of the user's own actions. */
@Injectable({ providedIn: 'root' })
export class DownloadService {
  constructor(
    private readonly remoteActionService: RemoteActionService,
    private readonly authenticationService: AuthenticationService,
  ) {}

  /** The back end gives data to a signed-in user only. */
  get isSignedIn(): boolean {
    return this.authenticationService.authenticationState.value;
  }

  /** Gives the reply's body. */
  fetch(endpoint: string, data?: RemoteActionData): Promise<unknown> {
    return this.remoteActionService.sendRemoteAction(
      new RemoteAction({ endpoint, data, cachable: false, fifo: false, authenticationRequired: true }),
    );
  }
}
