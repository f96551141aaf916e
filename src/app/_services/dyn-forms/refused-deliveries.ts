import { Injectable } from '@angular/core';
import { isToday } from 'date-fns';
import type { KEZObject } from '../../_model/kez-object';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import type { DbTarget } from '../persistence/db-target';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourStopsService } from '../tour-stop/tour-stops.service';

const KEY = 'refused_deliveries';

interface Refusal {
  stopId: number;
  /** The key of the stop's jobs: the office may plan another stop for them. */
  jobs: string;
  /** By the sources that say whether the delivery is refused. */
  marks: Record<string, boolean>;
  changedAt: number;
}

/**
 * Tells at which stops a form has refused the delivery while that is not reported yet. The driver may go to another stop
 * first: what the form says about the end of the delivery must not hold for that one.
 */
@Injectable({ providedIn: 'root' })
export class RefusedDeliveries {
  constructor(
    private readonly keyValues: CommittedKeyValuesService,
    private readonly servicejobs: ServicejobsService,
    private readonly tourStops: TourStopsService,
  ) {}

  async isRefused(stop: KEZObject): Promise<boolean> {
    return (
      isSet(this.refusalOf(stop, await this.load())) || this.servicejobs.getTourJobStatusEndNotDelivered()
    );
  }

  /**
   * Keeps also that nothing is refused: a refused job that joins the stop later does not change what was signed here.
   * @param source a field of one form about one object. What it says last counts
   */
  async set(stop: KEZObject, source: string, isRefused: boolean, within: DbTarget): Promise<void> {
    const all = await this.load(within);
    const former = this.refusalOf(stop, all);
    const changed: Refusal = {
      stopId: stop.getKezId() ?? 0,
      jobs: stop.getDynFormDataKey(),
      marks: { ...former?.marks, [source]: isRefused },
      changedAt: Date.now(),
    };
    await this.keyValues.store(KEY, [...all.filter((each) => each !== former), changed], within);
  }

  /** The delivery is reported next, in the same transaction. */
  async useUp(stop: KEZObject, within: DbTarget): Promise<void> {
    const all = await this.load(within);
    const refusal = this.refusalOf(stop, all);
    if (!refusal) return;
    if (isSet(refusal)) await this.servicejobs.setNextTourJobEndNotDelivered(true, within);
    await this.keyValues.store(
      KEY,
      all.filter((each) => each !== refusal),
      within,
    );
  }

  /**
   * That of a stop that is gone holds where any of its jobs are planned anew, but not for a further visit on another day. Other
   * jobs may have joined or left since.
   */
  private refusalOf(stop: KEZObject, all: readonly Refusal[]): Refusal | undefined {
    const isGone = (kezId: number) => !this.tourStops.getTourStopById({ ...stop.id, kezId });
    const jobs = stop.getDynFormDataKey().split('_');
    const isFor = (refused: string) => jobs.some((id) => id !== '' && refused.split('_').includes(id));
    return (
      all.find(({ stopId }) => stopId === stop.getKezId()) ??
      all.find((each) => isFor(each.jobs) && isGone(each.stopId) && isToday(each.changedAt))
    );
  }

  private async load(within?: DbTarget): Promise<Refusal[]> {
    return (await this.keyValues.load<Refusal[]>(KEY, within)) ?? [];
  }
}

function isSet(refusal: Refusal | undefined): boolean {
  return Object.values(refusal?.marks ?? {}).includes(true);
}
