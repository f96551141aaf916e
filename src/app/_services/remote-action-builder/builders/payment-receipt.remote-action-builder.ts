/*
 * Turns the outcome of a card payment into a cachable request that ties the receipts to a job and,
 * if it has one, to its tour. Card brand and receipts are optional and stay undefined when the
 * terminal gives none.
 */
import type { Servicejob } from '../../../_model/servicejob';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';

/** What a payment terminal tells of a payment by card. */
export interface CardPayment {
  readonly amount: number;
  readonly ref: string;
  readonly cardBrandName?: string | undefined;
  readonly merchantReceipt?: string | undefined;
  readonly customerReceipt?: string | undefined;
}

/** Hands in the receipts of a payment by card. */
export class PaymentReceiptRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(context: RemoteActionBuilderContext, job: Servicejob, payment: CardPayment) {
    const { amount, ref, cardBrandName, merchantReceipt, customerReceipt } = payment;
    // Only the two id fields of the tour are sent, not the tour itself. The amount is printed as
    // it is: 12.5 with the reference "R1" ends the long label in ": €12.5(R1)".
    super(context, {
      endpoint: 'paymentreceipt',
      data: {
        objid: job.id.kezId,
        objref: job.id.objRef,
        tourid: job.tour && { kezId: job.tour.id.kezId, objRef: job.tour.id.objRef },
        amount,
        ref,
        cardtype: cardBrandName,
        merchantreceipt: merchantReceipt,
        customerreceipt: customerReceipt,
      },
      cachable: true,
      fifo: false,
      shortLabel: 'PAYMENT-REMOTE-ACTION-BUILDER.RA.SHORT.LABEL',
      shortLabelTranslate: true,
      longLabel: `${job.displayLabel}: €${amount}(${ref})`,
      longLabelTranslate: false,
    });
  }
}
