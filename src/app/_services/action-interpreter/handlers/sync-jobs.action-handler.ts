/*
 * Syncs the service jobs, with a loading indicator if the app is active and without one otherwise.
 * Both ways end in the same catch, which shows a failure as a warning, so callers do not learn of
 * it.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppState } from '../../../_platform/app-state/app-state';
import { NOXUtils } from '../../../_util/nox-utils';
import { ErrorService } from '../../error-handler/error.service';
import { LoadingService } from '../../loading/loading.service';
import { SyncService } from '../../sync/sync.service';
import { loadedText } from '../../texts/texts';
import { ActionHandler } from '../action-handler';

/**
 * Time in milliseconds that a late indicator gets to appear before the second dismissal.
 */
const LATE_INDICATOR_MS = 300;

@Injectable({ providedIn: 'root' })
export class SyncJobsActionHandler implements ActionHandler {
  constructor(
    private readonly syncService: SyncService,
    private readonly loadingService: LoadingService,
    private readonly errorService: ErrorService,
    private readonly appState: AppState,
    private readonly translate: TranslateService,
  ) {}

  /** The server may ask for it at any time, so that only a user who looks at the app sees the indicator. */
  async executeAction(): Promise<void> {
    try {
      // The state is read once at the start: an app that becomes active during the sync gets no
      // indicator.
      if (this.appState.isActive) await this.syncUnderIndicator();
      else await this.syncService.syncServicejobs();
    } catch (error) {
      const message = await loadedText(this.translate, 'ACTION-HANDLER.SYNC-JOBS.ERROR.MESSAGE');
      await this.errorService.showWarningAlert(message, error);
    }
  }

  private async syncUnderIndicator(): Promise<void> {
    // Clears an indicator left over from something else before this one is shown.
    await this.loadingService.dismissLoading();
    await this.loadingService.showLoading(
      await loadedText(this.translate, 'COMMON.LOADING-INDICATOR.SYNC.JOBS'),
    );
    try {
      await this.syncService.syncServicejobs();
    } finally {
      // In a finally block, so that a failed sync does not leave the indicator over the app; the
      // error goes on to executeAction once both dismissals are done.
      await this.loadingService.dismissLoading();
      // One that was waiting for its turn may have come up.
      await NOXUtils.wait(LATE_INDICATOR_MS);
      await this.loadingService.dismissLoading();
    }
  }
}
