/*
 * Keeps the checks of its parent, END_JOBSECTION and END_SERVICEJOB, and changes only the type
 * that the inherited `createBuilder` passes on.
 */
import { Injectable } from '@angular/core';
import { ServicejobRemoteActionType } from '../../remote-action-builder/builders/servicejob.remote-action-type';
import { EndOfServicejobActionHandler } from './end-of-servicejob.action-handler';

/** Ends one job to begin another. */
@Injectable({ providedIn: 'root' })
export class ChangeOfServicejobActionHandler extends EndOfServicejobActionHandler {
  protected override readonly type = ServicejobRemoteActionType.CHANGE_OF_SERVICEJOB;
}
