/*
 * Builds the two payment forms. The id of the selling form comes in as an argument because
 * forms.ts loads this module first, before its FORM exists. With 26 the receipt preloads the last
 * finished form 26, and its JSON is written with quote entities since it stands inside a quoted
 * attribute.
 */
import type { Form } from './forms.ts';

/**
 * Spread into FORM by forms.ts, so these keys and numbers must not occur in the other id lists.
 */
export const PAYMENT_FORM = { collected: 80, cashReceipt: 81 } as const;

/** What became of the payments that `drivingSale` takes. */
export const paymentForms = (drivingSale: number): readonly Form[] => [
  {
    id: PAYMENT_FORM.collected,
    name: 'Einnahmen der Tour',
    extid: 'COLLECTED',
    expiration: 'REQUEST',
    // At a stop it takes payments.
    options: 'targetRef="kez/Tour"',
    fields: `
  <field type="payment" name="payment" label="Einnahmen" />`,
  },
  {
    id: PAYMENT_FORM.cashReceipt,
    name: 'Barquittung',
    extid: 'CASHRECEIPT',
    expiration: 'REQUEST',
    options: `targetRef="kez/TourStop" preloadDataTasks="loadlastdata({&quot;kezId&quot;:${drivingSale},&quot;objRef&quot;:&quot;kez/DynForm&quot;}|#objid|#objref|lastfinished)"`,
    fields: `
  <field type="sum" name="payment" label="Bar erhalten" sumFieldNames="sumpaidcash" />
  <field type="signature" name="signature" label="Unterschrift" />`,
  },
];
