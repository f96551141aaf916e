/*
 * Keeps the material demands, their positions and the deliveries, each as a stored list and as a
 * subject for the views. A sync downloads all three in one request, stores them and then fills the
 * subjects from storage, the same path that loading local data takes. Lookups by id go through an
 * index over each subject. Signed out, a sync changes nothing; with an older API level it empties
 * everything.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { MaterialDelivery } from '../../_model/material-delivery';
import type { MaterialDemand } from '../../_model/material-demand';
import type { MaterialDemandPosition } from '../../_model/material-demand-position';
import { isDict } from '../../_util/functions/values';
import { APILevel } from '../communication/api-level';
import { DownloadService } from '../data/download.service';
import { IdIndex } from '../data/id-index';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import type { Resetable } from '../reset/resetable';
import { listOfJobs } from '../servicejobs/list-of-jobs';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import type { Syncable } from '../sync/syncable';
import { MaterialDeliveriesDaoService } from './material-deliveries-dao.service';
import { MaterialDemandInfosService } from './material-demand-infos.service';
import { MaterialDemandPositionsDaoService } from './material-demand-positions-dao.service';
import { MaterialDemandsDaoService } from './material-demands-dao.service';

@Injectable({ providedIn: 'root' })
export class MaterialDemandInfosZivadOervice
  extends LocalDataService
  implements MaterialDemandInfosService, Syncable, Resetable
{
  readonly serviceName = 'MaterialDemandInfosZivadOervice';
  readonly materialDemands$ = new BehaviorSubject<MaterialDemand[]>([]);
  readonly materialDemandPositions$ = new BehaviorSubject<MaterialDemandPosition[]>([]);
  readonly materialDeliveries$ = new BehaviorSubject<MaterialDelivery[]>([]);
  /**
   * The indexes take the subjects as arguments, so these fields have to stay below them.
   */
  private readonly demandById = new IdIndex(this.materialDemands$);
  private readonly positionById = new IdIndex(this.materialDemandPositions$);
  private readonly deliveryById = new IdIndex(this.materialDeliveries$);

  constructor(
    logger: LoggingService,
    private readonly demands: MaterialDemandsDaoService,
    private readonly positions: MaterialDemandPositionsDaoService,
    private readonly deliveries: MaterialDeliveriesDaoService,
    private readonly downloads: DownloadService,
    private readonly servicejobsService: ServicejobsService,
  ) {
    super(logger);
  }

  getMaterialDemandById(id: KEZObjectId | undefined): MaterialDemand | undefined {
    return this.demandById.find(id);
  }

  getMaterialDemandPositionById(id: KEZObjectId | undefined): MaterialDemandPosition | undefined {
    return this.positionById.find(id);
  }

  getMaterialDeliveryById(id: KEZObjectId | undefined): MaterialDelivery | undefined {
    return this.deliveryById.find(id);
  }

  /**
   * All the work is done in sync; this step and postsync are there for the Syncable interface.
   */
  async presync(): Promise<void> {
    return;
  }

  /** The old lists stay until the new ones are complete. */
  async sync(apiLevel: APILevel): Promise<void> {
    // Comes before the check of the API level, so that a sync without a user cannot clear the
    // lists.
    if (!this.downloads.isSignedIn) return;
    try {
      // A back end below this level is not asked, and lists from earlier syncs are removed. The
      // await keeps a failure of clear inside this try block, so it is logged too.
      if (apiLevel < APILevel.MATERIALDEMAND) return await this.clear();
      await this.download();
      // Reading back from storage makes the views show exactly what they will show after a
      // restart.
      await this.loadLocalData();
    } catch (error) {
      this.logger.error(this.serviceName, 'Error downloading material demands: ', error);
      // Thrown again so that the caller learns of the failed sync; the log entry alone would hide
      // it.
      throw error;
    }
  }

  async postsync(): Promise<void> {
    return;
  }

  /** The material is still on its way. */
  async reset(): Promise<void> {
    return;
  }

  /**
   * Storage is emptied before the subjects, so if that fails the views keep their lists.
   */
  async clear(): Promise<void> {
    await this.deliveries.clear();
    await this.demands.clear();
    await this.positions.clear();
    this.materialDemands$.next([]);
    this.materialDemandPositions$.next([]);
    this.materialDeliveries$.next([]);
  }

  /**
   * The lists are published one after another. A subscriber told of new demands can still find the
   * previous positions and deliveries at that moment.
   */
  protected async loadLocalData(): Promise<void> {
    this.materialDemands$.next(await this.demands.load());
    this.materialDemandPositions$.next(await this.positions.load());
    this.materialDeliveries$.next(await this.deliveries.load());
  }

  private async download(): Promise<void> {
    // The request names the jobs that ServicejobsService holds now, so these should be current
    // before this sync starts.
    const reply = await this.downloads.fetch('syncmaterialdemandinfo', listOfJobs(this.servicejobsService));
    // A reply that is no object leaves all three lists undefined and is then treated like one that
    // lacks them.
    const { materialdemands, materialdemandpositions, materialdeliveries } = isDict(reply) ? reply : {};
    // All are read before the first is stored: the reply may lack one.
    const demands = await this.demands.fromServer(materialdemands);
    const positions = await this.positions.fromServer(materialdemandpositions);
    const deliveries = await this.deliveries.fromServer(materialdeliveries);
    // The save is passed as a function, which leaves it to replace when the new records are
    // written.
    await this.demands.replace(() => this.demands.save(demands));
    await this.positions.replace(() => this.positions.save(positions));
    await this.deliveries.replace(() => this.deliveries.save(deliveries));
  }
}
