/*
 * Keeps the list of reasons in memory and answers look-ups by id, type and code from it. New lists
 * come in through updateReasons, which leaves the work of receiving them to the base class.
 */
import { Injectable } from '@angular/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { ServerRecordOf } from '../../_model/kez-record';
import type { Reason } from '../../_model/reason';
import { IdIndex } from '../data/id-index';
import { ReceivedDataService } from '../data/received-data.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { ReasonsDaoService } from './reasons-dao.service';
import { ReasonsService } from './reasons.service';

@Injectable({ providedIn: 'root' })
export class ReasonsZivadOervice extends ReceivedDataService<Reason> implements ReasonsService {
  readonly serviceName = 'ReasonsZivadOervice';
  readonly reasons$ = this.data$;
  protected readonly dataName = 'Reasons';
  /**
   * Field order matters: reasons$ must be assigned before this index is built from it.
   */
  private readonly byId = new IdIndex(this.reasons$);

  constructor(logger: LoggingService, dao: ReasonsDaoService) {
    super(logger, dao);
  }

  getReasonById(id: KEZObjectId | undefined): Reason | undefined {
    return this.byId.find(id);
  }

  getReasonByType(type: string | undefined): Reason[] {
    // Without a type the caller gets the very array that the subject holds, so changing it would
    // change the shared list; with a type it gets a new array.
    return type ? this.reasons$.value.filter((reason) => reason.type === type) : this.reasons$.value;
  }

  getReasonByCode(code: string | undefined): Reason | undefined {
    // When several reasons share a code, the first in the list wins.
    return code === undefined ? undefined : this.reasons$.value.find((reason) => reason.code === code);
  }

  async updateReasons(reasonsDto: ServerRecordOf<Reason>[], within?: DbTarget): Promise<void> {
    this.logger.log(this.serviceName, '- Received new reasons', reasonsDto.length);
    await this.receive(reasonsDto, within);
  }

  override async reset(): Promise<void> {
    await super.reset();
    // Reloads last, so that the list shows the stored reasons again once the base class has reset
    // itself.
    await this.reload();
  }
}
