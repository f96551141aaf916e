import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { MaterialDelivery } from '../../_model/material-delivery';
import type { MaterialDemand } from '../../_model/material-demand';
import type { MaterialDemandPosition } from '../../_model/material-demand-position';
import { sortedByText } from '../../_util/functions/sorted-by-text';

export interface JobDelivery {
  delivery: MaterialDelivery;
  /** Those of the job. */
  positions: MaterialDemandPosition[];
}

/** What brings material for a job, the earliest first. One without a date is expected now. */
export function deliveriesOfJob(
  sjobId: KEZObjectId | undefined,
  demands: readonly MaterialDemand[],
  positions: readonly MaterialDemandPosition[],
  deliveries: readonly MaterialDelivery[],
  isDescending = false,
): JobDelivery[] {
  if (!sjobId) return [];
  const known = new Map(deliveries.map((delivery) => [delivery.id.kezId, delivery]));
  const found = new Map<MaterialDelivery, MaterialDemandPosition[]>();
  const ofJob = demands.filter(({ servicejob }) => KEZObject.equals(servicejob.id, sjobId));
  for (const demand of sortedByText(ofJob, ({ demandNumber }) => demandNumber))
    for (const position of positions) {
      const { kezId } = position.materialDelivery.id;
      const delivery = kezId ? known.get(kezId) : undefined;
      if (!delivery || !KEZObject.equals(position.materialDemand.id, demand.id)) continue;
      const others = found.get(delivery);
      if (others) others.push(position);
      else found.set(delivery, [position]);
    }
  const now = Date.now();
  const order = isDescending ? -1 : 1;
  return [...found]
    .map(([delivery, ofDelivery]) => ({ delivery, positions: ofDelivery }))
    .sort((a, b) => ((a.delivery.deliverydate ?? now) - (b.delivery.deliverydate ?? now)) * order);
}
