/*
 * Checks the load carrier fields through whole forms: a case opens a form from a field definition,
 * with stubbed services and perhaps stored rows, and then looks at values, validity or the
 * rendered view. Many cases are about what survives when a form is opened again, although ids,
 * amounts, stop or tour have changed since. The expected sums are worked out from the shared items
 * at the top, so changing an amount there shifts the results of several cases.
 */
import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import { CargoItem, CargoItemDto } from '../../../../_model/cargo-item';
import { CargoItemType } from '../../../../_model/cargo-item-type';
import type { KEZObject } from '../../../../_model/kez-object';
import { Servicejob } from '../../../../_model/servicejob';
import { Tour } from '../../../../_model/tour';
import { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';
import { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { TourStopsService } from '../../../../_services/tour-stop/tour-stops.service';
import { CargoBalanceFormField } from './cargo-balance-form-field';

const RC = { id: 31, label: 'Roll cage' };
const PALLET = { id: 32, label: 'Pallet' };
/**
 * Only the roll cage has a value of its own type, which the first case expects to see for an item
 * that brings none.
 */
const TYPES = [
  { ...RC, extid: 'RC', itemvalue: 12.5 },
  { ...PALLET, extid: 'P' },
];
/**
 * The second job has neither branch nor customer number, and the stub gives it no items, so it
 * stands for a job without load carriers.
 */
const JOBS = [
  { id: 500, label: 'Bread', branch: { id: 70, label: 'Alpha' }, customeraccountingnumber: 'D7' },
  { id: 501, label: 'Milk' },
];

const item = (dto: CargoItemDto) => CargoItem.fromDto(dto);
/**
 * The second item has a secondaryid but no id: the assignment case expects its row to have id 5
 * and no kezid.
 */
const ON_TOUR = [
  item({ id: 1, extid: 'RC', label: 'Roll cage', cargoitemtype: RC, amtopen: 10 }),
  item({ secondaryid: 5, extid: 'RC', label: 'Roll cage', cargoitemtype: RC, amtopen: 2, itemvalue: 7.5 }),
];
/**
 * Two roll cages with a pallet between them, so that grouping by type has to join items that are
 * not neighbours. The roll cages add up to 6 delivered, 4 open and 1 returned.
 */
const AT_STOP = [
  { id: 2, extid: 'RC', cargoitemtype: RC, amtdlv: 2, amtopen: 4, amtreturn: 1 },
  { id: 3, extid: 'P', cargoitemtype: PALLET, amtdlv: 1 },
  { id: 4, extid: 'RC', cargoitemtype: RC, amtdlv: 4 },
].map((dto) => item({ ...dto, servicejob: { id: 500, label: 'Bread' } }));

interface Given {
  isAtStop?: boolean;
  onTour?: CargoItem[];
  atStop?: CargoItem[];
  /**
   * Goes into the form as the value of the field "cargo"; when left out, the form opens without
   * any stored values.
   */
  stored?: unknown;
  /** Whether the stored rows are those of a stop. */
  isOfStop?: boolean;
  /** What the form is about. */
  object?: KEZObject;
}

/**
 * Without further arguments the form stands at a stop. Passing isAtStop as false removes the stop
 * id from the client state, and by that the balance fields choose the mode of a tour.
 */
function open(
  type: string,
  attributes = '',
  { isAtStop = true, onTour = ON_TOUR, atStop = AT_STOP, stored, isOfStop, object }: Given = {},
) {
  const tourId = { kezId: 9, objRef: 'kez/Tour' };
  const tourStopId = isAtStop ? { kezId: 91, objRef: 'kez/TourStop' } : undefined;
  const cargoItems = {
    getNotAssignedCargoItemByTourId: () => onTour,
    // A case that does not give its own onTour gets the items of the stop here, since those have
    // delivered and returned amounts to add up. The check is by identity, so a slice of ON_TOUR
    // counts as given.
    getAllCargoItemsOnTour: () => (onTour === ON_TOUR ? AT_STOP : onTour),
    getAllCargoItemsForServiceJobs: () => atStop,
    // Items belong to job 500 alone; job 501 gets an empty list.
    getAllCargoItemsForServiceJob: ({ kezId }: { kezId: number }) => (kezId === 500 ? atStop : []),
  };
  const types = TYPES.map((dto) => CargoItemType.fromDto(dto));
  // Both flags are set alike because each field type reads its own. If isOfStop is left out they
  // are undefined, which equals neither mode, so the stored rows are not turned away as belonging
  // to the other one.
  return TestForm.open(`<field name="cargo" type="${type}" ${attributes}/>`, {
    stored:
      stored === undefined
        ? undefined
        : { cargo: stored, formpi_cargoitems: isOfStop, formpi_jobgroupcargoitems: isOfStop },
    object,
    providers: [
      { provide: ClientStateService, useValue: { theState: new BehaviorSubject({ tourId, tourStopId }) } },
      { provide: CargoItemsService, useValue: cargoItems },
      {
        provide: CargoItemTypesService,
        useValue: {
          cargoItemTypes$: new BehaviorSubject(types),
          getCargoItemTypeById: ({ kezId }: { kezId: number }) => types.find(({ id }) => id.kezId === kezId),
        },
      },
      {
        provide: TourStopsService,
        useValue: { getTourStopById: () => ({ servicejobIds: [{ kezId: 500 }, { kezId: 501 }] }) },
      },
      {
        provide: ServicejobsService,
        useValue: {
          // Without a stop there are no jobs either, which leaves the field grouped by jobs empty
          // on a tour.
          getServiceJobsForTourStopId: (id: unknown) =>
            id ? JOBS.map((dto) => Servicejob.fromDto(dto)) : [],
        },
      },
    ],
  });
}

const rowsOf = (form: TestForm) => form.values['cargo'] as Record<string, unknown>[];
const columnOf = (form: TestForm, name: string) => rowsOf(form).map((row) => row[name]);

it('assigns what the vehicle carries, and types that it does not', async () => {
  const names = 'fieldNames="id,label,amtopen,amtassign,amtreturn,cargoitemtype.itemvalue"';
  const types = 'fieldTypes="hidden,label,label,amtassign,amtreturn,label"';
  const stored = [
    { id: 1, extid: 'RC', amtassign: 3, amtopen: 99 },
    { id: 8, extid: 'P', amtassign: 1 },
  ];
  const form = await open('assigncargoitem', `${names} ${types}`, { stored });
  // The stored 3 is taken over for item 1, but not the stored open amount of 99: that stays at the
  // 10 of today. No roll cage row is added, as the tour has that type already, while the pallet
  // gets a row with an open amount of 0.
  expect(rowsOf(form)).toMatchObject([
    { kezid: 1, id: 1, amtopen: 10, amtassign: 3, itemvalue: '12.50' },
    { kezid: undefined, id: 5, amtopen: 2, amtassign: null },
    { id: null, label: 'Pallet', amtopen: 0, amtassign: null },
  ]);
  expect(form.values).toMatchObject({ formpi_assigncargoitems: true, formpi_assigncargoitems_key: 'cargo' });
  expect(form.fields[0]?.isRequiredAsDependentForm()).toBe(true);
  const { element } = await form.show('cargo');
  // The value is held with a point, "12.50", and shown with a comma.
  expect(element.textContent).toContain('12,50');
  // Three rows with two amounts to enter in each.
  expect(element.querySelectorAll('input')).toHaveLength(6);
});

// In the first case 10 of 10 and 2 of 2 were unloaded, so nothing differs and the distribution is
// to be aborted. In the second 9 of 10 is a difference, found although the stored id is a string.
// Without columns for the amounts there is nothing to compare, and the result is the same as for
// no difference.
it.each([
  [
    'amtunloaded,amtloaded',
    'number,label',
    [
      { id: 1, amtunloaded: 10 },
      { id: 5, amtunloaded: 2 },
    ],
    true,
  ],
  ['amtunloaded,amtloaded', 'number,label', [{ id: '1', amtunloaded: 9 }], false],
  ['label', 'label', [], true],
])('tells from %s whether the vehicle came back as it should', async (names, types, stored, isAborted) => {
  const attributes = `notifyIfDifference="true" fieldNames="id,${names}" fieldTypes="hidden,${types}"`;
  const form = await open('unloadcargoitem', attributes, { stored });
  expect(form.fields[0]?.shouldAbortDistribution()).toBe(isAborted);
});

it('lets a required amount be entered with the columns that a definition need not name', async () => {
  const form = await open('unloadcargoitem', 'required="true"', { onTour: ON_TOUR.slice(0, 1) });
  expect(form.group.valid()).toBe(false);
  const { element } = await form.show('cargo');
  const [input] = element.querySelectorAll('input');
  if (input) input.value = '4';
  input?.dispatchEvent(new Event('input'));
  expect([form.group.valid(), columnOf(form, 'amtreturn')]).toEqual([true, [4]]);
});

// The stored row has id 5 and the item now has id 1, so the id cannot match and the row has to be
// found by its type.
it('finds what was entered for a carrier that has got its number from the back end since', async () => {
  const stored = [{ id: 5, extId: 'RC', amtreturn: 3 }];
  const form = await open('unloadcargoitem', '', { stored, onTour: ON_TOUR.slice(0, 1) });
  expect(columnOf(form, 'amtreturn')).toEqual([3]);
});

it('balances what a stop got and gave back, one row for each type', async () => {
  const form = await open('cargoitem', 'tableMode="true"');
  // The new balance is open plus delivered minus returned: 4 + 6 for the roll cages and 0 + 1 for
  // the pallet, as nothing has been returned yet. The joined row has the id of its first item, 2.
  expect(rowsOf(form)).toMatchObject([
    { kezid: 2, id: 2, jobid: 500, cargoItemType: 'Roll cage', amtopen: 4, amtdlv: 6, newamtopen: 10 },
    { id: 3, cargoItemType: 'Pallet', amtdlv: 1, returnamt: null, newamtopen: 1 },
  ]);
  // The return column is required at a stop and starts as null, so the form is invalid until an
  // amount is entered.
  expect([form.group.valid(), form.values['formpi_cargoitems']]).toEqual([false, true]);
  const field = form.field('cargo', CargoBalanceFormField);
  field.returnAsDelived();
  // Returning as delivered enters 6 and 1, which leaves 4 + 6 - 6 = 4 and 0 + 1 - 1 = 0.
  expect([form.group.valid(), columnOf(form, 'newamtopen')]).toEqual([true, [4, 0]]);
  field.cargoRows[0]?.patch({ returnamt: 2.5 });
  // 4 + 6 - 2.5 is 7.5, and the calculated balance is expected as the rounded 8.
  expect(columnOf(form, 'newamtopen')[0]).toBe(8);
});

it('compares on a tour what came back with what was counted, and always with the sums of today', async () => {
  const stored = [{ id: '2', returnamt: 55, returnamtchecked: 0, returnloss: 55 }];
  const form = await open('cargoitem', 'tableMode="true"', { isAtStop: false, stored });
  // The stored return of 55 gives way to today's sum of 1, while the count of 0 is kept because
  // the user entered it. The difference is calculated anew as 1 - 0, not taken from the stored 55.
  expect(rowsOf(form)).toMatchObject([
    { returnamt: 1, returnamtchecked: 0, returnloss: 1 },
    { returnamt: 0, returnloss: 0 },
  ]);
  expect(form.values['formpi_cargoitems']).toBe(false);
});

// The stored row has id 7, the item on the tour id 2. If the form is about tour 9, the current
// one, the row takes over the ids of the item with the same type and its count of 3 is restored.
// For tour 8 the ids stay different, and the count remains at its start value, the returned amount
// of 1.
it.each([
  [9, 3],
  [8, 1],
])(
  'keeps in a form about tour %i what was counted on tour 9, now that others stand for it: %i',
  async (id, counted) => {
    const [first] = AT_STOP;
    const form = await open('cargoitem', 'tableMode="true"', {
      isAtStop: false,
      onTour: first && [first],
      stored: [{ id: 7, extid: 'RC', returnamtchecked: 3 }],
      object: Tour.fromDto({ id, label: `T${id}` }),
    });
    expect(rowsOf(form)).toMatchObject([{ id: 2, returnamtchecked: counted }]);
  },
);

it('keeps of a form that was left what was entered, not amounts that have changed since', async () => {
  const stored = [{ id: 2, amtopen: 4, amtdlv: 2, returnamt: 1, newamtopen: 5 }];
  const atStop = await open('cargoitem', 'tableMode="true"', { stored });
  // Delivered is a read-only column, so today's 6 replaces the stored 2; the entered return of 1
  // is kept, and the balance follows as 4 + 6 - 1 = 9.
  expect(rowsOf(atStop)[0]).toMatchObject({ amtdlv: 6, returnamt: 1, newamtopen: 9 });
  const onTour = await open('cargoitem', 'tableMode="true"', { stored, isAtStop: false });
  expect(rowsOf(onTour)[0]).toMatchObject({ amtdlv: 6, returnamt: 1, returnamtchecked: 1 });
  // With isRef the rows show the other form as it was stored, so delivered stays 2 and the balance
  // is 4 + 2 - 1 = 5.
  const ofOtherForm = await open('cargoitem', 'tableMode="true" isRef="true"', { stored });
  expect(rowsOf(ofOtherForm)[0]).toMatchObject({ amtdlv: 2, newamtopen: 5 });
});

it.each([true, false])('changes the balance that was submitted, now at a stop: %j', async (isAtStop) => {
  const form = await open('cargoitem', 'tableMode="true"', { isAtStop });
  const row = { id: 77, extid: 'RC', jobid: 400, cargoItemType: 'Roll cage', amtopen: 4, amtdlv: 2 };
  const submitted = { cargo: [{ ...row, returnamt: 1, newamtopen: 5 }], formpi_cargoitems: true };
  const field = form.field('cargo', CargoBalanceFormField);
  // This has to be set before updateValue, which looks at it to decide between replacing the rows
  // by the submitted ones and matching stored values to the current rows. No current item has id
  // 77, so matching would lose the row.
  field.booked = submitted;
  field.updateValue(submitted, true);
  expect(form.values).toMatchObject(submitted);
  field.cargoRows[0]?.patch({ returnamt: 3 });
  // The formula works on submitted rows too: 4 + 2 - 3 = 3.
  expect(columnOf(form, 'newamtopen')).toEqual([3]);
  // The required check is also put on submitted rows, so clearing the return makes the form
  // invalid.
  field.cargoRows[0]?.patch({ returnamt: null });
  expect(form.group.valid()).toBe(false);
  // This heading belongs to the columns of a stop. It shows up even when the form was opened on a
  // tour, because the submitted flag switches the mode.
  expect((await form.show('cargo')).element.textContent).toContain('neuer Saldo');
});

// The local return of 5 counts instead of the 0 in the first item, so the returns add up to 5 + 1
// = 6. Delivered is 2 - 2 = 0 and must appear as 0, not as an empty value.
it('adds up what the device knows, also to nothing', async () => {
  const amounts = [
    { dto: { id: 2, amtdlv: 2, amtopen: 3, amtreturn: 0 }, local: { amtreturn: 5 } },
    { dto: { id: 3, amtdlv: -2, amtopen: 1, amtreturn: 1 }, local: undefined },
  ];
  const items = amounts.map(({ dto, local }) =>
    CargoItem.fromDto({ ...dto, cargoitemtype: RC }, { ...dto, cargoitemtype: RC }, local),
  );
  const names = 'fieldNames="amtdlv,amtopen,returnamt" fieldTypes="label,label,label"';
  const form = await open('cargoitem', names, { isAtStop: false, onTour: items });
  expect(rowsOf(form)).toMatchObject([{ amtdlv: 0, amtopen: 4, returnamt: 6 }]);
});

const PER_JOB =
  'fieldNames="amtopen,amtdlv,amtreturn,newamtopen" fieldTypes="label,label,number,newamtopen" showSjobGroupHeader="true"';

it('balances each load carrier of each job', async () => {
  // The stored items of job 500 are in another order than the current ones and must be matched by
  // id. The 9 stored under job 499 has the id of an item of job 500, but must not end up there.
  const stored = [
    { sjobid: 499, cargoitems: [{ id: 2, amtreturn: 9 }] },
    {
      sjobid: 500,
      sjob: 'Bread',
      cargoitems: [
        { id: 4, amtreturn: 1 },
        { id: 2, amtreturn: 3 },
      ],
    },
  ];
  const form = await open('jobgroupcargoitem', PER_JOB, { stored });
  const [bread, milk] = rowsOf(form);
  expect(bread).toMatchObject({ sjob: 'Bread', sjobid: 500, branchid: 70, customeraccountingnumber: 'D7' });
  // Per item: 4 + 2 - 3 = 3, then 0 + 1 with nothing returned, then 0 + 4 - 1 = 3. Items 2 and 4
  // are both roll cages but stay separate rows, unlike in the field with one row for each type.
  expect(bread?.['cargoitems']).toMatchObject([
    { id: 2, newamtopen: 3 },
    { id: 3, newamtopen: 1 },
    { id: 4, newamtopen: 3 },
  ]);
  expect(milk).toMatchObject({ sjobid: 501, cargoitems: [] });
  const { element } = await form.show('cargo');
  expect([...element.querySelectorAll('h3')].map(({ textContent }) => textContent)).toEqual([
    'Bread',
    'Milk',
  ]);
});

it.each(['cargoitem', 'jobgroupcargoitem'])(
  'says that a %s without carriers asks for nothing',
  async (type) => {
    const form = await open(type, PER_JOB, { isAtStop: false, onTour: [] });
    const { element } = await form.show('cargo');
    expect(element.textContent).toContain('Keine Ladungsträger');
  },
);

it.each(['cargoitem', 'jobgroupcargoitem'])('offers nothing to enter in a finished %s', async (type) => {
  const form = await open(type, `${PER_JOB} returnAsDelivered="true"`);
  const { element } = await form.show('cargo', { isFormFinished: true });
  expect(element.querySelector<HTMLInputElement>('input')?.readOnly).toBe(true);
  expect(element.querySelector('ion-button')).toHaveProperty('disabled', true);
});

// Both field types have to treat left rows alike, though one stores a flat list and the other
// nests the items under their job.
describe.each(['cargoitem', 'jobgroupcargoitem'])('what was left in a %s', (type) => {
  const atCustomer = (dto: CargoItemDto) => item({ ...dto, amtdlv: 2, servicejob: { id: 500 } });
  const cages = { extid: 'RC', cargoitemtype: RC };
  const [made, numbered] = [
    { ...cages, secondaryid: 5 },
    { ...cages, id: 40 },
  ].map(atCustomer);
  // Items without an extid, which can be told apart by the name of their type alone.
  const ofOwnKind = [PALLET, RC].map((cargoitemtype) => atCustomer({ id: cargoitemtype.id, cargoitemtype }));

  // The first case is turned away by its flag, although id, type and job all match. The others
  // have no stored id, so job and type together decide: 499 is not 500, while a carrier numbered
  // 40 since then is still found.
  it.each([
    ['is not taken from the tour', { id: 40, extid: 'RC', jobid: 500 }, [numbered], false, [null]],
    ['is not taken from another stop', { extid: 'RC', jobid: 499 }, [made], true, [null]],
    ['stays when the carriers are numbered', { extid: 'RC', jobid: 500 }, [numbered], true, [9]],
    [
      'stays with its type when that has no number',
      { jobid: 500, cargoItemType: 'Roll cage' },
      ofOwnKind,
      true,
      [null, 9],
    ],
  ])('%s', async (_, left, items, isOfStop, returned) => {
    const rows = [{ ...left, amtreturn: 9 }];
    const stored = type === 'cargoitem' ? rows : [{ sjobid: 500, cargoitems: rows }];
    const columns = 'fieldNames="cargoItemType,amtdlv,amtreturn" fieldTypes="label,label,number"';
    const atStop = items.flatMap((each) => each ?? []);
    const form = await open(type, columns, { stored, isOfStop, atStop });
    const shown = form.field('cargo', CargoBalanceFormField).cargoRows.map((row) => row.raw());
    expect(shown).toMatchObject(
      atStop.map(({ id }, index) => ({ id: id.kezId, jobid: 500, amtreturn: returned[index] })),
    );
  });
});

// The stored row is of item 7, but the row for this type now begins with item 40 of job 501. Since
// job 500 is also one of the stop's jobs, the stored return of 9 moves to the new row, by name if
// the type has no extid. Job 499 is not at this stop, so its 9 is dropped.
it.each([
  ['RC', 500, 9],
  [undefined, 500, 9],
  ['RC', 499, null],
])(
  'keeps what came back of type %s to job %i, now that another one stands first: %j',
  async (extid, jobid, returned) => {
    const cages = { id: 40, extid, cargoitemtype: RC, amtdlv: 2, servicejob: { id: 501 } };
    const stored = [{ id: 7, extid, jobid, cargoItemType: 'Roll cage', returnamt: 9 }];
    const form = await open('cargoitem', 'tableMode="true"', {
      stored,
      isOfStop: true,
      atStop: [item(cages)],
    });
    expect(rowsOf(form)).toMatchObject([{ id: 40, jobid: 501, returnamt: returned }]);
  },
);

it('changes the jobs that were submitted, at whatever stop the driver is by now', async () => {
  const form = await open('jobgroupcargoitem', PER_JOB);
  const cargoitems = [
    { id: 77, extid: 'RC', jobid: 400, amtopen: 4, amtdlv: 2, amtreturn: 1, newamtopen: 5 },
  ];
  const submitted = { cargo: [{ cargoitems, sjob: 'Eggs', sjobid: 400 }], formpi_jobgroupcargoitems: true };
  const field = form.field('cargo', CargoBalanceFormField);
  field.booked = submitted;
  field.updateValue(submitted, true);
  field.cargoRows[0]?.patch({ amtreturn: 3 });
  // Job 400 is none of the jobs at the current stop, yet its row stays and is calculated anew: 4 +
  // 2 - 3 = 3.
  expect(form.values['cargo']).toMatchObject([
    { sjobid: 400, cargoitems: [{ id: 77, amtreturn: 3, newamtopen: 3 }] },
  ]);
});
