import { Injectable } from '@angular/core';
import type { Transaction } from '../../../../plugins/nox-peripherals/src/definitions';
import type { KEZObjectId } from '../../_model/kez-object-id';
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

  /**
   * The receipt and the marks belong together: a job still marked as begun would hand in the receipt again. What fails so is
   * stored one by one, and must not cost the rest.
   */
  private async store(job: Servicejob, payment: Transaction): Promise<boolean> {
    const receipt = () => new PaymentReceiptRemoteActionBuilder(this.builderContext, job, payment);
    const markJob = (within?: DbTarget) =>
      this.changeJob(
        job.id,
        {
          // Less than was asked for, perhaps.
          paidAmtCard: payment.amount,
          merchantReceipt: payment.merchantReceipt,
          customerReceipt: payment.customerReceipt,
          cardType: payment.cardBrandName,
          begunCardPayment: undefined,
        },
        within,
      );
    // Its end then asks the terminal for the balance.
    const markTour = async (within?: DbTarget) =>
      job.tour && this.tours.updateTour(job.tour.id, { cardPaymentDone: true }, within);
    const markBoth = async (within: DbTarget) => {
      await markJob(within);
      await markTour(within);
    };
    const tryEach = (...steps: (() => Promise<unknown>)[]) => this.tryEach(steps, job, payment);
    return (
      (await tryEach(() => this.sender.sendAll([receipt()], markBoth))) ||
      (await tryEach(
        () => this.sender.send(receipt()),
        () => markJob(),
        () => markTour(),
      ))
    );
  }

  /** Gives whether none of them failed. */
  private async tryEach(
    steps: readonly (() => Promise<unknown>)[],
    { id }: Servicejob,
    { amount, ref }: Transaction,
  ): Promise<boolean> {
    let isDone = true;
    for (const step of steps)
      try {
        await step();
      } catch (error) {
        isDone = false;
        // Perhaps all that is left of it on this device.
        this.logger.error('CardPayments', '- could not store the payment', { job: id, amount, ref }, error);
      }
    return isDone;
  }

  private changeJob(id: KEZObjectId, changes: Partial<Servicejob>, within?: DbTarget): Promise<void> {
    return this.persistence.transaction(async (transaction) => {
      const job = this.servicejobs.getServiceJobById(id, transaction)?.copy();
      if (job) await this.servicejobs.updateServicejob(Object.assign(job, changes), transaction);
    }, within);
  }
}
