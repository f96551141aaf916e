/*
 * Opens a form with a single payment field on fake services and checks its values, its validity
 * and what reaches the card terminal. The helper open builds the jobs, the fakes and the form, and
 * hands back a mutable device and a log of events. Tests change the device after opening, then
 * press the buttons and compare the log, whose order matters. The last test opens a sum field
 * instead, which reads one figure out of the rows a payment field has stored.
 */
import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import { Branch } from '../../../../_model/branch';
import { Servicejob, ServicejobDto } from '../../../../_model/servicejob';
import { BranchesService } from '../../../../_services/branches/branches.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { KezErrorHandler } from '../../../../_services/error-handler/kez-error-handler';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import { LoadingService } from '../../../../_services/loading/loading.service';
import { PeripheralsService } from '../../../../_services/peripherals/peripherals.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';

const ALPHA = { id: 70, label: 'Alpha' };
/**
 * At a stop the job with -5 is left out, so 20 + 12.5 = 32.5 is to be paid in two rows. For the
 * tour it counts: Alpha then has 20 - 5 = 15. Branch 71 is unknown to the branches fake below, so
 * its label can come only from the job itself.
 */
const TO_PAY: ServicejobDto[] = [
  { id: 500, label: 'J0', topayamt: 20, paymentref: 'R-500', validmail: 'a@alpha.example', branch: ALPHA },
  { id: 501, label: 'J1', topayamt: 12.5, branch: { id: 71, label: 'Gone' } },
  { id: 502, label: 'J2', topayamt: -5, branch: ALPHA },
];
const PAID = { amount: 20, merchantReceipt: 'M', customerReceipt: 'C', cardBrandName: 'Card' };

interface Given {
  /**
   * False leaves the state without a stop, which makes the field show the whole tour.
   */
  isAtStop?: boolean;
  /** By job: what it has paid in cash. */
  cash?: readonly number[];
  stored?: Values;
  attributes?: string;
}

async function open({ isAtStop = true, cash = [], stored, attributes = '' }: Given = {}) {
  // A job beyond the end of the cash list gets undefined, as if nothing had been paid for it.
  const jobs = TO_PAY.map((dto, index) => Servicejob.fromDto({ ...dto, paidamtcash: cash[index] }));
  const events: string[] = [];
  // The fakes read this object at the moment of the call. A test can therefore take away the
  // terminal, swap the jobs or delay the answer after the form has been built from the original
  // jobs.
  const device = { jobs, hasTerminal: true, answer: async (): Promise<unknown> => PAID };
  const theState = new BehaviorSubject({
    tourId: { kezId: 9, objRef: 'kez/Tour' },
    tourStopId: isAtStop ? { kezId: 91, objRef: 'kez/TourStop' } : undefined,
  });
  const form = await TestForm.open(`<field name="pay" type="payment" ${attributes}/>`, {
    ...(stored && { stored }),
    providers: [
      { provide: ClientStateService, useValue: { theState } },
      {
        provide: ServicejobsService,
        useValue: {
          getServiceJobsForTourStopId: () => jobs,
          getServiceJobsForTourId: () => jobs,
          // Looks in device.jobs and not in jobs, so that a job can change or vanish between
          // opening the form and charging the card.
          getServiceJobById: ({ kezId }: { kezId: number }) =>
            device.jobs.find(({ id }) => id.kezId === kezId),
        },
      },
      {
        provide: BranchesService,
        useValue: {
          getBranchById: ({ kezId }: { kezId: number }) =>
            kezId === 70
              ? Branch.fromDto({ ...ALPHA, customerid: 77, location: { id: 1, label: 'Main St' } })
              : undefined,
        },
      },
      {
        provide: PeripheralsService,
        useValue: {
          getAvailablePeripheralForType: () => (device.hasTerminal ? {} : undefined),
          doTransaction: (_terminal: unknown, ref: string, amount: number) => {
            // Logged before the answer is awaited, so a charge is visible while its payment is
            // still pending.
            events.push(`charge ${ref} ${amount}`);
            return device.answer();
          },
        },
      },
      {
        provide: LoadingService,
        useValue: {
          showLoading: async () => void events.push('busy'),
          dismissLoading: async () => void events.push('idle'),
        },
      },
      {
        provide: KezErrorHandler,
        useValue: { handleError: async ({ message }: Error) => void events.push(message) },
      },
    ],
  });
  // Functions and not values: each call reads the form again, so an expectation after a patch sees
  // the new figures. The sums are the last row.
  const rows = () => form.values['pay'] as Values[];
  return { form, device, events, rows, sums: () => rows().at(-1) };
}

const buttons = (element: HTMLElement) => [...element.querySelectorAll('ion-button')];

// Three rows are two jobs and the sums. The cases build on each other, as each patch leaves the
// earlier ones in place: 32.51 in cash overpays by 0.01 and is refused like a debt, and a release
// counts only once somebody is named. With -1 the release still stands, but negative cash makes
// the form invalid.
it('follows card, cash and release down to whether the form can be sent', async () => {
  const { form, rows, sums } = await open();
  expect(rows()).toHaveLength(3);
  expect(rows()[0]).toMatchObject({ jobid: 500, mobilepaymentactive: true, openamt: 20, diff: 20 });
  expect(rows()[1]).toMatchObject({ jobid: 501, mobilepaymentactive: false });
  expect(form.values).toMatchObject({ formpi_payment: true, formpi_payment_key: 'pay' });
  expect(form.fields[0]?.isRequiredAsDependentForm()).toBe(true);
  const enter = (name: string, value: unknown) => form.group.get(`pay.2.${name}`)?.patch(value);
  const cases: [string, unknown, number, boolean][] = [
    ['sumpaidcash', 0, 32.5, false],
    ['sumpaidcash', 32.51, -0.01, false],
    ['sumpaidcash', 32.5, 0, true],
    ['sumpaidcash', null, 32.5, false],
    ['allownotfullpay', true, 32.5, false],
    ['contactedwith', 'Boss', 32.5, true],
    ['sumpaidcash', -1, 33.5, false],
  ];
  for (const [name, value, open, isValid] of cases) {
    enter(name, value);
    expect([name, value, sums()?.['sumopenamt'], form.group.valid()]).toEqual([name, value, open, isValid]);
  }
  // Cash of 12.5 and a card payment of 20 cover the 32.5: the card leaves sumdiff at 12.5, the
  // cash brings sumopenamt to 0.
  enter('sumpaidcash', 12.5);
  form.group.get('pay.0.paidcard')?.patch(20);
  expect(sums()).toMatchObject({ sumpaidcard: 20, sumdiff: 12.5, sumopenamt: 0, sumpaid: 32.5 });
});

// The stored 99 and the card payment of 7 must give way to the figures of the jobs, 32.5 and 0.
// Empty cash comes back as the number 0, while the release and its name survive.
it('restores the cash and the release, and takes the rest from the jobs', async () => {
  const sums = { sumtopay: 99, sumpaidcash: '', allownotfullpay: true, contactedwith: 'Boss' };
  const { rows } = await open({ stored: { pay: [{ jobid: 500, paidcard: 7 }, sums] } });
  expect(rows()[0]?.['paidcard']).toBe(0);
  expect(rows().at(-1)).toMatchObject({ ...sums, sumtopay: 32.5, sumpaidcash: 0 });
});

// Cash of 20 and 0.1 is summed to 20.1 and leaves 32.5 - 20.1 = 12.4 open. A later card payment of
// 20 does not reduce that cash, so the open amount falls to -7.6.
it('begins with the cash that was taken before', async () => {
  const { form, sums } = await open({ cash: [20, 0.1] });
  expect(sums()).toMatchObject({ sumpaidcash: 20.1, sumopenamt: 12.4, sumpaid: 20.1 });
  form.group.get('pay.0.paidcard')?.patch(20);
  expect(sums()).toMatchObject({ sumpaidcash: 20.1, sumopenamt: -7.6 });
});

it('charges a card once, however often and late the answer comes', async () => {
  const { form, device, events, rows, sums } = await open();
  const { element, settled } = await form.show('pay');
  // The answer is held back until approve is called, which gives the second click time to start
  // another charge if nothing prevented it.
  let approve = (_payment: unknown): void => undefined;
  device.answer = () => new Promise((resolve) => (approve = resolve));
  const [start] = buttons(element);
  start?.click();
  start?.click();
  // The whole log is compared, so a second charge would fail here and not just go unnoticed.
  await vi.waitFor(() => expect(events).toEqual(['busy', 'charge R-500 20']));
  approve(PAID);
  await vi.waitFor(() => expect(events.at(-1)).toBe('idle'));
  expect(rows()[0]).toMatchObject({
    paidcard: 20,
    merchantreceipt: 'M',
    customerreceipt: 'C',
    cardtype: 'Card',
  });
  expect(sums()?.['sumopenamt']).toBe(12.5);
  await settled();
  // After the payment the one button left is disabled, and the text shows the remaining 12.5 as
  // 12,50.
  expect(buttons(element).map(({ disabled }) => disabled)).toEqual([true]);
  expect(element.textContent).toContain('12,50');
});

// Each case gives the change to the device, the exact log and the amount the row ends with. In the
// last one the job already carries a card payment of 20: the row takes it over without a charge.
it.each([
  ['was refused', { answer: async () => null }, ['busy', 'charge R-500 20', 'idle'], 0],
  ['has no terminal', { hasTerminal: false }, ['busy', 'idle', 'no_terminal'], 0],
  ['is for a job that has gone', { jobs: [] }, ['busy', 'idle', 'job_gone'], 0],
  [
    'was made in another form',
    { jobs: [Servicejob.fromDto({ id: 500, paidamtcard: 20, cardtype: 'Visa' })] },
    ['busy', 'idle'],
    20,
  ],
])('charges nothing more when the payment %s', async (_case, given, expected, paid) => {
  const { form, device, events, rows } = await open();
  // Done after opening, so the rows still come from the original jobs and only the click meets the
  // changed device.
  Object.assign(device, given);
  buttons((await form.show('pay')).element)[0]?.click();
  await vi.waitFor(() => expect(events).toEqual(expected));
  expect(rows()[0]?.['paidcard']).toBe(paid);
});

it('can only be read in the summary', async () => {
  const { form } = await open();
  const { element } = await form.show('pay', { isPreview: true });
  expect(buttons(element)).toEqual([]);
  expect(element.textContent).toContain('32,50');
});

// Alpha has 20 - 5 = 15 and Gone 12.5, together 27.5 in the closing row. Gone has no customer
// number because its branch cannot be looked up. Nothing is handed over as a payment, and the form
// is not required.
it('shows without a stop what the tour has collected', async () => {
  const { form, rows } = await open({ isAtStop: false });
  expect(rows()).toEqual([
    { branchLabel: 'Alpha', branchCustId: 77, topay: 15, paidCard: 0, paidCash: 0, diff: 15 },
    { branchLabel: 'Gone', branchCustId: undefined, topay: 12.5, paidCard: 0, paidCash: 0, diff: 12.5 },
    { branchLabel: 'GESAMT', topay: 27.5, paidCard: 0, paidCash: 0, diff: 27.5 },
  ]);
  expect([form.values['formpi_payment'], form.fields[0]?.isRequiredAsDependentForm()]).toEqual([
    false,
    false,
  ]);
  expect((await form.show('pay')).element.textContent).toContain('27,50');
});

// The open amount of 4 does not follow from 30 to pay and no card payment. It must stay as
// submitted, which shows that wiring the sums again does not recalculate them at once.
it('shows what was submitted at a stop', async () => {
  const submitted = [
    { jobid: 7, paidcard: 0, topayamt: 30 },
    { sumtopay: 30, sumpaidcard: 0, sumopenamt: 4 },
  ];
  const { form, rows } = await open();
  form.fields[0]?.makeRoomFor({ pay: submitted });
  form.group.patch({ pay: submitted });
  expect(rows()).toEqual(submitted);
});

// A list yields the figure in its last row, and an empty list yields undefined. A plain number is
// taken as it is, and with nothing stored the initial 0 remains.
it.each([
  [[{ jobid: 1 }, { sumpaidcash: 42.5 }], 42.5],
  [[], undefined],
  [17, 17],
  [undefined, 0],
])('shows a sum of %j', async (stored, expected) => {
  const form = await TestForm.open('<field name="pay" type="sum" label="Bar" sumFieldNames="sumpaidcash"/>', {
    stored: { pay: stored },
  });
  expect(form.values['pay']).toBe(expected);
  const { element } = await form.show('pay');
  // Either decimal separator is accepted, so the check does not depend on the locale.
  if (expected === 42.5) expect(element.querySelector('ion-input')?.value).toMatch(/^42[.,]50$/);
});
