/*
 * Checks what the placeholder parser returns for one small, fixed working day. `beforeEach`
 * restarts the device and pushes tour, jobs, branches, cars, sections and client state into the
 * services before a test reads from the parser. The records are linked by number: the state points
 * to job 1, stop 6, tour 5 and section 42, and the jobs name the branches whose labels are
 * expected. A test that needs other circumstances changes `state` or puts a new one in its place.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { AppParameter } from '../../_model/app-parameter';
import { Branch } from '../../_model/branch';
import { Car } from '../../_model/car';
import { ClientState } from '../../_model/client-state';
import { Employee } from '../../_model/employee';
import { JobSection } from '../../_model/job-section';
import { KEZObject } from '../../_model/kez-object';
import type { MenuEntry } from '../../_model/menu-entry';
import { PlaceType } from '../../_model/place';
import { Servicejob } from '../../_model/servicejob';
import { Tour } from '../../_model/tour';
import { TourStop } from '../../_model/tour-stop';
import { Worktype } from '../../_model/worktype';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { BranchesService } from '../branches/branches.service';
import { CargoItemTypesService } from '../cargo-item-types/cargo-item-types.service';
import { CargoItemsService } from '../cargo-items/cargo-items.service';
import { CarsService } from '../cars/cars.service';
import { ClientStateService } from '../client-state/client-state.service';
import { DeficiencyTicketsService } from '../deficiency-ticket/deficiency-tickets.service';
import { EmpJobMappingsService } from '../emp-job-mapping/emp-job-mappings.service';
import { EmployeeService } from '../employee/employee.service';
import { JobSectionsService } from '../job-section/job-sections.service';
import { OrderItemsService } from '../order-items/order-items.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { StockService } from '../stock/stock.service';
import { TourStopsService } from '../tour-stop/tour-stops.service';
import { TourService } from '../tour/tour.service';
import { WorktypesZivadOervice } from '../worktypes/worktypes-zivad-oervice';
import { PlaceholderParserService } from './placeholder-parser.service';

/**
 * Writes the `kez/` prefix itself, so callers pass the bare type name.
 */
const id = (objRef: string, kezId: number) => ({ objRef: `kez/${objRef}`, kezId });
/**
 * Has no offset and is therefore read as local time, so the expected clock times hold in whatever
 * zone the tests run.
 */
const FRIDAY = '2027-01-01T10:15:00';

/**
 * The customer number is derived from the id, 11 giving 61 and 12 giving 62, which is what the
 * list of customer ids is compared with.
 */
const site = (number: number, label: string) =>
  Branch.fromDto({ id: number, label, customerid: number + 50, location: { id: 1, label: '' } });
/**
 * The record is spread last, so it may also replace the label.
 */
const job = (number: number, record: object = {}) =>
  Servicejob.fromDto({ id: number, label: `Job ${number}`, ...record });
/**
 * Without a parent the section is a root; `jobsection.full` climbs this link, from 42 to 41.
 */
const section = (number: number, level: 1 | 2, parent?: number) =>
  JobSection.fromDto({
    id: number,
    label: `Section ${number}`,
    level: `LEVEL_${level}`,
    servicejob: { id: 1, label: '' },
    parentjobsection: parent ? { id: parent, label: '' } : undefined,
  });

/**
 * Places a job on the tour and at the stop that `state` names; without both links the lists and
 * weights of the current stop and tour would miss it.
 */
const atStop = (record: object) => ({
  tour: { id: 5, label: '' },
  tourstop: { id: 6, label: '' },
  ...record,
});
/**
 * The second job has no accounting number and a branch that is not among the loaded ones. It
 * should leave a gap in the lists, as in "A1,,A3" and "61,,62", and not shift the values after it.
 */
const JOBS = [
  job(
    1,
    atStop({
      name: '',
      accountingnumber: 'A1',
      weightkilos: 1234.5,
      zero: 0,
      contact: { id: 3, label: 'Ann' },
      branch: { id: 11, label: 'North' },
      recipientbranch: { id: 12, label: 'South' },
    }),
  ),
  job(2, atStop({ branch: { id: 99, label: 'Unknown' } })),
  job(3, atStop({ accountingnumber: 'A3', branch: { id: 12, label: 'South' }, secondaryemail: 'a@b.c' })),
];
/**
 * Assigned to a branch, so `#dtexternalassignee` yields 12 while `#dtassignee` has to stay
 * undefined. It has only the second of the two ids, the one that `#dtlid` reads.
 */
const TICKET = Object.assign(new KEZObject(undefined, 4, 'Leak', 'kez/DeficiencyTicket'), {
  assigneeObjRef: 'kez/Branch',
  assignee: new KEZObject(12, undefined, 'South', 'kez/Branch'),
  databag: { title: 'Leak' },
});

let backend: Backend;
let device: DayDevice;
let parser: PlaceholderParserService;
let state: ClientState;

// The back end and the device are made once for all tests; what a test could change is set up
// again in `beforeEach`.
beforeAll(async () => {
  backend = await startBackend();
  // Weights and tickets come from fixed answers: the one order item weighs 12345.5, which is
  // rounded to 12346 and written as "12.346".
  device = new DayDevice(backend, [
    {
      provide: DeficiencyTicketsService,
      useValue: { deficiencyTickets$: NEVER, getDeficiencyTicketById: () => TICKET },
    },
    {
      provide: OrderItemsService,
      useValue: { getOrderItemsByTourId: () => [{ getCurrentWeight: () => 12345.5 }] },
    },
    { provide: CargoItemsService, useValue: { getNotAssignedCargoItemByTourId: () => [] } },
    { provide: CargoItemTypesService, useValue: {} },
    { provide: StockService, useValue: { getCorrectionWeight: () => 0 } },
  ]);
});

afterAll(() => backend.close());

// The clock is set first because the job mappings below are planned relative to `Date.now()`, and
// the restart comes before the first service is fetched, so that parser and data share one
// injector.
beforeEach(async () => {
  // Only `Date` is replaced: timers keep running, so code that waits for one while the device
  // starts does not hang.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(FRIDAY) });
  device.restart();
  parser = TestBed.inject(PlaceholderParserService);
  (await device.get(AppParameterZivadOervice)).appParameters$.next(
    new AppParameter({ empfullname: 'Ann Lee' }),
  );
  TestBed.inject(ServicejobsService).servicejobs$.next(JOBS);
  TestBed.inject(BranchesService).branches$.next([site(11, 'North'), site(12, 'South')]);
  TestBed.inject(CarsService).cars$.next(
    [7, 8].map((number) => Car.fromDto({ id: number, label: `Car ${number}` })),
  );
  // The tour has car 7 while the state remembers car 8 as last used, which tells `#car.label` and
  // `#lastusedcarid` apart.
  TestBed.inject(TourService).tours$.next([
    Tour.fromDto({ id: 5, label: 'Tour', car: { id: 7, label: '' } }),
  ]);
  TestBed.inject(TourStopsService).tourStops$.next([
    TourStop.fromDto({ id: 6, label: '', tour: { id: 5, label: '' } }),
  ]);
  TestBed.inject(EmployeeService).me$.next(Employee.fromDto({ id: 21, label: 'Ann', name: 'Ann' }));
  (await device.get(WorktypesZivadOervice)).worktypes$.next([
    Worktype.fromDto({ id: 31, label: 'Repair', shortname: 'REP' }),
  ]);
  // Both jobs have the same work type, but the second is planned 24 hours later (86,400,000 ms).
  // Hence `#rpi_wtlabel` gives "REP" for job 1 and nothing for job 2.
  TestBed.inject(EmpJobMappingsService).empJobMappings$.next([
    {
      jobid: id('ServiceJob', 1),
      empids: [],
      borrowedEmps: [],
      lentEmps: [],
      plannedfromts: Date.now(),
      worktypeid: 31,
    },
    {
      jobid: id('ServiceJob', 2),
      empids: [],
      borrowedEmps: [],
      lentEmps: [],
      plannedfromts: Date.now() + 86_400_000,
      worktypeid: 31,
    },
  ]);
  state = new ClientState({
    serviceJobId: id('ServiceJob', 1),
    tourStopId: id('TourStop', 6),
    jobSectionId: id('JobSection', 42),
    deficiencyTicketId: id('DeficiencyTicket', 4),
    lastUsedCarId: id('Car', 8),
  });
  state.tourId = id('Tour', 5);
  // The service is given this very object, so a test may set a target on `state` afterwards and
  // the parser sees it.
  TestBed.inject(ClientStateService).theState.next(state);
  // Section 42 is the current one and lies on level 2 below 41, so levels 3 and up have no
  // section.
  TestBed.inject(JobSectionsService).allJobSections$.next([section(41, 1), section(42, 2, 41)]);
});

// Gives the real clock back, so the fixed date does not leak into later tests.
afterEach(() => vi.useRealTimers());

// The days are picked at the edges of the ISO week: 1 January 2027 is a Friday and still in week
// 53 of 2026, while 30 December 2024 is a Monday and already in week 1 of 2025. For `#curWeek` the
// expected day is the last one of the previous month, here 28 February. From Friday 7 March the
// next working day is Monday the 10th, at the same time of day.
it.each([
  ['2027-01-01T10:15', '#curDate', '01.01.2027'],
  ['2027-01-01T10:15', '#curDateTime', '01.01.2027 10:15'],
  ['2027-01-01T10:15', '#curTime', '10:15'],
  ['2027-01-01T10:15', '#curYear', '2026'],
  ['2027-01-01T10:15', '#numberOfCurWeek', '53'],
  ['2024-12-30T10:15', '#curYear', '2025'],
  ['2024-12-30T10:15', '#numberOfCurWeek', '1'],
  ['2025-03-05T10:15', '#curMonth', new Date('2025-03-01T00:00').toISOString()],
  ['2025-03-05T10:15', '#curWeek', new Date('2025-02-28T00:00').toISOString()],
  ['2025-03-05T10:15', '#startOfWeek', new Date('2025-03-03T00:00').getTime()],
  ['2025-03-05T10:15', '#endOfWeek', new Date('2025-03-09T23:59:59.999').getTime()],
  ['2025-03-07T10:15', '#nextWorkDayDate', new Date('2025-03-10T10:15').getTime()],
])('at %s reads %s as %s', (now, placeholder, expected) => {
  // Replaces the date that `beforeEach` has set; nothing read here depends on the records of the
  // day.
  vi.setSystemTime(new Date(now));
  expect(parser.parseValue(placeholder)).toBe(expected);
});

// The table tells undefined from empty text: an unknown single word gives undefined, an unknown
// path an empty text. A doubled `#` is an escape that is cut off, with the rest returned unread,
// so "###a" becomes "#a". Names such as `constructor` or `getKezId` must not reach inherited
// members or methods.
it.each<[string, unknown]>([
  ['#appowneremp', 'Ann Lee'],
  ['#appownerempid', 21],
  ['#lastusedcarid', 8],
  ['#lastusedtrailerid', undefined],
  ['#localaffectedjobaccnrlist', 'A1,,A3'],
  ['#readablelocalaffectedjobaccnrlist', 'A1, , A3'],
  ['#localaffectedjobsecondaryemaillist', ',,a@b.c'],
  ['#localaffectedbranchcustomeridlist', '61,,62'],
  ['#openstops', '1'],
  ['#currentweight', '12.346'],
  ['#openjobsweight', '1234.50'],
  ['#dtassignee', undefined],
  ['#dtexternalassignee', 12],
  ['#dtlid', 4],
  ['#dtdatabag', '{"title":"Leak"}'],
  ['#rpi_wtlabel', 'REP'],
  ['#rpi_other', ''],
  ['##', ''],
  ['##a #b.c', 'a #b.c'],
  ['###a', '#a'],
  ['#form.REP.remark', '#form.REP.remark'],
  ['#unknown', undefined],
  ['#constructor', undefined],
  ['unknown', 'unknown'],
  ['#jobsection.current', 'Section 42'],
  ['#jobsection.full', 'Section 41 | Section 42'],
  ['#jobsection.level1', 'Section 41'],
  ['#jobsection.level3', ''],
  ['#jobsection.upto_level1', 'Section 41'],
  ['#jobsection.upto_level3', 'Section 41 | Section 42'],
  ['#jobsection.level5', ''],
  ['#servicejob.id', 1],
  ['#servicejob.leadingBranch', 'South'],
  ['#servicejob.contact', 'Ann'],
  ['#servicejob.zero', ''],
  ['#servicejob.unknown', ''],
  ['#servicejob.getKezId', ''],
  ['#servicejob.constructor', ''],
  ['#servicejob.branch.name', ''],
  ['#branch.label', 'South'],
  ['#car.label', 'Car 7'],
  ['#unknown.label', ''],
])('reads %s as %s', (placeholder, expected) => {
  // `toBe` also compares the type, so 21 and "21" are different results: ids stay numbers, while
  // counts and weights are texts.
  expect(parser.parseValue(placeholder)).toBe(expected);
});

// A word that is no member of the object comes back unchanged, and that includes inherited names
// such as `toString`. A zero is read as empty text.
it('reads plain words as members of the given object', () => {
  const [first, second] = JOBS;
  const read = (word: string) => parser.parseValue(word, first);
  expect([read('name'), read('zero'), read('contact'), read('id')]).toEqual(['', '', 'Ann', 1]);
  expect([read('toString'), read('__proto__')]).toEqual(['toString', '__proto__']);
  // The given job takes the place of the current one: job 2 is planned for tomorrow and has no
  // label today, although job 1 has.
  expect(parser.parseValue('#rpi_wtlabel', second)).toBe('');
});

// The jobs of the stop decide first: "1_2" leads to job 1 and its recipient branch South. If job
// 77 is not known, the first listed branch counts, so "11_12" gives North, and without such a list
// the stop itself is read. Job 2 is known but its branch 99 is not, so the word comes back as it
// was.
it.each([
  [{ sjidlist: '1_2', branchidlist: '11' }, 'South'],
  [{ sjidlist: '77', branchidlist: '11_12' }, 'North'],
  [{ sjidlist: '77' }, 'The stop'],
  [{ sjidlist: '', branchidlist: '11' }, 'The stop'],
  [{ sjidlist: '2' }, 'label'],
])('reads those of a stop %j from the site of its jobs', (record, expected) => {
  const stop = TourStop.fromDto({ id: 6, label: 'The stop', ...record });
  expect(parser.parseValue('label', stop)).toBe(expected);
});

// Each step adds a target without removing the earlier one, which shows the precedence: job before
// branch before place. The unknown job 99 still wins over branch 11 and gives no name; there is no
// falling back.
it('names where the user travels to', () => {
  expect(parser.parseValue('#destinationname')).toBe('');
  state.targetPlace = { placeType: PlaceType.EMP_HOME };
  expect(parser.parseValue('#destinationname')).toBe('Wohnort');
  state.targetBranchId = id('Branch', 11);
  expect(parser.parseValue('#destinationname')).toBe('North');
  state.targetServiceJobId = id('ServiceJob', 99);
  expect(parser.parseValue('#destinationname')).toBe('');
});

// The new state has no ids at all. Placeholders that build a text must then give an empty one and
// not throw, while a plain id stays undefined.
it('has values without a current object', () => {
  TestBed.inject(ClientStateService).theState.next(new ClientState());
  const texts = [
    '#openstops',
    '#currentweight',
    '#openjobsweight',
    '#localaffectedjobaccnrlist',
    '#rpi_wtlabel',
  ];
  const paths = ['#jobsection.full', '#servicejob.label', '#branch.label', '#car.label'];
  // Reads single words and paths alike, since both kinds end up as empty text here.
  for (const placeholder of [...texts, ...paths]) expect(parser.parseValue(placeholder)).toBe('');
  expect(parser.parseValue('#lastusedcarid')).toBeUndefined();
});

// A static value is passed on unread, even if it looks like a placeholder. A dynamic one is read
// from the current object of the type in `objRef`: the job gives "Job 1", whereas for `kez/Tour`
// the word itself comes back. A value with `#` finds its own object, so `#car.label` works under
// `kez/Tour` too.
it('resolves the parameters of a menu entry', () => {
  const entry: MenuEntry = {
    kind: 'menuitem',
    label: {
      text: 'JOB',
      params: [
        { key: 'kind', type: 'static', value: '#curDate' },
        { key: 'job', type: 'dynamic', value: 'label', objRef: 'kez/ServiceJob' },
        { key: 'tour', type: 'dynamic', value: 'label', objRef: 'kez/Tour' },
        { key: 'car', type: 'dynamic', value: '#car.label', objRef: 'kez/Tour' },
      ],
    },
  };
  expect(parser.parseMenuParams(entry)).toEqual({
    kind: '#curDate',
    job: 'Job 1',
    tour: 'label',
    car: 'Car 7',
  });
  // Entries of another kind and entries without a label yield an empty object, so callers can use
  // the result without a check.
  expect(parser.parseMenuParams({ ...entry, kind: 'objectmenu' })).toEqual({});
  expect(parser.parseMenuParams({ kind: 'menuitem' })).toEqual({});
});
