/*
 * Holds the state of one sorting of the stops, from start() through take() to finish(), and sends
 * the result to the server. stop() is the single way out: it is reached after saving, on
 * cancelling, when a synchronisation begins and when the page is left or destroyed. While isActive
 * is true, the page keeps its view still and the tab bar is disabled.
 */
import { inject, Injectable, OnDestroy, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { AlertService } from '../../_services/alert/alert.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LoggingService } from '../../_services/logging/logging.service';
import { ReorderStopsRemoteActionBuilder } from '../../_services/remote-action-builder/builders/reorder-stops.remote-action-builder';
import { RemoteActionBuilderContext } from '../../_services/remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { SyncService } from '../../_services/sync/sync.service';
import { loadedText } from '../../_services/texts/texts';
import { numberAnew, StopHolder } from './stop-holder';

/** While the driver sorts the stops, nothing else on the tab bar can be used. Ends by itself with the page. */
@Injectable()
export class StopReordering implements OnDestroy {
  private readonly alertService = inject(AlertService);
  private readonly clientStateService = inject(ClientStateService);
  private readonly context = inject(RemoteActionBuilderContext);
  private readonly errorService = inject(ErrorService);
  private readonly logger = inject(LoggingService);
  private readonly sender = inject(RemoteActionSender);
  private readonly servicejobsService = inject(ServicejobsService);
  private readonly translate = inject(TranslateService);

  readonly isActive = signal(false);
  /**
   * Undefined as long as no row has been moved, which lets finish() end without a question.
   */
  private newOrder: StopHolder[] | undefined;

  /** New data make the order meaningless. */
  private readonly synchronisations = inject(SyncService)
    .isSyncing$.pipe(filter(Boolean))
    .subscribe(() => this.stop());

  private readonly save = underIndicator(inject(LoadingService), async (tourName: string) => {
    try {
      // Read only now, after the driver has confirmed. A synchronisation that began while the
      // question was open has cleared the order, and then nothing is sent.
      if (this.newOrder) await this.store(this.newOrder, tourName);
    } catch (error) {
      this.logger.error('StopMenuPage', 'Could not reorder:', error);
      await this.errorService.showWarningAlert(await this.text('PAGE.STOP-MENU.ERRORS.REORDER'), error);
    } finally {
      // Ends the sorting after a failure, too, but only once the warning has been shown. The
      // driver's order is then dropped.
      this.stop();
    }
  });

  ngOnDestroy(): void {
    this.synchronisations.unsubscribe();
    this.stop();
  }

  start(): void {
    // Drops the order of an earlier sorting, so that finish() cannot offer to save it.
    this.newOrder = undefined;
    this.isActive.set(true);
    this.clientStateService.disableTabBar();
  }

  take(order: unknown[]): void {
    // The cast is not checked: the caller must pass the ids of rows made by StopItemsService,
    // which are StopHolders.
    this.newOrder = order as StopHolder[];
  }

  /** Asks whether to keep the new order, if there is one. */
  async finish(tourName: string): Promise<void> {
    if (!this.newOrder) {
      this.logger.log('StopMenuPage', 'Nothing was reordered');
      return this.stop();
    }
    await this.alertService.show({
      title: await this.text('PAGE.STOP-MENU.REORDER.ALERT.TITLE'),
      message: await this.text('PAGE.STOP-MENU.REORDER.ALERT.MESSAGE'),
      confirm: await this.text('PAGE.STOP-MENU.REORDER.ALERT.SAVE'),
      // Must not call stop() first, as that would clear the order which save still needs.
      onConfirm: () => void this.save(tourName),
      onCancel: () => this.stop(),
      backdropDismiss: false,
      cancel: await this.text('PAGE.STOP-MENU.REORDER.ALERT.ABORT'),
    });
  }

  stop(): void {
    // Several callers may end the same sorting, and synchronisations also begin when there is
    // none. The tab bar is enabled only if start() has disabled it before.
    if (!this.isActive()) return;
    this.newOrder = undefined;
    this.isActive.set(false);
    this.clientStateService.enableTabBar();
  }

  /** The jobs may have been replaced by new objects since the list was drawn. */
  private async store(order: readonly StopHolder[], tourName: string): Promise<void> {
    // Each job is fetched again by its id, and one that no longer exists drops out. The numbers
    // below are keyed by job objects, so the current ones are needed.
    const current = order.map(({ stop, sjobs }) => ({
      stop,
      sjobs: sjobs.flatMap(({ id }) => this.servicejobsService.getServiceJobById(id) ?? []),
    }));
    // The first stop speaks for all, since the list shows the stops of a single tour.
    const tourId = order[0]?.stop.tour?.id;
    const { numbers, reported } = numberAnew(
      current,
      this.servicejobsService.getServiceJobsForTourId(tourId),
    );
    // Finished jobs get no new number and keep their own. If one has 2 and the lowest open number
    // is 3, it is reported with 2 and the open ones with 3, 4 and so on.
    const places = reported.map((job) => [job, numbers.get(job) ?? job.tourordernumber] as const);
    const builder = new ReorderStopsRemoteActionBuilder(
      this.context,
      places,
      tourName,
      async (_data, _action, within) => {
        // Looks the jobs up once more, through the given context, and skips those that are gone.
        // The number is set on a copy, so that a new object takes the job's place and
        // StopItemsService, which compares by identity, sees the change.
        const renumbered = [...numbers].flatMap(([{ id }, tourordernumber]) => {
          const job = this.servicejobsService.getServiceJobById(id, within);
          return job ? Object.assign(job.copy(), { tourordernumber }) : [];
        });
        await this.servicejobsService.updateServicejobs(renumbered, within);
      },
    );
    // Awaited so that a failure to send reaches the catch in save.
    await this.sender.send(builder);
  }

  private text(key: string): Promise<string> {
    return loadedText(this.translate, key);
  }
}
