/*
 * Sends a search to the back end as a remote action and turns the records of the answer into model
 * objects. `find` lets its errors pass to the caller, which hands them to `explainFailure` for the
 * alert. An answer that is no dictionary counts as no hits, not as an error.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Branch } from '../../_model/branch';
import type { Databag } from '../../_model/kez-object';
import { Servicejob } from '../../_model/servicejob';
import { AlertService } from '../../_services/alert/alert.service';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { KezError } from '../../_services/error-handler/kez-error';
import { LoggingService } from '../../_services/logging/logging.service';
import {
  QueryRemoteActionBuilder,
  type ServerQuery,
} from '../../_services/remote-action-builder/builders/query.remote-action-builder';
import { RemoteActionBuilderContext } from '../../_services/remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { loadedText } from '../../_services/texts/texts';
import { dictsIn, isDict } from '../../_util/functions/values';

/** What the back end knows and the device does not store. */
export interface FoundObjects {
  jobs: readonly Servicejob[];
  branches: readonly Branch[];
}

@Injectable({ providedIn: 'root' })
export class ServicejobSearchService {
  constructor(
    private readonly context: RemoteActionBuilderContext,
    private readonly sender: RemoteActionSender,
    private readonly appParameterService: AppParameterService,
    private readonly alertService: AlertService,
    private readonly errorService: ErrorService,
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
  ) {}

  async find(query: ServerQuery): Promise<FoundObjects> {
    const builder = new QueryRemoteActionBuilder(this.context, query);
    const answer = await this.sender.send(builder);
    // Format labels belong to an object type, so jobs and branches each ask with their own type
    // name.
    const labelsOf = (objRef: string) => this.appParameterService.getFormatLabelForObject(objRef);
    return {
      jobs: recordsOf(answer, 'jobs').map((job) =>
        Servicejob.fromDto(job, undefined, undefined, labelsOf('kez/ServiceJob')),
      ),
      branches: recordsOf(answer, 'branches').map((branch) =>
        Branch.fromDto(branch, undefined, labelsOf('kez/Branch')),
      ),
    };
  }

  /**
   * A `KezError` presents itself with the logger, texts and alerts it is given. Anything else gets
   * the general warning for searches, with the error passed along.
   */
  async explainFailure(error: unknown): Promise<void> {
    if (error instanceof KezError) return error.handleError(this.logger, this.translate, this.alertService);
    await this.errorService.showWarningAlert(
      await loadedText(this.translate, 'COMMON.ERROR.SUBHEADERS.SEARCH'),
      error,
    );
  }
}

/**
 * Checks the shape before reading the list by name. For an answer such as null it returns an empty
 * list, so `find` still resolves, with no jobs and no branches.
 */
function recordsOf(answer: unknown, list: string): Databag[] {
  return isDict(answer) ? dictsIn(answer[list]) : [];
}
