import { Injectable } from '@angular/core';
import type { KEZObject } from '../../_model/kez-object';
import { CommittedKeyValuesService } from '../../_services/persistence/committed-key-values.service';
import type { DbTarget } from '../../_services/persistence/db-target';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';

/** At a later visit to the same stop, the last form says something else. */
export const LONGEST_VISIT_MS = 12 * 60 * 60 * 1000;

interface SentForm {
  sentAt: number;
  isNotDelivered: boolean;
}

/**
 * Tells that the last form of a stop has been sent by itself while its delivery is not reported yet, as when the app ends
 * in between. The driver, and who has signed, are not asked again. The driver may go to another stop first: what the form
 * says about the end of the delivery must not hold for that one.
 */
@Injectable({ providedIn: 'root' })
export class FinishFormMark {
  constructor(
    private readonly keyValues: CommittedKeyValuesService,
    private readonly servicejobs: ServicejobsService,
  ) {}

  async isAt(stop: KEZObject): Promise<boolean> {
    const sent = await this.keyValues.load<SentForm>(keyOf(stop));
    return sent !== undefined && Math.abs(Date.now() - sent.sentAt) < LONGEST_VISIT_MS;
  }

  /** Whether a form that was sent by itself has refused the delivery that is reported next. */
  async isNotDelivered(stop: KEZObject): Promise<boolean> {
    const sent = await this.keyValues.load<SentForm>(keyOf(stop));
    return sent?.isNotDelivered || this.servicejobs.getTourJobStatusEndNotDelivered();
  }

  async set(stop: KEZObject, within: DbTarget): Promise<void> {
    const isNotDelivered = await this.servicejobs.getTourJobStatusEndNotDelivered(within);
    const sent: SentForm = { sentAt: Date.now(), isNotDelivered };
    await this.keyValues.store(keyOf(stop), sent, within);
    if (isNotDelivered) await this.servicejobs.setNextTourJobEndNotDelivered(false, within);
  }

  /** The delivery is reported next, in the same transaction. */
  async useUp(stop: KEZObject, within: DbTarget): Promise<void> {
    const sent = await this.keyValues.load<SentForm>(keyOf(stop), within);
    if (!sent) return;
    if (sent.isNotDelivered) await this.servicejobs.setNextTourJobEndNotDelivered(true, within);
    await this.keyValues.store(keyOf(stop), undefined, within);
  }
}

function keyOf(stop: KEZObject): string {
  return `finish_form_sent_at_${stop.getKezId()}`;
}
