import { Injectable } from '@angular/core';
import { SyncJobsAction } from '../action-interpreter/actions';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { FORMPI_MOVE_TO_TOUR, PostProcessor, Submission } from './post-processor';

/** The jobs have moved once the server has the form: they are downloaded then, before anything else follows. */
@Injectable({ providedIn: 'root' })
export class MoveToTourFormFieldPostProcessor implements PostProcessor {
  readonly name = FORMPI_MOVE_TO_TOUR;

  async postProcess({ remoteAction }: Submission): Promise<RemoteActionDataValue[]> {
    const { afterSendActions } = remoteAction;
    // A submission may be tried out before it is made.
    if (!afterSendActions.includes(SyncJobsAction)) afterSendActions.unshift(SyncJobsAction);
    return [];
  }
}
