import { Injectable } from '@angular/core';
import { findNumbered } from '../../_util/functions/find-numbered';
import { toAmount } from '../../_util/functions/to-amount';
import { dictsIn } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { flaggedValue, FORMPI_PAYMENT, PostProcessor, Submission } from './post-processor';

/** Shares the cash received at a stop among its jobs, in their order: each takes what its card payment has left open. */
@Injectable({ providedIn: 'root' })
export class PaymentFormFieldPostProcessor implements PostProcessor {
  readonly name = FORMPI_PAYMENT;

  constructor(
    private readonly logger: LoggingService,
    private readonly servicejobs: ServicejobsService,
  ) {}

  async postProcess(submission: Submission): Promise<RemoteActionDataValue[]> {
    const value = flaggedValue(submission.formData, this.name);
    const rows = dictsIn(value);
    const sum = rows.pop();
    // Counted in cents, which have no rounding errors.
    let cash = cents(sum?.['sumpaidcash']);
    for (const row of rows) {
      const share = Math.min(cash, Math.max(cents(row['topayamt']) - cents(row['paidcard']), 0));
      cash -= share;
      const id = Number(row['jobid']);
      const job = findNumbered(id, 'kez/ServiceJob', (each) =>
        this.servicejobs.getServiceJobById(each, submission.within),
      )?.copy();
      if (!job) {
        this.logger.warn('PaymentFormFieldPostProcessor', '- the job is not on the device', id);
        continue;
      }
      job.paidAmtCash = share / 100;
      await this.servicejobs.updateServicejob(job, submission.within);
    }
    return [];
  }
}

function cents(amount: unknown): number {
  return Math.round((toAmount(amount) ?? 0) * 100);
}
