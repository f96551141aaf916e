import { Injectable } from '@angular/core';
import type { KEZObject } from '../../_model/kez-object';
import { CommittedKeyValuesService } from '../../_services/persistence/committed-key-values.service';
import type { DbTarget } from '../../_services/persistence/db-target';

const KEY = 'tourstop_with_sent_finish_form';

/**
 * The stop whose last form has been sent by itself while its delivery is not reported yet, as when the app ends in
 * between. The driver, and who has signed, are not asked again.
 */
@Injectable({ providedIn: 'root' })
export class FinishFormMark {
  constructor(private readonly keyValues: CommittedKeyValuesService) {}

  async isAt(stop: KEZObject): Promise<boolean> {
    return (await this.keyValues.load(KEY)) === stop.getKezId();
  }

  set(stop: KEZObject, within: DbTarget): Promise<void> {
    return this.keyValues.store(KEY, stop.getKezId(), within);
  }

  clear(within: DbTarget): Promise<void> {
    return this.keyValues.store(KEY, undefined, within);
  }
}
