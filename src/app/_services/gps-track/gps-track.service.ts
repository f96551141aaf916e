import { Injectable } from '@angular/core';
import { Mutex } from 'async-mutex';
import { filter, firstValueFrom, type Subscription } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Tour } from '../../_model/tour';
import type { BackgroundLocation } from '../../_platform/background-geolocation/background-geolocation';
import { ClientStateService } from '../client-state/client-state.service';
import { InitializeStatus } from '../initialize/initialize-aware';
import { LocalDataService } from '../initialize/local-data.service';
import { LocationService } from '../location/location.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { LogPositionRemoteActionBuilder } from '../remote-action-builder/builders/log-position.remote-action-builder';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';
import { RemoteActionService } from '../remote-action/remote-action.service';
import type { Resetable } from '../reset/resetable';
import { TourService } from '../tour/tour.service';

const NAME = 'GPSTrackService';

/**
 * Reports the way of the tours that are under way. Which ones these are is part of the working state, so recording
 * goes on after a restart.
 */
@Injectable({ providedIn: 'root' })
export class GPSTrackService extends LocalDataService implements Resetable {
  readonly serviceName = NAME;
  private gpsListenerHandle?: string;
  private stateSubscription?: Subscription;
  private isRefused = false;
  /** Starting takes as long as the user thinks about the permission; meanwhile the tour may have ended. */
  private readonly watcherTurns = new Mutex();
  private readonly positionTurns = new Mutex();

  constructor(
    logger: LoggingService,
    private readonly clientStateService: ClientStateService,
    private readonly tourService: TourService,
    private readonly locationService: LocationService,
    private readonly remoteActionService: RemoteActionService,
    private readonly builderContext: RemoteActionBuilderContext,
  ) {
    super(logger);
  }

  startGPSTrackingForTour(tour: Tour, within?: DbTarget): Promise<void> {
    return this.clientStateService.addActiveTrackedTour(tour.id, within);
  }

  stopGPSTrackingForTour(tour: Tour, within?: DbTarget): Promise<void> {
    return this.clientStateService.removeActiveTrackedTour(tour.id, within);
  }

  /** The tracked tours go with the working state. */
  async reset(): Promise<void> {
    await this.watcherTurns.runExclusive(() => this.stopListeningForPositionUpdates());
  }

  clear(): Promise<void> {
    return this.reset();
  }

  protected async loadLocalData(): Promise<void> {
    this.stateSubscription?.unsubscribe();
    await firstValueFrom(
      this.clientStateService.initializeStatus$.pipe(
        filter((status) => status === InitializeStatus.INITIALIZED),
      ),
    );
    this.log('- ClientState initialized - active tracked tours', this.trackedTours.length);
    // A refusal reaches the user, but says nothing about the stored data: the start only waits for the answer.
    this.stateSubscription = this.clientStateService.theState.subscribe(() => void this.followTrackedTours());
    await this.watcherTurns.waitForUnlock();
  }

  private get trackedTours(): number[] {
    return [...(this.clientStateService.theState.value?.activeTrackedTours ?? [])];
  }

  /**
   * There is one watcher, exactly while there are tracked tours. After a refusal each change of the working state asks
   * again, and there are many: the user is told of the first.
   */
  private followTrackedTours(): Promise<void> {
    return this.watcherTurns.runExclusive(async () => {
      const wasRefused = this.isRefused;
      try {
        if (this.trackedTours.length) await this.startListeningForPositionUpdates();
        else await this.stopListeningForPositionUpdates();
        this.isRefused = false;
      } catch (error) {
        this.isRefused = true;
        if (!wasRefused) throw error;
        this.logger.warn(NAME, '- still no positions', error);
      }
    });
  }

  private async startListeningForPositionUpdates(): Promise<void> {
    if (this.gpsListenerHandle !== undefined) return;
    this.log('- startListeningForPositionUpdates', this.trackedTours);
    this.gpsListenerHandle = await this.locationService.startBackgroundWatchingPosition((location, error) => {
      this.log('- received pos update', location, error);
      if (error) this.logger.error(NAME, '- error while getting background position', error);
      else if (location) void this.handlePositionUpdates(location);
    });
  }

  private async stopListeningForPositionUpdates(): Promise<void> {
    if (this.gpsListenerHandle === undefined) return;
    this.log('- stopListeningForPositionUpdates', this.trackedTours);
    const handle = this.gpsListenerHandle;
    this.gpsListenerHandle = undefined;
    await this.locationService.stopBackgroundWatchingPosition(handle);
  }

  /** One after the other: positions reach the outbox in the order of the way. */
  private handlePositionUpdates(location: BackgroundLocation): Promise<void> {
    const tours = this.trackedTours;
    return this.positionTurns.runExclusive(async () => {
      for (const kezId of tours) await this.reportPosition({ kezId, objRef: 'kez/Tour' }, location);
    });
  }

  private async reportPosition(tourId: KEZObjectId, location: BackgroundLocation): Promise<void> {
    const tour = this.tourService.getTourById(tourId);
    const builder = new LogPositionRemoteActionBuilder(this.builderContext, tour, location, NAME);
    await this.remoteActionService.sendRemoteAction(await builder.generateRemoteAction());
  }

  private log(...values: unknown[]): void {
    this.logger.log(NAME, ...values);
  }
}
