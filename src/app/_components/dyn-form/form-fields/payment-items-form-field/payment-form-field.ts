/*
 * Builds the rows of a payment field in one of two shapes, chosen once from whether the client
 * state has a stop. At a stop there is a row for each job and a last row of sums, wired so that
 * card and cash payments flow into the open amount, whose check decides whether the form is valid.
 * For a tour there is a row for each branch and a last row of totals, all of them fixed figures.
 * In both shapes the last row must be the sums, because payments and sums split the rows by
 * position. The rows have to exist before the sums are wired, and wiring is repeated when
 * submitted rows arrive.
 */
import type { KEZObject } from '../../../../_model/kez-object';
import type { KEZObjectId } from '../../../../_model/kez-object-id';
import type { Servicejob } from '../../../../_model/servicejob';
import type { BranchesService } from '../../../../_services/branches/branches.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Column, DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { Check, Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { evaluateSum } from '../../../../_services/form-engine/controls/formula';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import { FORMPI_PAYMENT } from '../../../../_services/post-processors/post-processor';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { groupBy } from '../../../../_util/functions/group-by';
import { toAmount } from '../../../../_util/functions/to-amount';
import { isArray, isDict, isValueSet } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';

const OF_TOUR: readonly DefaultColumn[] = [
  ['branchLabel', 'readonly', 'Kunde', 'left'],
  ['branchCustId', 'hidden', 'Kundennummer', 'left'],
  ['topay', 'readonly', 'zu kassieren', 'right'],
  ['paidCard', 'readonly', 'Kartenzahlung', 'right'],
  ['paidCash', 'readonly', 'Barzahlung', 'right'],
  ['diff', 'readonly', 'offen/retour', 'right'],
];
/**
 * The type decides in rowsOfStop whether a control is made. The check of the open amount looks the
 * controls up by these names, so a renamed column would no longer count as a release.
 */
const OF_STOP: readonly DefaultColumn[] = [
  ['allownotfullpay', 'allownotfullpay', 'OK für Restbetrag erhalten', 'left'],
  ['contactedwith', 'contactedwith', 'Freigabe durch:', 'left'],
];
/**
 * Filled from the branch itself, and neither added up over the jobs nor over the branches.
 */
const OF_BRANCH = ['branchLabel', 'branchCustId'];
/**
 * A column named branch.city, for example, shows the property city of the branch and is left out
 * of the totals.
 */
const BRANCH_PREFIX = 'branch.';

/** What older definitions call the properties of a job. */
const JOB_KEYS = new Map([
  ['topay', 'topayamt'],
  ['paidCash', 'paidAmtCash'],
  ['paidCard', 'paidAmtCard'],
  ['diff', 'paidDiff'],
]);

/**
 * An empty value counts as 0 and passes; -1 fails with min. Too much cash passes here and is
 * caught by the check on sumopenamt.
 */
const notNegative: Check = ({ value }) => ((toAmount(value) ?? 0) < 0 ? { min: true } : undefined);

/** What the customers of the current stop owe and pay. Without a stop, what has been collected on the tour. */
export class PaymentFormField extends RowsFormField {
  override readonly beginsAnew = true;
  readonly tourModus: boolean;
  readonly fieldMatrix: readonly Column[];
  /** Of a tour: the column that stands above each row instead of in it. */
  readonly rowHeaderName = this.element.attribute('rowHeaderName') || 'branchLabel';
  private readonly tourId: KEZObjectId | undefined;
  private readonly tourStopId: KEZObjectId | undefined;
  /**
   * Set only when rows of a stop are opened without one. From then on rows, payments and sums all
   * hand out these instead of the rows of the base class.
   */
  private tourRows: readonly ControlGroup[] | undefined;

  constructor(
    element: XmlElement,
    context: FieldContext,
    clientState: ClientStateService,
    private readonly servicejobs: ServicejobsService,
    private readonly branches: BranchesService,
  ) {
    super(element, context);
    // The state is read once. A stop that begins or ends later does not change the shape of a
    // field that already exists.
    const { tourId, tourStopId } = clientState.theState.value ?? {};
    this.tourId = tourId;
    this.tourStopId = tourStopId;
    this.tourModus = !isValueSet(tourStopId?.kezId);
    // Needs tourModus, so it comes after it. The methods that build the rows read both.
    this.fieldMatrix = readColumns(element, this.tourModus ? OF_TOUR : OF_STOP);
  }

  override get rows(): readonly ControlGroup[] {
    return this.tourRows ?? super.rows;
  }

  get payments(): readonly ControlGroup[] {
    return this.rows.slice(0, -1);
  }

  get sums(): ControlGroup | undefined {
    return this.rows.at(-1);
  }

  /**
   * False when nothing is to be paid, and also for a tour, whose last row has topay but no
   * sumtopay.
   */
  override isRequiredAsDependentForm(): boolean {
    return Boolean(toAmount(this.sums?.valueAt('sumtopay')));
  }

  /** The rows of the jobs are always made anew: a job knows what was paid for it by card. */
  override updateValue(values: Values, _restored: boolean): void {
    const stored = valueIn(values, this.name);
    if (this.tourModus || !isArray(stored)) return;
    // The sums are recognised by their key and not by their place, so a stored list without
    // sumpaidcash, such as that of a tour, restores nothing.
    const former = stored.filter(isDict).find((row) => Object.hasOwn(row, 'sumpaidcash'));
    if (!former || !this.sums) return;
    // Cash stored as an empty text becomes 0, so the field holds a number again.
    this.sums.patch({ sumpaidcash: former['sumpaidcash'] || 0 });
    for (const { name } of this.fieldMatrix) {
      const value = valueIn(former, name);
      // A stored false or empty text is skipped, which leaves the initial value of the control.
      // Figures such as sumtopay are not taken over unless a column bears their name.
      if (value) this.sums.patch({ [name]: value });
    }
  }

  override makeRoomFor(submitted: Values): void {
    // Submitted at a stop and looked at without one: the field shows the tour, and its value stays as it was sent.
    const rows = valueIn(submitted, this.name);
    const isOfStop = isArray(rows) && rows.some((row) => isDict(row) && 'sumpaidcash' in row);
    // Taken before the base class makes room, while this.rows still gives the rows of the tour.
    if (this.tourModus && isOfStop) this.tourRows = this.rows;
    // Has to run before calculateSums, which binds to the rows that exist when it is called.
    super.makeRoomFor(submitted);
    // A card can still be charged.
    if (!this.tourModus) this.calculateSums(true);
  }

  /** The rest must be released, and somebody must have done it. */
  sumGroupValidator(): Check {
    // Any difference counts, also overpayment: with 32.51 paid for 32.5 the value is -0.01 and
    // needs a release like a debt. The release must be exactly true. If the form has no
    // contactedwith column, no name is asked for.
    return ({ value, parent }) => {
      if (value === 0) return undefined;
      const isReleased = parent?.valueAt('allownotfullpay') === true;
      const releasedBy = parent?.get('contactedwith');
      return isReleased && (!releasedBy || isValueSet(releasedBy.raw())) ? undefined : { notfullpayed: true };
    };
  }

  protected override furtherControls(): NamedControl[] {
    // At a stop the form gets formpi_payment as true and the name of this field under
    // formpi_payment_key; for a tour formpi_payment is false.
    return handOver(FORMPI_PAYMENT, this, !this.tourModus);
  }

  protected override firstRows(): ControlGroup[] {
    return this.tourModus ? this.rowsOfTour() : this.rowsOfStop();
  }

  override generateFormControl(): NamedControl[] {
    const controls = super.generateFormControl();
    // Comes after the base class has made the controls. The totals of a tour are finished numbers
    // and need no wiring.
    if (!this.tourModus) this.calculateSums();
    return controls;
  }

  private rowsOfStop(): ControlGroup[] {
    // Jobs that the context brings along take precedence; the service is asked only when there are
    // none.
    const atStop =
      this.context.stopJobs?.all ?? this.servicejobs.getServiceJobsForTourStopId(this.tourStopId);
    // Jobs with a negative amount get no row and do not lower the sum: 20, 12.5 and -5 give two
    // rows and 32.5 to pay. A job with 0 keeps its row.
    const jobs = atStop.filter(({ toPayAmt }) => toPayAmt >= 0);
    const sumtopay = jobs.reduce((sum, { toPayAmt }) => sum + toPayAmt, 0);
    // Columns of other types get no control in the sums row.
    const releases = this.fieldMatrix.flatMap(({ name, type }): NamedControl[] => {
      if (type === 'allownotfullpay') return [[name, new Control<unknown>(false)]];
      return type === 'contactedwith' ? [[name, new Control<unknown>('')]] : [];
    });
    // The zeros are only starting values, which calculateSums replaces as soon as the rows are in
    // place.
    const sums = new ControlGroup([
      ['sumtopay', new Control<unknown>(sumtopay)],
      ['sumopenamt', new Control<unknown>(0, [this.sumGroupValidator()])],
      ['sumpaid', new Control<unknown>(0)],
      ['sumpaidcard', new Control<unknown>(0)],
      // All that was taken at this stop, also with an earlier form: it is shared anew among the jobs.
      ['sumpaidcash', new Control<unknown>(evaluateSum(jobs.map((job) => job.paidAmtCash)), [notNegative])],
      ['sumdiff', new Control<unknown>(0)],
      ...releases,
    ]);
    return [...jobs.map((job) => this.rowOfJob(job)), sums];
  }

  private rowOfJob(job: Servicejob): ControlGroup {
    // Each entry becomes a control of its own under the same name. Mobile payment is active only
    // for a job with both a payment reference and a mail address.
    const values = {
      jobid: job.getKezId(),
      jobname: job.displayLabel,
      paymentref: job.paymentRef,
      mobilepaymentactive: isValueSet(job.paymentRef) && isValueSet(job.mail),
      topayamt: job.toPayAmt,
      paid: job.paidAmt,
      paidcard: job.paidAmtCard,
      merchantreceipt: job.merchantReceipt,
      customerreceipt: job.customerReceipt,
      cardtype: job.cardType,
      openamt: 0,
      diff: 0,
    };
    const row = new ControlGroup(
      Object.entries(values).map(([name, value]): NamedControl => [name, new Control<unknown>(value)]),
    );
    // Both hold the amount to pay minus what the job had paid, for example 20 - 0 = 20. They
    // follow paid and not paidcard.
    for (const name of ['openamt', 'diff']) this.calculate(row, name, '{1}-{2}', ['topayamt', 'paid']);
    return row;
  }

  /** @param keepsValues of a submitted form, until something else is paid */
  private calculateSums(keepsValues = false): void {
    // Read once and kept by the function that adds up the card payments. If the rows are replaced,
    // this method must run again, or the sums would go on following the old ones.
    const { sums, payments } = this;
    if (!sums) return;
    const card = sums.get('sumpaidcard');
    if (card instanceof Control)
      card.follow(() => evaluateSum(payments.map((row) => row.valueAt('paidcard'))), keepsValues);
    // Each result feeds the next. With 32.5 to pay, 20 by card and 12.5 in cash, sumdiff is 12.5,
    // sumopenamt 12.5 - 12.5 = 0 and sumpaid 32.5.
    this.calculate(sums, 'sumdiff', '0+{1}-{2}', ['sumtopay', 'sumpaidcard'], keepsValues);
    this.calculate(sums, 'sumopenamt', '0+{1}-{2}', ['sumdiff', 'sumpaidcash'], keepsValues);
    this.calculate(sums, 'sumpaid', '0+{1}+{2}', ['sumpaidcash', 'sumpaidcard'], keepsValues);
  }

  private calculate(
    row: ControlGroup,
    name: string,
    equation: string,
    operands: readonly string[],
    keepsValue = false,
  ): void {
    const result = row.get(name);
    if (!(result instanceof Control)) return;
    // An emptied cash field thus leaves the full amount open instead of making the result
    // unusable.
    const orZero = (value: unknown) => toAmount(value) ?? 0;
    this.generateFormularForFormGroup(row, result, equation, operands, 100, orZero, keepsValue);
  }

  private rowsOfTour(): ControlGroup[] {
    // A job without a branch id appears in no row and is therefore missing from the totals too.
    const jobs = this.servicejobs
      .getServiceJobsForTourId(this.tourId)
      .filter(({ branch }) => isValueSet(branch?.id.kezId));
    const rows = [...groupBy(jobs, ({ branch }) => branch?.id.kezId).values()].map((ofBranch) =>
      this.valuesOfBranch(ofBranch[0]?.branch, ofBranch),
    );
    // Adds up the finished branch rows, so the totals always match what stands above them. Without
    // any jobs they are 0.
    const sums = this.fieldMatrix
      .filter(({ name }) => !OF_BRANCH.includes(name) && !name.startsWith(BRANCH_PREFIX))
      .map(({ name }) => [name, sumOf(rows.map((row) => valueIn(row, name)))] as const);
    return [...rows, { branchLabel: 'GESAMT', ...Object.fromEntries(sums) }].map((row) =>
      this.submittedRow(row),
    );
  }

  private valuesOfBranch(reference: KEZObject | undefined, jobs: readonly Servicejob[]): Values {
    // If the branch is not found, the label comes from the job's own reference, while the customer
    // number and the branch. columns stay undefined.
    const branch = this.branches.getBranchById({ kezId: reference?.id.kezId, objRef: 'kez/Branch' });
    const cells = this.fieldMatrix
      .filter(({ name }) => !OF_BRANCH.includes(name))
      .map(({ name }): [string, unknown] => {
        if (name.startsWith(BRANCH_PREFIX))
          return [name, branch?.getValueFromDatabag(name.slice(BRANCH_PREFIX.length))];
        // A name without an entry in the map is used as the key itself, so a column can total any
        // other property of the jobs.
        const key = JOB_KEYS.get(name) ?? name;
        // Negative amounts count here, unlike at a stop: 20 and -5 give 15.
        return [name, sumOf(jobs.map((job) => job.getValueFromDatabag(key)))];
      });
    return {
      branchLabel: (branch ?? reference)?.displayLabel,
      branchCustId: branch?.customerid,
      ...Object.fromEntries(cells),
    };
  }
}

/**
 * What is not an amount counts as 0, and an empty list gives 0. The result is not rounded.
 */
function sumOf(values: readonly unknown[]): number {
  return values.reduce<number>((sum, value) => sum + (toAmount(value) ?? 0), 0);
}
