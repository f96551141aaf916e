/*
 * Takes a job over in one of two ways, chosen by an app parameter: it assigns the job through a
 * remote action or adds it to the user's favourites. Either way the caller gets a list of actions
 * and has to execute them itself, since they are just named here and not run.
 */
import { Injectable } from '@angular/core';
import { KEZObject } from '../../_model/kez-object';
import type { Servicejob } from '../../_model/servicejob';
import { SyncJobsAction } from '../../_services/action-interpreter/actions';
import type { KEZAction } from '../../_model/kez-action';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { EmployeeService } from '../../_services/employee/employee.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { PreferencesService } from '../../_services/preferences/preferences.service';
import { JobAssignRemoteActionBuilder } from '../../_services/remote-action-builder/builders/job-assign.remote-action-builder';
import { RemoteActionBuilderContext } from '../../_services/remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { textMember } from '../../_util/functions/values';

const NAME = 'TakeOverService';

/** Gives the user a job that a search has found. */
@Injectable({ providedIn: 'root' })
export class TakeOverService {
  constructor(
    private readonly context: RemoteActionBuilderContext,
    private readonly sender: RemoteActionSender,
    private readonly preferences: PreferencesService,
    private readonly employeeService: EmployeeService,
    private readonly appParameterService: AppParameterService,
    private readonly logger: LoggingService,
  ) {}

  /** Names the actions that bring the job to the device. Without one it comes with the next synchronisation. */
  async takeOver(job: Servicejob): Promise<KEZAction[]> {
    const parameters = this.appParameterService.appParameters$.value;
    const isForFavourites = parameters?.getBooleanParameter('kezmc.servicejob-search.assign-to-favourites');
    this.logger.log(NAME, '- take over', job.id, isForFavourites ? 'as a favourite' : 'on the back end');
    // Without parameters the flag is undefined, so the back end assigns the job.
    return isForFavourites ? this.addJobToFavourites(job) : this.assignJobOnBackend(job);
  }

  private async assignJobOnBackend(job: Servicejob): Promise<KEZAction[]> {
    const builder = new JobAssignRemoteActionBuilder(this.context, job);
    const answer = await this.sender.send(builder);
    this.logger.log(NAME, '- answer', answer);
    const target = textMember(answer, 'action');
    // The answer leads to one follow-up at most. Without an action text the list is empty, which
    // still counts as a success.
    return target ? [{ type: 'action', target }] : [];
  }

  /** The job download asks for the favourites, too. */
  private async addJobToFavourites(job: Servicejob): Promise<KEZAction[]> {
    // A job without an employee counts as not the user's own. One that is already the user's own
    // isn't added to the favourites, but the synchronisation is asked for all the same.
    const isOwn = job.employee && KEZObject.equals(job.employee.id, this.employeeService.me$.value?.id);
    // The favourite has to be stored before the action is returned, or the download could ask
    // without it.
    if (!isOwn) await this.preferences.addServicejobToFavourites(job.id);
    return [SyncJobsAction];
  }
}
