import { Injectable } from '@angular/core';
import type { Servicejob } from '../../_model/servicejob';
import type { DbTarget } from '../persistence/db-target';
import {
  type CardPayment,
  PaymentReceiptRemoteActionBuilder,
} from '../remote-action-builder/builders/payment-receipt.remote-action-builder';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../remote-action-builder/remote-action-sender';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourService } from '../tour/tour.service';

/** Keeps what customers have paid by card. */
@Injectable({ providedIn: 'root' })
export class CardPayments {
  constructor(
    private readonly builderContext: RemoteActionBuilderContext,
    private readonly sender: RemoteActionSender,
    private readonly servicejobs: ServicejobsService,
    private readonly tours: TourService,
  ) {}

  /** The request with the receipts and what changes on the device are stored together, or not at all. */
  async store(job: Servicejob, amount: number, payment: CardPayment): Promise<void> {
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
    { merchantReceipt, customerReceipt, cardBrandName }: CardPayment,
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
