/*
 * Holds the bills in memory and finds one by its own id or by that of its job. A download hands
 * its raw part to `updateBillOfQuantities`, which passes it to the inherited `receive`. The
 * lookups search the current value of the subject, so their answer depends on what was published
 * last.
 */
import { Injectable } from '@angular/core';
import type { BillOfQuantity } from '../../_model/bill-of-quantity';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { ReceivedDataService } from '../data/received-data.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { BillOfQuantitiesDaoService } from './bill-of-quantities-dao.service';
import { BillOfQuantitiesService } from './bill-of-quantities.service';

@Injectable({ providedIn: 'root' })
export class BillOfQuantitiesZivadOervice
  extends ReceivedDataService<BillOfQuantity>
  implements BillOfQuantitiesService
{
  readonly serviceName = 'BillOfQuantitiesZivadOervice';
  /**
   * Another name for the inherited subject, not a copy: both show the same list.
   */
  readonly billOfQuantities$ = this.data$;
  protected readonly dataName = 'BillOfQuantities';

  constructor(logger: LoggingService, dao: BillOfQuantitiesDaoService) {
    super(logger, dao);
  }

  getBillOfQuantityById(id: KEZObjectId | undefined): BillOfQuantity | undefined {
    // Compares `kezId` alone, so an id with a different `secondaryId` or `objRef` still finds its
    // bill. An undefined id gives undefined.
    return id && this.billOfQuantities$.value.find((bill) => bill.id.kezId === id.kezId);
  }

  getBillOfQuantityByServiceJobId(id: KEZObjectId | undefined): BillOfQuantity | undefined {
    // Bills without a job are passed over. If several bills name the same job, the first in the
    // list is returned.
    return (
      id &&
      this.billOfQuantities$.value.find(({ servicejob }) => servicejob && servicejob.id.kezId === id.kezId)
    );
  }

  async updateBillOfQuantities(billOfQuantitiesDto: unknown, within?: DbTarget): Promise<void> {
    await this.receive(billOfQuantitiesDto, within);
  }
}
