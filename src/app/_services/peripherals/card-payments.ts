import { Injectable } from '@angular/core';
import type { Transaction } from '../../../../plugins/nox-peripherals/src/definitions';
import type { Servicejob } from '../../_model/servicejob';
import { KezErrorHandler } from '../error-handler/kez-error-handler';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import { PaymentReceiptRemoteActionBuilder } from '../remote-action-builder/builders/payment-receipt.remote-action-builder';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../remote-action-builder/remote-action-sender';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourService } from '../tour/tour.service';
import { TerminalError } from './terminal-error';

/** Keeps what customers have paid by card. */
@Injectable({ providedIn: 'root' })
export class CardPayments {
  constructor(
    private readonly builderContext: RemoteActionBuilderContext,
    private readonly sender: RemoteActionSender,
    private readonly persistence: DbPersistenceService,
    private readonly servicejobs: ServicejobsService,
    private readonly tours: TourService,
    private readonly errorHandler: KezErrorHandler,
    private readonly logger: LoggingService,
  ) {}

  /**
   * Gives null when the terminal has taken nothing. What fails after that is told on its own: the customer has paid.
   * @param job gets the payment and its receipts
   */
  async take(approval: Promise<Transaction>, job: Servicejob | undefined): Promise<Transaction | null> {
    let payment: Transaction;
    try {
      payment = await approval;
    } catch (error) {
      await this.errorHandler.handleError(error);
      return null;
    }
    if (job && !(await this.store(job, payment)))
      await this.errorHandler.handleError(new Error(TerminalError.PAYMENT_NOT_STORED));
    return payment;
  }

  /** One by one: what fails must not cost the rest, and the receipts matter most. */
  private async store(job: Servicejob, payment: Transaction): Promise<boolean> {
    const steps = [
      () => this.sender.send(new PaymentReceiptRemoteActionBuilder(this.builderContext, job, payment)),
      () => this.persistence.transaction((transaction) => this.markJob(job, payment, transaction)),
      // Its end then asks the terminal for the balance.
      async () => job.tour && this.tours.updateTour(job.tour.id, { cardPaymentDone: true }),
    ];
    let isStored = true;
    for (const step of steps)
      try {
        await step();
      } catch (error) {
        isStored = false;
        // Perhaps all that is left of it on this device.
        const { amount, ref } = payment;
        this.logger.error(
          'CardPayments',
          '- could not store the payment',
          { job: job.id, amount, ref },
          error,
        );
      }
    return isStored;
  }

  private async markJob(
    { id }: Servicejob,
    { amount, merchantReceipt, customerReceipt, cardBrandName }: Transaction,
    transaction: DbTarget,
  ): Promise<void> {
    const job = this.servicejobs.getServiceJobById(id, transaction)?.copy();
    if (!job) return;
    // Less than was asked for, perhaps.
    job.paidAmtCard = amount;
    job.merchantReceipt = merchantReceipt;
    job.customerReceipt = customerReceipt;
    job.cardType = cardBrandName;
    await this.servicejobs.updateServicejob(job, transaction);
  }
}
