/*
 * Holds the received positions and finds those of one bill. New data enters through
 * updateBillOfQuantitiesPositions, which leaves the work to the base class, and readers use the
 * stream or the index built on it.
 */
import { Injectable } from '@angular/core';
import type { BillOfQuantitiesPosition } from '../../_model/bill-of-quantities-position';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { ListIndex } from '../data/list-index';
import { ReceivedDataService } from '../data/received-data.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { BillOfQuantitiesPositionsDaoService } from './bill-of-quantities-positions-dao.service';
import { BillOfQuantitiesPositionsService } from './bill-of-quantities-positions.service';

@Injectable({ providedIn: 'root' })
export class BillOfQuantitiesPositionsZivadOervice
  extends ReceivedDataService<BillOfQuantitiesPosition>
  implements BillOfQuantitiesPositionsService
{
  readonly serviceName = 'BillOfQuantitiesPositionsZivadOervice';
  readonly billOfQuantitiesPositions$ = this.data$;
  protected readonly dataName = 'BillOfQuantitiesPositions';
  /**
   * Groups the positions by the id of their bill; one without a bill has the key undefined, which
   * the getter below does not look up.
   */
  private readonly byBill = new ListIndex(this.billOfQuantitiesPositions$, ({ billOfQuantity }) =>
    billOfQuantity?.getKezId(),
  );

  constructor(logger: LoggingService, dao: BillOfQuantitiesPositionsDaoService) {
    super(logger, dao);
  }

  getBillOfQuantitiesPositionsForBillOfQuantityId(id: KEZObjectId | undefined): BillOfQuantitiesPosition[] {
    // Compares with undefined only, so that an id of 0 is still looked up.
    return id?.kezId === undefined ? [] : this.byBill.get(id.kezId);
  }

  async updateBillOfQuantitiesPositions(
    billOfQuantitiesPositionsDto: unknown,
    within?: DbTarget,
  ): Promise<void> {
    await this.receive(billOfQuantitiesPositionsDto, within);
  }
}
