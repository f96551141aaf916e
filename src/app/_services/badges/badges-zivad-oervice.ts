import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import type { Resetable } from '../reset/resetable';
import { Badges, BadgesService } from './badges.service';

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
    const badges = { ...this.badges$.value, cachedRemoteActions: count };
    this.badges$.next(badges);
    await this.keyValues.store(KEY, badges);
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
}
