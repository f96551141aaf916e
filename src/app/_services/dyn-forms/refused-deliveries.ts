import { Injectable } from '@angular/core';
import type { KEZObject } from '../../_model/kez-object';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import type { DbTarget } from '../persistence/db-target';
import { ServicejobsService } from '../servicejobs/servicejobs.service';

/** By the names of the fields that say whether the delivery is refused. */
type Marks = Record<string, boolean>;

/**
 * Tells at which stops a form has refused the delivery while that is not reported yet. The driver may go to another stop
 * first: what the form says about the end of the delivery must not hold for that one.
 */
@Injectable({ providedIn: 'root' })
export class RefusedDeliveries {
  constructor(
    private readonly keyValues: CommittedKeyValuesService,
    private readonly servicejobs: ServicejobsService,
  ) {}

  async isRefused(stop: KEZObject): Promise<boolean> {
    return isSet(await this.load(stop)) || this.servicejobs.getTourJobStatusEndNotDelivered();
  }

  /** @param field of one form. What it says last counts */
  async set(stop: KEZObject, field: string, isRefused: boolean, within: DbTarget): Promise<void> {
    await this.store(stop, { ...(await this.load(stop, within)), [field]: isRefused }, within);
  }

  /** The delivery is reported next, in the same transaction. */
  async useUp(stop: KEZObject, within: DbTarget): Promise<void> {
    const marks = await this.load(stop, within);
    if (!marks) return;
    if (isSet(marks)) await this.servicejobs.setNextTourJobEndNotDelivered(true, within);
    await this.store(stop, undefined, within);
  }

  private async load(stop: KEZObject, within?: DbTarget): Promise<Marks | undefined> {
    const [ofStop, ofJobs] = keysOf(stop);
    return (
      (await this.keyValues.load<Marks>(ofStop, within)) ?? (await this.keyValues.load<Marks>(ofJobs, within))
    );
  }

  private async store(stop: KEZObject, marks: Marks | undefined, within: DbTarget): Promise<void> {
    for (const key of keysOf(stop)) await this.keyValues.store(key, marks, within);
  }
}

function isSet(marks: Marks = {}): boolean {
  return Object.values(marks).includes(true);
}

/** The office may change the jobs of a stop, or plan another stop for the same jobs. */
function keysOf(stop: KEZObject): [ofStop: string, ofJobs: string] {
  return [`delivery_refused_at_${stop.getKezId()}`, `delivery_refused_for_${stop.getDynFormDataKey()}`];
}
