/*
 * Works out the cash per job from the rows of the flagged payment field and stores each amount on
 * its job, one after the other. It gives the request no further values.
 */
import { Injectable } from '@angular/core';
import { findNumbered } from '../../_util/functions/find-numbered';
import { dictsIn } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { cashOfJobs } from '../servicejobs/cash-of-jobs';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { flaggedValue, FORMPI_PAYMENT, PostProcessor, Submission } from './post-processor';

/** Shares the cash received at a stop among its jobs. */
@Injectable({ providedIn: 'root' })
export class PaymentFormFieldPostProcessor implements PostProcessor {
  readonly name = FORMPI_PAYMENT;

  constructor(
    private readonly logger: LoggingService,
    private readonly servicejobs: ServicejobsService,
  ) {}

  async postProcess(submission: Submission): Promise<RemoteActionDataValue[]> {
    const payments = dictsIn(flaggedValue(submission.formData, this.name));
    for (const [id, cash] of cashOfJobs(payments)) {
      const job = findNumbered(id, 'kez/ServiceJob', (each) =>
        this.servicejobs.getServiceJobById(each, submission.within),
      )?.copy();
      // The loop goes on, so the other jobs still get their cash, but the share of the missing one
      // is not passed on to them.
      if (!job) {
        this.logger.warn('PaymentFormFieldPostProcessor', '- the job is not on the device', id);
        continue;
      }
      // The share replaces the stored amount instead of adding to it, so storing the same share
      // twice does not double it.
      job.paidAmtCash = cash;
      await this.servicejobs.updateServicejob(job, submission.within);
    }
    return [];
  }
}
