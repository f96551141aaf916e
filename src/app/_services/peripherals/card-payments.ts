import { Injectable } from '@angular/core';
import type { Transaction } from '../../../../plugins/nox-peripherals/src/definitions';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Servicejob } from '../../_model/servicejob';
import { KezErrorHandler } from '../error-handler/kez-error-handler';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { PaymentReceiptRemoteActionBuilder } from '../remote-action-builder/builders/payment-receipt.remote-action-builder';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../remote-action-builder/remote-action-sender';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourService } from '../tour/tour.service';
import { InterruptedPaymentQuestion } from './interrupted-payment-question';
import { hasTakenNothing, TerminalError } from './terminal-error';

/** Keeps what customers have paid by card. */
@Injectable({ providedIn: 'root' })
export class CardPayments {
  constructor(
    private readonly builderContext: RemoteActionBuilderContext,
    private readonly sender: RemoteActionSender,
    private readonly persistence: DbPersistenceService,
    private readonly servicejobs: ServicejobsService,
    private readonly tours: TourService,
    private readonly interrupted: InterruptedPaymentQuestion,
    private readonly errorHandler: KezErrorHandler,
    private readonly logger: LoggingService,
  ) {}

  /**
   * Gives null when the terminal has taken nothing. What fails after that is told on its own: the customer has paid.
   * @param job gets the payment and its receipts
   */
  async take(
    charge: () => Promise<Transaction>,
    asked: Pick<Transaction, 'amount' | 'ref'>,
    job: Servicejob | undefined,
  ): Promise<Transaction | null> {
    let payment: Transaction | undefined;
    try {
      payment = job ? await this.chargeOnce(charge, asked, job) : await charge();
      if (!payment) return null;
    } catch (error) {
      await this.errorHandler.handleError(error);
      return null;
    }
    if (job && !(await this.store(job, payment)))
      await this.errorHandler.handleError(new Error(TerminalError.PAYMENT_NOT_STORED));
    return payment;
  }

  /**
   * The app may end before the terminal answers, or the connection break. The job then tells the next attempt, which
   * charges nobody unasked.
   */
  private async chargeOnce(
    charge: () => Promise<Transaction>,
    { amount, ref }: Pick<Transaction, 'amount' | 'ref'>,
    { id }: Servicejob,
  ): Promise<Transaction | undefined> {
    const begun = this.servicejobs.getServiceJobById(id)?.begunCardPayment;
    const isPaid = begun ? await this.interrupted.ask(begun, ref) : false;
    if (isPaid === undefined) return undefined;
    if (begun && isPaid)
      return { amount: begun, ref, merchantReceipt: '', customerReceipt: '', cardBrandName: '' };
    await this.changeJob(id, { begunCardPayment: amount });
    try {
      return await charge();
    } catch (error) {
      if (hasTakenNothing(error))
        await this.changeJob(id, { begunCardPayment: undefined }).catch((failure: unknown) =>
          this.logger.error('CardPayments', '- could not note that nothing was paid', { job: id }, failure),
        );
      throw error;
    }
  }

  /** One by one: what fails must not cost the rest, and the receipts matter most. */
  private async store(job: Servicejob, payment: Transaction): Promise<boolean> {
    const steps = [
      () => this.sender.send(new PaymentReceiptRemoteActionBuilder(this.builderContext, job, payment)),
      () =>
        this.changeJob(job.id, {
          // Less than was asked for, perhaps.
          paidAmtCard: payment.amount,
          merchantReceipt: payment.merchantReceipt,
          customerReceipt: payment.customerReceipt,
          cardType: payment.cardBrandName,
          begunCardPayment: undefined,
        }),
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

  private changeJob(id: KEZObjectId, changes: Partial<Servicejob>): Promise<void> {
    return this.persistence.transaction(async (transaction) => {
      const job = this.servicejobs.getServiceJobById(id, transaction)?.copy();
      if (job) await this.servicejobs.updateServicejob(Object.assign(job, changes), transaction);
    });
  }
}
