import { Injectable } from '@angular/core';
import type { DynFormData } from '../../_model/dyn-form-data';
import { KEZObject } from '../../_model/kez-object';
import type { TourStop } from '../../_model/tour-stop';
import { CommittedKeyValuesService } from '../../_services/persistence/committed-key-values.service';
import type { DbTarget } from '../../_services/persistence/db-target';

const KEY = 'deliveries_ended';
/** The day after, the same stop is visited anew. */
const LONGEST_VISIT_MS = 12 * 60 * 60 * 1000;

/** Tells which forms of a stop belong to the present visit: a further job may lead the driver there again on the same day. */
@Injectable({ providedIn: 'root' })
export class DeliveryEnds {
  constructor(private readonly keyValues: CommittedKeyValuesService) {}

  /**
   * Whether the form was submitted at the present visit.
   * @param object of the form. About a customer or a tour it may have been filled in at another stop
   */
  async isSince(stop: TourStop, object: KEZObject, { finishTs = 0, jobIds }: DynFormData): Promise<boolean> {
    const ends = await this.load();
    const isOfStop = KEZObject.equals(object.id, stop.id);
    const earlier = isOfStop ? keysOf(stop, jobIds).map((key) => ends[key] ?? 0) : Object.values(ends);
    return finishTs > Math.max(longestAgo(), ...earlier);
  }

  /** The delivery is reported in the same transaction. */
  async add(stop: TourStop, within: DbTarget): Promise<void> {
    const endedAt = Date.now();
    const ended = Object.fromEntries(keysOf(stop).map((key) => [key, endedAt]));
    await this.keyValues.store(KEY, { ...(await this.load(within)), ...ended }, within);
  }

  private async load(within?: DbTarget): Promise<Record<string, number>> {
    const ends = (await this.keyValues.load<Record<string, number>>(KEY, within)) ?? {};
    return Object.fromEntries(Object.entries(ends).filter(([, endedAt]) => endedAt > longestAgo()));
  }
}

/**
 * After a refusal the office may plan another stop for the same jobs, which has the forms of this one.
 * @param formJobs the jobs that count. Others may have been delivered elsewhere since
 */
function keysOf(stop: TourStop, formJobs?: readonly string[]): string[] {
  const jobs = stop.servicejobIds.map(({ kezId }) => String(kezId));
  const counting = jobs.filter((id) => formJobs?.includes(id) ?? true);
  return [String(stop.getKezId()), ...counting.map((id) => `job ${id}`)];
}

function longestAgo(): number {
  return Date.now() - LONGEST_VISIT_MS;
}
