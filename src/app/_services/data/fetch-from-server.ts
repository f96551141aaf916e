import { RemoteAction, RemoteActionData } from '../../_model/remote-action/remote-action';
import { RemoteActionService } from '../remote-action/remote-action.service';

/** Asks the back end at once, past the queue of the user's own actions, and gives the reply's body. */
export function fetchFromServer(
  remoteActionService: RemoteActionService,
  endpoint: string,
  data?: RemoteActionData,
): Promise<unknown> {
  return remoteActionService.sendRemoteAction(
    new RemoteAction({ endpoint, data, cachable: false, fifo: false, authenticationRequired: true }),
  );
}
