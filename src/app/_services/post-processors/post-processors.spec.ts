/*
 * Sends form data through GeneralPostProcessorService with four real processors and checks what
 * reaches the stubbed services. The cases on load carriers and payments build their data with
 * flagged, pass them to run and compare the shared map of saved values, where the order of saving
 * counts too. The case on moved jobs looks at the actions of the remote action that run returns.
 */
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { CargoItem } from '../../_model/cargo-item';
import { DynForm } from '../../_model/dyn-form';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { RemoteAction } from '../../_model/remote-action';
import { Servicejob } from '../../_model/servicejob';
import type { CargoItemsService } from '../cargo-items/cargo-items.service';
import type { DbTarget } from '../persistence/db-target';
import type { ServicejobsService } from '../servicejobs/servicejobs.service';
import { CargoItemsFormFieldPostProcessor } from './cargo-items-form-field.post-processor';
import { GeneralPostProcessorService } from './general-post-processor.service';
import { JobGroupCargoItemsFormFieldPostProcessor } from './job-group-cargo-items-form-field.post-processor';
import { MoveToTourFormFieldPostProcessor } from './move-to-tour-form-field.post-processor';
import { PaymentFormFieldPostProcessor } from './payment-form-field.post-processor';

const logger = new SilentLogger();
/**
 * The update methods of both stubs write here, under the number of the carrier or job, so a second
 * update of the same one would overwrite the first.
 */
const saved = new Map<unknown, unknown>();

const atCustomer = (id: { id?: number; secondaryid?: number }, extid: string) =>
  CargoItem.fromDto({ ...id, extid, servicejob: { id: 500, label: 'J500' } });
/**
 * Carriers 2 and 6 have a number of their own, while 3, 4 and 5 have just a secondary one, which
 * is why they are saved as "device 3" and so on.
 */
const cargoItems = {
  cargoItems$: new BehaviorSubject([
    ...[2, 6].map((id) => atCustomer({ id }, 'C')),
    ...[3, 4].map((secondaryid) => atCustomer({ secondaryid }, 'C')),
    atCustomer({ secondaryid: 5 }, 'D'),
  ]),
  // Number 9 plays the carrier that cannot be found; any other number gives a new item.
  getCargoItemById: (id: KEZObjectId | undefined) =>
    !id || id.kezId === 9 ? undefined : CargoItem.fromDto({ id: id.kezId, secondaryid: id.secondaryId }),
  updateCargoItem: async (item: CargoItem) =>
    void saved.set(item.id.kezId ?? `device ${item.id.secondaryId}`, [item.amtreturn, item.amtopen]),
} as unknown as CargoItemsService;
const servicejobs = {
  getServiceJobById: ({ kezId }: KEZObjectId) =>
    kezId === undefined || kezId === 9 ? undefined : Servicejob.fromDto({ id: kezId }),
  updateServicejob: async (job: Servicejob) => void saved.set(job.id.kezId, job.paidAmtCash),
} as unknown as ServicejobsService;

const service = new GeneralPostProcessorService(logger, [
  new MoveToTourFormFieldPostProcessor(),
  new CargoItemsFormFieldPostProcessor(logger, cargoItems),
  new PaymentFormFieldPostProcessor(logger, servicejobs),
  new JobGroupCargoItemsFormFieldPostProcessor(logger, cargoItems),
]);

async function run(formData: Record<string, unknown>) {
  // The map outlives a run, so without this the last check for an empty result would see the
  // values of the run before.
  saved.clear();
  const remoteAction = new RemoteAction({ endpoint: 'dynform' });
  remoteAction.afterSendActions.push({ type: 'action', target: 'updateacukey' });
  await service.handlePostProcessors({
    form: DynForm.fromDto({ id: 1, formdata: '<form/>' }),
    formData,
    object: new KEZObject(1, undefined, '', 'kez/TourStop'),
    remoteAction,
    within: {} as DbTarget,
  });
  return remoteAction;
}

/**
 * The companion key names the field "rows", and flaggedValue follows it to the table.
 */
const flagged = (flag: string, value: unknown, isOn = true) => ({
  [flag]: isOn,
  [`${flag}_key`]: 'rows',
  rows: value,
});

it('books returned and open load carriers, those of a form and those of its jobs', async () => {
  // In the first row the amtreturn of 0 wins over the returnamt of 5. In the third the comma is a
  // decimal one, so '2,5' is saved as 2.5.
  const rows = [
    { id: 1, amtreturn: 0, returnamt: 5 },
    { id: 9 },
    { id: '2', returnamt: '2,5', newamtopen: '4,5' },
    null,
    // Carriers that were handed over just now.
    { jobid: 500, extid: 'C', amtreturn: 1 },
    { jobid: 500, extid: 'C', amtreturn: 2 },
    // It has got its number since the form was opened.
    { jobid: 500, extid: 'C', amtreturn: 4 },
    { jobid: 501, extid: 'D', amtreturn: 3 },
  ];
  // The three C rows without a number go to device 3 and 4 first and then to 6, since 2 is already
  // taken by the row with its id. The D row finds nothing: the D carrier is at job 500, not at
  // 501.
  const booked = [
    [1, [0, 0]],
    [2, [2.5, 4.5]],
    ['device 3', [1, 0]],
    ['device 4', [2, 0]],
    [6, [4, 0]],
  ];
  await run(flagged('formpi_cargoitems', rows));
  expect([...saved]).toEqual(booked);
  await run(flagged('formpi_jobgroupcargoitems', [{ cargoitems: rows }, {}]));
  expect([...saved]).toEqual(booked);
  await run(flagged('formpi_cargoitems', rows, false));
  expect([...saved]).toEqual([]);
});

const row = (jobid: number, topayamt: unknown, paidcard: unknown = 0) => ({ jobid, topayamt, paidcard });

// Of the 100, job 1 takes 60, job 2 the 10 left after its card payment, and job 3 the remaining
// 30. Job 5 has paid too much by card and gets 0, not -2. The case with '0,3' needs rounding, as
// 0.3 - 0.1 is 0.19999999999999998 in floating point. Job 9 is not found, yet its 20 are taken off
// the 50, which leaves 30 for job 2.
it.each([
  [
    100,
    [row(1, 60), row(2, 30, 20), row(3, 50), row(4, 5, 5), row(5, 5, 7)],
    [
      [1, 60],
      [2, 10],
      [3, 30],
      [4, 0],
      [5, 0],
    ],
  ],
  [
    10,
    [row(1, 20), row(2, 5)],
    [
      [1, 10],
      [2, 0],
    ],
  ],
  [
    '0,3',
    [row(1, '0,1', ''), row(2, 0.2, '0')],
    [
      [1, 0.1],
      [2, 0.2],
    ],
  ],
  [50, [row(9, 20), row(2, 40)], [[2, 30]]],
  [50, [], []],
])('shares %s in cash among %j', async (sumpaidcash, rows, expected) => {
  await run(flagged('formpi_payment', [...rows, { sumpaidcash }]));
  expect([...saved]).toEqual(expected);
});

// The download must come before the action that run has put there. The flag toString belongs to no
// processor, though plain objects inherit a member of that name, and it must add nothing.
it('downloads the jobs after a form that moves some', async () => {
  const { afterSendActions } = await run({ formpi_move_to_tour: true, toString: true });
  expect(afterSendActions).toMatchObject([{ target: 'snc_jobs' }, { target: 'updateacukey' }]);
});
