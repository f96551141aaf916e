/*
 * Holds all badge values in one object in badges$ and writes that object to the key-value store
 * under a single key. The setters go through set, which merges the changed members into the
 * current object, publishes the result and then stores it. When tours or jobs change,
 * followTourStops moves marks and counters to new keys, and the two clearing methods drop those
 * whose objects are gone. These three do nothing until the status is INITIALIZED, so the stored
 * badges have to be loaded first.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { KEZObject } from '../../_model/kez-object';
import type { Servicejob } from '../../_model/servicejob';
import { hasGainedJob, TourStop } from '../../_model/tour-stop';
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
    // An unchanged count causes neither a new value for subscribers nor a write.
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

  async followTourStops(before: readonly TourStop[], after: readonly TourStop[]): Promise<void> {
    // Before loading, the value in memory is empty, and the set at the end would overwrite the
    // stored marks and counters with nothing.
    if (this.initializeStatus$.value !== InitializeStatus.INITIALIZED) return;
    const present = new Map(after.map((stop) => [stop.id.kezId, stop]));
    // Badges know a stop only by its old key, so this map leads from that key to the id, which
    // stays when the jobs change.
    const earlier = new Map(before.map((stop) => [stop.getDynFormDataKey(), stop]));
    // Nothing moves while each earlier stop is still there with the same jobs; an empty earlier
    // list ends here too.
    if (before.every(({ id, sjidlist }) => present.get(id.kezId)?.sjidlist === sjidlist)) return;
    const byKey = new Map(after.map((stop) => [stop.getDynFormDataKey(), stop]));
    const { orderitemcheckliststate = {}, multiinstanceamount = {} } = this.badges$.value;
    const states: ChecklistStates = {};
    for (const [key, state] of Object.entries(orderitemcheckliststate)) {
      const old = earlier.get(key);
      // The stop with the same id comes first, then one that now has the old key. A mark under
      // "12" moves to "12_13" when its stop has gained job 13; without either stop it is dropped.
      const stop = old && (present.get(old.id.kezId) ?? byKey.get(key));
      // The goods of a job that has joined are not checked off yet.
      if (stop) states[stop.getDynFormDataKey()] = hasGainedJob(old, stop) ? 'STARTED' : state;
    }
    const amounts: InstanceAmounts = {};
    for (const [key, amount] of Object.entries(multiinstanceamount)) {
      const [formId, objRef, objKey = ''] = key.split(';');
      const stop = present.get(earlier.get(objKey)?.id.kezId) ?? byKey.get(objKey);
      // Counters of other object types keep their key and amount.
      if (objRef !== 'kez/TourStop') amounts[key] = amount;
      else if (stop) amounts[[formId, objRef, stop.getDynFormDataKey()].join(';')] = amount;
    }
    // One call for both members, so that subscribers never see moved marks beside counters that
    // have not moved.
    await this.set({ orderitemcheckliststate: states, multiinstanceamount: amounts });
  }

  async clearBadgesFromNotAvailableTourStops(stops: readonly TourStop[]): Promise<void> {
    if (this.initializeStatus$.value !== InitializeStatus.INITIALIZED) return;
    const isAvailable = keyCheck(stops);
    await this.keepOnly('orderitemcheckliststate', isAvailable);
    await this.clearAmounts('kez/TourStop', isAvailable);
  }

  async clearBadgesFromNotAvailableServiceJobs(jobs: readonly Servicejob[]): Promise<void> {
    if (this.initializeStatus$.value !== InitializeStatus.INITIALIZED) return;
    await this.clearAmounts('kez/ServiceJob', keyCheck(jobs));
  }

  reset(): Promise<void> {
    return this.clear();
  }

  async clear(): Promise<void> {
    await this.keyValues.delete(KEY);
    // Reached only when deleting has succeeded: after a failure the badges stay visible.
    this.badges$.next({});
  }

  protected async loadLocalData(): Promise<void> {
    this.badges$.next((await this.keyValues.load<Badges>(KEY)) ?? {});
  }

  private async set(changes: Badges): Promise<void> {
    // The merge is shallow: a member that is given replaces its old map as a whole, and the others
    // stay.
    const badges = { ...this.badges$.value, ...changes };
    this.badges$.next(badges);
    await this.keyValues.store(KEY, badges);
  }

  private async clearAmounts(objRef: string, isAvailable: (key: string) => boolean): Promise<void> {
    await this.keepOnly('multiinstanceamount', (key) => {
      const parts = key.split(';');
      // Only keys of three parts with the wanted type are tested: "5;kez/TourStop;99" goes when no
      // stop has the key "99", while "5;kez/TourStop" stays.
      return parts.length !== 3 || parts[1] !== objRef || isAvailable(parts[2] ?? '');
    });
  }

  private async keepOnly(
    member: 'orderitemcheckliststate' | 'multiinstanceamount',
    isKept: (key: string) => boolean,
  ): Promise<void> {
    const entries = Object.entries(this.badges$.value[member] ?? {});
    const kept = entries.filter(([key]) => isKept(key));
    // Without a removed entry nothing is published or written.
    if (kept.length < entries.length) await this.set({ [member]: Object.fromEntries(kept) });
  }
}

/** Looks for the keys of the objects only when it is asked: there may be thousands of jobs and no badge. */
function keyCheck(objects: readonly KEZObject[]): (key: string) => boolean {
  // Filled at the first question and then reused for each further key.
  let keys: ReadonlySet<string> | undefined;
  return (key) => (keys ??= new Set(objects.map((object) => object.getDynFormDataKey()))).has(key);
}
