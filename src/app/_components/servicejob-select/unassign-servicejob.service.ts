/*
 * Asks for confirmation, then hands the job back under the loading indicator. A favourite is taken
 * off the favourites and the job list, while any other job is unassigned through the jobs service.
 * A failure after the confirmation ends in a warning alert and does not reach the caller of `ask`.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Servicejob } from '../../_model/servicejob';
import { AlertService } from '../../_services/alert/alert.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { PreferencesService } from '../../_services/preferences/preferences.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { loadedText } from '../../_services/texts/texts';

/** Lets the user hand a job back. */
@Injectable({ providedIn: 'root' })
export class UnassignServicejobService {
  private readonly unassign: (job: Servicejob) => Promise<void>;

  constructor(
    private readonly alertService: AlertService,
    private readonly errorService: ErrorService,
    loadingService: LoadingService,
    private readonly preferences: PreferencesService,
    private readonly servicejobsService: ServicejobsService,
    private readonly translate: TranslateService,
  ) {
    // The catch sits inside the wrapped function, so a failed hand-back does not reject. The
    // promise settles only when the call for the warning has settled too.
    this.unassign = underIndicator(loadingService, (job) =>
      this.giveBack(job).catch(async (error: unknown) =>
        this.errorService.showWarningAlert(await this.text('-ERROR'), error),
      ),
    );
  }

  /** Ends when the question is shown. */
  async ask(job: Servicejob): Promise<void> {
    await this.alertService.show({
      title: await this.text(''),
      message: await this.text('-MESSAGE', { label: job.label }),
      confirm: await this.text('-CONFIRM'),
      // Nobody waits for this promise, hence `void`; its failures have already become a warning.
      onConfirm: () => void this.unassign(job),
      confirmCssClass: 'danger',
    });
  }

  private async giveBack(job: Servicejob): Promise<void> {
    // The user has put a favourite on the list: the back end knows nothing of it.
    if (!(await this.preferences.isAFavouriteServicejob(job.id)))
      return this.servicejobsService.unassignServicejob(job);
    // The favourite has to go first: the select list reads the favourites again when the jobs
    // change, and would otherwise find the old entry. If this step fails, the job stays on the
    // list.
    await this.preferences.removeServicejobFromFavourites(job.id);
    await this.servicejobsService.removeServicejob(job);
  }

  /**
   * The ending completes a shared key: `-CONFIRM` gives
   * `COMPONENT.SERVICEJOB-SELECT.SERVICEJOB-UNASSIGN-CONFIRM`.
   */
  private text(ending: string, parameters?: Record<string, unknown>): Promise<string> {
    return loadedText(this.translate, `COMPONENT.SERVICEJOB-SELECT.SERVICEJOB-UNASSIGN${ending}`, parameters);
  }
}
