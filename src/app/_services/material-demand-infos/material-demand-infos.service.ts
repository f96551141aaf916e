import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { MaterialDelivery } from '../../_model/material-delivery';
import type { MaterialDemand } from '../../_model/material-demand';
import type { MaterialDemandPosition } from '../../_model/material-demand-position';

/** What material the jobs need, and when it comes. Lookups need both parts of the id to match exactly. */
export abstract class MaterialDemandInfosService {
  abstract readonly materialDemands$: BehaviorSubject<MaterialDemand[]>;
  abstract readonly materialDemandPositions$: BehaviorSubject<MaterialDemandPosition[]>;
  abstract readonly materialDeliveries$: BehaviorSubject<MaterialDelivery[]>;
  abstract getMaterialDemandById(id: KEZObjectId | undefined): MaterialDemand | undefined;
  abstract getMaterialDemandPositionById(id: KEZObjectId | undefined): MaterialDemandPosition | undefined;
  abstract getMaterialDeliveryById(id: KEZObjectId | undefined): MaterialDelivery | undefined;
}
