import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { KEZObject } from '../../_model/kez-object';
import type { Servicejob } from '../../_model/servicejob';
import type { TourStop } from '../../_model/tour-stop';
import { InitializeStatus } from '../initialize/initialize-aware';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import type { Resetable } from '../reset/resetable';
import { Badges, BadgesService, ChecklistStates, InstanceAmounts } from './badges.service';

const KEY = 'badges';

@Injectable({ providedIn: 'root' })
export class BadgesZivadOervice extends LocalDataService implements BadgesService, Resetable {
  readonly serviceName = 'BadgesZivadOervice';
  readonly badges$ = new BehaviorSubject<Badges>({});

  constructor(
    logger: LoggingService,
    private readonly keyValues: KeyValuePersistenceService,
  ) {
    super(logger);
  }

  async setCachedRemoteActionsBadge(count?: number): Promise<void> {
    if (this.badges$.value.cachedRemoteActions === count) return;
    await this.set({ cachedRemoteActions: count });
  }

  setMultiInstanceAmountBadge(amounts: InstanceAmounts): Promise<void> {
    return this.set({ multiinstanceamount: amounts });
  }

  setJobSectionInstanceAmountBadge(amounts: InstanceAmounts): Promise<void> {
    return this.set({ jobsectioninstanceamount: amounts });
  }

  setOrderItemsChecklistStateBadge(states: ChecklistStates): Promise<void> {
    return this.set({ orderitemcheckliststate: states });
  }

  async clearBadgesFromNotAvailableTourStops(stops: readonly TourStop[]): Promise<void> {
    if (this.initializeStatus$.value !== InitializeStatus.INITIALIZED) return;
    const available = formDataKeysOf(stops);
    const states = this.badges$.value.orderitemcheckliststate;
    await this.setOrderItemsChecklistStateBadge(keep(states, (key) => available.has(key)));
    await this.clearAmounts('kez/TourStop', available);
  }

  async clearBadgesFromNotAvailableServiceJobs(jobs: readonly Servicejob[]): Promise<void> {
    if (this.initializeStatus$.value !== InitializeStatus.INITIALIZED) return;
    await this.clearAmounts('kez/ServiceJob', formDataKeysOf(jobs));
  }

  reset(): Promise<void> {
    return this.clear();
  }

  async clear(): Promise<void> {
    await this.keyValues.delete(KEY);
    this.badges$.next({});
  }

  protected async loadLocalData(): Promise<void> {
    this.badges$.next((await this.keyValues.load<Badges>(KEY)) ?? {});
  }

  private async set(changes: Badges): Promise<void> {
    const badges = { ...this.badges$.value, ...changes };
    this.badges$.next(badges);
    await this.keyValues.store(KEY, badges);
  }

  private async clearAmounts(objRef: string, available: ReadonlySet<string>): Promise<void> {
    const isAvailable = (key: string) => {
      const parts = key.split(';');
      return parts.length !== 3 || parts[1] !== objRef || available.has(parts[2] ?? '');
    };
    await this.setMultiInstanceAmountBadge(keep(this.badges$.value.multiinstanceamount, isAvailable));
  }
}

function formDataKeysOf(objects: readonly KEZObject[]): ReadonlySet<string> {
  return new Set(objects.map((object) => object.getDynFormDataKey()));
}

function keep<T>(record: Record<string, T> = {}, isKept: (key: string) => boolean): Record<string, T> {
  return Object.fromEntries(Object.entries(record).filter(([key]) => isKept(key)));
}
