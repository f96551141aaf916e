import type { Databag, KEZObject } from './kez-object';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';
import { referenceWithId } from './reference';

/** Lists the work of a job. */
export class BillOfQuantity extends KEZRecord {
  servicejob?: KEZObject | undefined;

  static fromDto(dto: ServerRecordOf<BillOfQuantity>, databag?: Databag): BillOfQuantity {
    const bill = new BillOfQuantity(objectId(dto, 'kez/BillOfQuantities'), dto.label);
    bill.servicejob = referenceWithId(dto.servicejob, 'kez/ServiceJob');
    return bill.withDatabag(databag ?? dto);
  }
}
