import { Injectable } from '@angular/core';
import type { Transaction } from '../../../../plugins/nox-peripherals/src/definitions';
import type { Servicejob } from '../../_model/servicejob';
import { KezErrorHandler } from '../error-handler/kez-error-handler';
import { LoggingService } from '../logging/logging.service';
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
    private readonly servicejobs: ServicejobsService,
    private readonly tours: TourService,
    private readonly errorHandler: KezErrorHandler,
    private readonly logger: LoggingService,
  ) {}

  /**
   * Gives null when the terminal has taken nothing. What fails after that is told on its own: the customer has paid.
   * @param job gets the payment and its receipts
   */
  async take(
    approval: Promise<Transaction>,
    amount: number,
    job: Servicejob | undefined,
  ): Promise<Transaction | null> {
    let payment: Transaction;
    try {
      payment = await approval;
    } catch (error) {
      await this.errorHandler.handleError(error);
      return null;
    }
    try {
      if (job) await this.store(job, amount, payment);
    } catch (error) {
      // All that is left of it on this device.
      const { amount: paid, ref } = payment;
      this.logger.error('CardPayments', '- could not store the payment', { job: job?.id, paid, ref }, error);
      await this.errorHandler.handleError(new Error(TerminalError.PAYMENT_NOT_STORED));
    }
    return payment;
  }

  /** The request with the receipts and what changes on the device are stored together, or not at all. */
  private async store(job: Servicejob, amount: number, payment: Transaction): Promise<void> {
    const receipt = new PaymentReceiptRemoteActionBuilder(this.builderContext, job, payment);
    await this.sender.sendAll([receipt], async (transaction) => {
      await this.markJob(job, amount, payment, transaction);
      // Its end then asks the terminal for the balance.
      if (job.tour) await this.tours.updateTour(job.tour.id, { cardPaymentDone: true }, transaction);
    });
  }

  private async markJob(
    { id }: Servicejob,
    amount: number,
    { merchantReceipt, customerReceipt, cardBrandName }: Transaction,
    transaction: DbTarget,
  ): Promise<void> {
    const job = this.servicejobs.getServiceJobById(id, transaction)?.copy();
    if (!job) return;
    job.paidAmtCard = amount;
    job.merchantReceipt = merchantReceipt;
    job.customerReceipt = customerReceipt;
    job.cardType = cardBrandName;
    await this.servicejobs.updateServicejob(job, transaction);
  }
}
