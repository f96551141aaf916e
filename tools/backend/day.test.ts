/*
 * Plays the working day of a device against a running backend and checks what the next download
 * makes of it. Each test starts its own backend, so bookings of one do not reach another. Within a
 * test the order of the reports matters, as later ones build on the state that earlier ones left.
 * The assertions are the strict ones: an amount that comes back as text instead of a number fails.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';

import { FORM } from './data/forms.ts';
import { JOB } from './data/jobs.ts';
import { TOUR } from './data/tours.ts';
import type { JsonObject } from './endpoint.ts';
import { DEVICE_TOKEN, start, TestDevice } from './test-client.ts';

const DOWNLOAD = 'synctourjobswithbranches';
/**
 * The device's own key for a job that it creates before it knows the backend's number for it.
 */
const KEY = 'app-1';
/**
 * Names the same job twice, as sjobid and as a pair of objId and objRef, so one helper suits all
 * the reports that use it.
 */
const onJob = (id: number) => ({ sjobid: id, objId: id, objRef: 'kez/ServiceJob' });

/**
 * Downloads at each call and returns a snapshot; after a further report it has to be called again.
 */
async function jobs(device: TestDevice): Promise<Map<unknown, JsonObject>> {
  return new Map((await device.list(DOWNLOAD, 'jobs')).map((job) => [job.id, job]));
}

/**
 * `more` comes last and can replace any field. The send helpers below depend on this: they build
 * an empty form and then put in options of their own.
 */
function form(id: number, formdata: JsonObject, more: JsonObject = {}): JsonObject {
  return { dynformid: id, tourkezid: TOUR.delivery, options: { rawData: { formdata } }, ...more };
}

test('jobs are at the next download what the reports made of them', async () => {
  const device = await TestDevice.of(await start());
  await device.report('startofwork', { next_sjobid: { kezId: JOB.heating } });
  // Finishes one job and starts the next in a single report, hence the expected status 40 for
  // heating.
  await device.report('changeofservicejob', {
    ...onJob(JOB.heating),
    sjobfinish: true,
    next_sjobid: { kezId: JOB.ventilation },
  });
  await device.report('startofpause', onJob(JOB.ventilation));
  await device.report('endofpause', onJob(JOB.ventilation));
  // There is no sjobfinish here, so the job ends with 31 and not with 40 like the heating job.
  await device.report('endofservicejob', onJob(JOB.ventilation));
  await device.report('jobcreation', { accnumber: KEY, name: 'Pumpe', branchid: 1003 });
  await device.report('traveldepart', {});
  // The job is addressed by its key alone, since the device has not seen a number for it yet.
  await device.report('travelarrive', { sjobkey: KEY, skey: KEY, objRef: 'kez/ServiceJob' });
  // Takes the job out of the device's download; the search further down has to find it again.
  await device.report('unassignservicejob', onJob(JOB.cooling));
  await device.report('updateposition', {
    objid: JOB.bathrooms,
    objref: 'kez/ServiceJob',
    lat: 47.5,
    long: 7.5,
  });
  // The numbers travel as one text with commas. Jobs that were not delivered are also expected to
  // be done, with status 40.
  await device.report('tourjobend', { jobidstr: '5102,5103', notdelivered: true });
  await device.report('reorderstops', { sjoblist: [{ id: 5104, ordernumber: 9 }] });
  // The decimal comma is deliberate: "148,5" has to be booked as the number 148.5.
  await device.report('paymentreceipt', { objid: 5101, amount: '148,5', ref: 'R' });
  await device.report('tourend', { currenttourid: TOUR.delivery });

  // One download after all reports serves the checks on jobs below, so they see the end state and
  // no steps in between.
  const after = await jobs(device);
  // A job that is absent from the download gives undefined, which is the expected result for the
  // unassigned cooling job.
  const status = (id: number) => after.get(id)?.status;
  assert.deepEqual([JOB.heating, JOB.ventilation, JOB.cooling, 5101, 5102, 5103].map(status), [
    40,
    31,
    undefined,
    15,
    40,
    40,
  ]);
  // Searched by the device's key, because the number is given by the backend. The check below only
  // asks that it is positive.
  const created = [...after.values()].find((job) => job.appaccountingnumber === KEY);
  assert.deepEqual([created?.status, created?.name, Number(created?.id) > 0], [30, 'Pumpe', true]);
  assert.equal(after.get(JOB.bathrooms)?.validlatitude, 47.5);
  assert.deepEqual([after.get(5104)?.tourordernumber, after.get(5101)?.paidamtcard], [9, 148.5]);
  const [tour] = await device.list(DOWNLOAD, 'tours');
  assert.deepEqual([tour?.id, tour?.status, tour?.cardPaymentDone], [TOUR.delivery, 40, true]);

  // The search word is in lower case although the name has a capital, so the search must ignore
  // case.
  const [found] = await device.list('query', 'jobs', { jobsearch: 'kühlraum', searchblanksj: true });
  assert.equal(found?.id, JOB.cooling);
  // The answer only tells the device to synchronise its jobs; the job itself comes with the
  // download that follows, again with status 15.
  assert.deepEqual(await device.ask('jobassign', { jobid: JOB.cooling }), { action: 'snc_jobs' });
  assert.equal((await jobs(device)).get(JOB.cooling)?.status, 15);
});

test('goods are booked once, however often their form arrives', async () => {
  const device = await TestDevice.of(await start());
  // A form part is announced by a flag, and the field with the same name plus "_key" says where
  // its rows are: here the checklist rows are under "items" and the cargo rows under "cargo". Some
  // amounts are text and some are numbers, and both must be understood.
  const checklist = form(FORM.deliveryNote, {
    formpi_orderitems_checklist: true,
    formpi_orderitems_checklist_key: 'items',
    items: [{ orderitems: [{ posidx: '10', amtdlv: '2,5' }] }],
    formpi_assigncargoitems: true,
    formpi_assigncargoitems_key: 'cargo',
    cargo: [
      { id: 9101, extid: 'RB', amtassign: 3, amtreturn: '1', assignedsjobid: 5101 },
      { extid: 'WK', amtreturn: 2, assignedsjobid: 5101 },
    ],
  });
  // Sells 2 from position 190. The sale becomes a position of its own under the number that the
  // device made up, app10001.
  const sale = form(FORM.drivingSale, {
    formpi_drivingsales: true,
    formpi_drivingsales_key: 'sales',
    sales: [{ posidx: '190', drivingsale: 2, newPosidx: 'app10001', assignedsjobid: 5101 }],
  });
  const first = await device.report('dynform', { ...checklist, actionkey: 'a' });
  // The same actionkey marks a repeated sending, which must get the very same answer.
  assert.deepEqual(await device.report('dynform', { ...checklist, actionkey: 'a' }), first);
  const { acid, acukey } = first;
  // This time the form is recognised by the acid and acukey of the first answer, without an
  // actionkey.
  assert.equal((await device.report('dynform', { ...checklist, acid, acukey })).acid, acid);
  await device.report('dynform', sale);

  // Taken before the move, so that the count afterwards can be compared with it.
  const stops = await device.list(DOWNLOAD, 'tourStops');
  // The rows of this part are sent as JSON text inside the form, not as an array.
  const move = JSON.stringify([{ targetTourId: TOUR.liestal, sjobIdList: '5105,5106' }]);
  await device.report(
    'dynform',
    form(FORM.moveToTour, { formpi_move_to_tour: true, formpi_move_to_tour_key: 'tour', tour: move }),
  );

  // The one whose jobs have all gone to a colleague.
  assert.equal((await device.list(DOWNLOAD, 'tourStops')).length, stops.length - 1);
  assert.equal((await jobs(device)).has(5105), false);
  const items = new Map((await device.list(DOWNLOAD, 'orderitems')).map((item) => [item.posidx, item]));
  assert.equal(items.has('80'), false);
  assert.equal(items.get('10')?.amtdlv, 2.5);
  // Selling 2 leaves 3. The next test sells 1 in the end and expects 4, so sold and remaining
  // amounts add up to 5 in both.
  assert.equal(items.get('190')?.amtord, 3);
  const sold = items.get('app10001');
  assert.deepEqual([sold?.amtdlv, sold?.material], [2, items.get('190')?.material]);
  const cargo = await device.list(DOWNLOAD, 'cargoitems');
  // Cargo without a job is what is still on the vehicle; cargo with a job is at a customer. The
  // checklist has arrived three times by now, and a second booking would shift these amounts.
  const onVehicle = cargo.filter(({ servicejob }) => !servicejob);
  assert.deepEqual(
    onVehicle.map(({ extid, amtopen }) => [extid, amtopen]),
    [
      ['RB', 6],
      ['EP', 4],
      ['WK', 2],
    ],
  );
  assert.deepEqual(
    cargo.filter(({ amtdlv }) => amtdlv).map(({ amtdlv, amtreturn }) => [amtdlv, amtreturn]),
    [[3, 1]],
  );
});

test('a form that comes again books what has changed', async () => {
  const device = await TestDevice.of(await start());
  // `rows` replaces parts of the standard form. The options come after `more`, so a caller cannot
  // replace them by accident.
  const send = async (rows: object, more: JsonObject = {}) => {
    const formdata = {
      formpi_orderitems_checklist: true,
      formpi_orderitems_checklist_key: 'items',
      items: [{ orderitems: [{ posidx: '10', amtdlv: 3 }] }],
      formpi_drivingsales: true,
      formpi_drivingsales_key: 'sales',
      sales: [{ posidx: '190', drivingsale: 2, newPosidx: 'app10001', assignedsjobid: 5101 }],
      ...rows,
    };
    // The creation time is the same for every sending. It is what ties the second one, which has
    // no acid, to the first.
    const options = { rawData: { formCreatedTs: 1767250800000, formdata } };
    return device.report('dynform', { ...form(FORM.drivingSale, {}), ...more, options });
  };
  const amounts = async () => {
    const items = await device.list(DOWNLOAD, 'orderitems');
    const of = (posidx: string) => items.find((item) => item.posidx === posidx);
    return [of('10')?.amtdlv, of('190')?.amtord, of('app10001')?.amtdlv];
  };
  const { acid, acukey } = await send({});
  // For the second customer of the stop.
  await send({});
  // Still the amounts of a single booking after two sendings: 3 delivered, 3 left of position 190
  // and 2 sold.
  assert.deepEqual(await amounts(), [3, 3, 2]);
  const sales = [{ posidx: '190', drivingsale: 1, newPosidx: 'app10001', assignedsjobid: 5101 }];
  // The changed form replaces its earlier booking instead of adding to it. Without its row
  // position 10 falls from 3 to 0, and with 1 sold instead of 2 position 190 rises from 3 to 4.
  await send({ items: [], sales }, { acid, acukey });
  assert.deepEqual(await amounts(), [0, 4, 1]);
});

test('load carriers belong to the form that handed them over', async () => {
  const device = await TestDevice.of(await start());
  // Here the creation time is a parameter, because it tells two forms apart that are otherwise
  // alike.
  const send = async (formCreatedTs: number, amtassign: number, more: JsonObject = {}) => {
    const cargo = [{ extid: 'WK', amtassign, assignedsjobid: 5101 }];
    const formdata = { formpi_assigncargoitems: true, formpi_assigncargoitems_key: 'cargo', cargo };
    const options = { rawData: { formCreatedTs, formdata } };
    return device.report('dynform', { ...form(FORM.deliveryNote, {}), ...more, options });
  };
  const atCustomer = async () =>
    (await device.list(DOWNLOAD, 'cargoitems'))
      .filter(({ extid, servicejob }) => extid === 'WK' && servicejob)
      .map(({ amtdlv, amtreturn, amtopen }) => [amtdlv, amtreturn, amtopen]);
  const { acid, acukey } = await send(1, 2);
  await send(2, 4);
  // Corrects the first form from 2 to 3. The 4 of the second form must stay, which is why two rows
  // are expected and not one total.
  await send(1, 3, { acid, acukey });
  assert.deepEqual(await atCustomer(), [
    [3, 0, 0],
    [4, 0, 0],
  ]);

  // The device has not heard of their numbers.
  const jobs = [
    { cargoitems: [1, 2].map((amtreturn) => ({ jobid: 5101, extid: 'WK', amtreturn, newamtopen: 2 })) },
  ];
  await device.report(
    'dynform',
    form(FORM.cargoPerJob, { formpi_jobgroupcargoitems: true, formpi_jobgroupcargoitems_key: 'jobs', jobs }),
  );
  // Both returned rows name the same job and the same extid, so they are dealt out in order: the
  // first return of 1 goes to the first row, the return of 2 to the second.
  assert.deepEqual(await atCustomer(), [
    [3, 1, 2],
    [4, 2, 2],
  ]);
});

test('cash pays what the card has left open', async () => {
  const device = await TestDevice.of(await start());
  // The cash comes as one sum without a job and is spread over what is open: 60 - 40.1 = 19.9,
  // then 20 - 20 = 0, then 12.5, together 32.4.
  const payment = [
    { jobid: 5102, topayamt: 60, paidcard: 40.1 },
    { jobid: 5101, topayamt: 20, paidcard: 20 },
    { jobid: 5103, topayamt: 12.5 },
    { sumpaidcash: 32.4 },
  ];
  await device.report(
    'dynform',
    form(FORM.drivingSale, { formpi_payment: true, formpi_payment_key: 'payment', payment }),
  );
  const after = await jobs(device);
  // Compared exactly, so a rounding remainder in 19.9 would fail.
  assert.deepEqual(
    [5102, 5101, 5103].map((id) => after.get(id)?.paidamtcash),
    [19.9, 0, 12.5],
  );
});

test('what a device made comes back with a number and with the ones it had there', async () => {
  const device = await TestDevice.of(await start());
  const sjoblist = String(JOB.heating);
  // The pin is sent as JSON text. Its secondaryId 3 is the device's own number, by which the
  // ticket and the photo below refer to it, so the pin has to be reported first.
  await device.report('pincreate', {
    pin: JSON.stringify({ id: { secondaryId: 3 }, extFileId: 7001, pinTypeId: 1, page: 2, name: 'Riss' }),
  });
  await device.report('dynform', {
    ...form(FORM.ticket, {
      ...{ title: 'Riss', kind: 'DEFECT', due: '24.12.2026', assignee: 12 },
      entitycreatedlocaldeviceid: 8,
    }),
    ...onJob(JOB.heating),
    secondaryPinId: 3,
  });
  const image = Buffer.from('a photo');
  await device.report('photodoc', {
    ...onJob(JOB.heating),
    image: image.toString('base64'),
    tagId: 12,
    secondaryPinId: 3,
  });
  await device.report('tagnotpossible', { tagId: 14, ownerId: JOB.heating, ownerRef: 'kez/ServiceJob' });
  await device.report('dynform', {
    ...form(FORM.serviceReport, { work: 'Pumpe getauscht' }),
    ...onJob(JOB.heating),
    id: '5001anna1_0',
  });

  // New records are expected at the end of the list, hence at(-1) here and for the tickets.
  const pin = (await device.list('syncpins', undefined, { sjoblist })).at(-1);
  const ticket = (await device.list('syncdeficiencytickets', 'deficiencytickets', { sjoblist })).at(-1);
  assert.deepEqual([pin?.entitycreatedlocaldeviceid, pin?.page], [3, 2]);
  // The device token comes back as a number, and the ticket now points to the pin by the backend's
  // id instead of the device's 3.
  assert.deepEqual(
    [ticket?.entitycreateddevicetoken, ticket?.entitycreatedlocaldeviceid, ticket?.extcode, ticket?.pin],
    [Number(DEVICE_TOKEN), 8, 'DEFECT', { id: pin?.id, label: 'Riss' }],
  );
  // An empty assignee removes the person, while fields that the form does not mention must stay as
  // they were.
  await device.report('dynform', {
    ...form(FORM.ticketChange, { ticket: ticket?.id, description: 'Innen', status: 20, assignee: '' }),
    ...onJob(JOB.heating),
  });
  const changed = (await device.list('syncdeficiencytickets', 'deficiencytickets', { sjoblist })).at(-1);
  const { assignee, assigneeobjref: _, ...others } = ticket ?? {};
  // Without an assignee beforehand, the comparison below would not prove that one was removed.
  assert.ok(assignee);
  assert.deepEqual(changed, { ...others, description: 'Innen', status: 20 });
  await device.report('finishdeficiencyticket', { dtid: ticket?.id });
  const tickets = await device.list('syncdeficiencytickets', 'deficiencytickets', { sjoblist });
  assert.equal(tickets.at(-1)?.status, 40);

  const files = await device.list('syncextfiles');
  // The references come from separate downloads and are different objects, so they are compared by
  // their JSON text.
  const photo = files.find(({ pin: at }) => JSON.stringify(at) === JSON.stringify(ticket?.pin));
  assert.deepEqual(await device.download(photo?.id), image);
  const report = files.find(({ extfileid }) => extfileid === '5001anna1_0_pdf');
  // Latin-1 turns each byte into one character, which makes the binary PDF searchable; [^]* also
  // runs across line breaks.
  assert.match((await device.download(report?.id)).toString('latin1'), /^%PDF[^]*Pumpe getauscht/);
  const states = await device.list('synctagstates', undefined, { sjoblist });
  // The photo counts for tag 12, and the report that it was not possible sets the mark on tag 14.
  assert.deepEqual(
    states.map((state) => [state.tagtemplateelementid, state.counter, state.notpossible]),
    [
      [11, 2, false],
      [13, 1, false],
      [12, 1, false],
      [14, 1, true],
    ],
  );
});

test('every reference of the job download leads to a record, also in a big company', async () => {
  const backend = await start({ jobs: 500, orderItems: 3000, articles: 1000 });
  const device = await TestDevice.of(backend);
  const ids = async (member: string) => new Set((await device.list(DOWNLOAD, member)).map(({ id }) => id));
  // Maps the name of a reference field to the ids it may point to. Several fields share a set, and
  // articles and branches are taken from the backend's own company data.
  const known: Record<string, Set<unknown>> = {
    tour: await ids('tours'),
    tourstop: await ids('tourStops'),
    servicejob: await ids('jobs'),
    billofquantities: await ids('billofquantities'),
    billofquantitiestemplatevalid: await ids('billofquantities'),
    tagtemplate: await ids('tagtemplates'),
    tagtemplatevalid: await ids('tagtemplates'),
    parent: await ids('tagtemplateselements'),
    material: new Set(backend.company.articles.list.map(({ id }) => id)),
    branch: new Set(backend.company.branches.map(({ id }) => id)),
  };
  // Makes sure that the big company really arrives in full before the loops go through it.
  assert.deepEqual([known.servicejob?.size, (await ids('orderitems')).size], [500, 3000]);
  for (const member of ['jobs', 'tourStops', 'orderitems', 'cargoitems', 'billofquantitiespositions']) {
    for (const record of await device.list(DOWNLOAD, member)) {
      for (const [name, targets] of Object.entries(known)) {
        const target = record[name] as JsonObject | undefined;
        // A reference that is absent is fine; only one that is present must lead somewhere. The
        // message names the record and the field.
        if (target) assert(targets.has(target.id), `${member} ${String(record.id)}: ${name}`);
      }
    }
  }
});

test('articles come once, then only what changed', async () => {
  const pageSize = 50;
  const backend = await start({ pageSize });
  const device = await TestDevice.of(backend);
  // Taken before the two changes, so that both count as later than the last synchronisation.
  const lastSyncTstamp = Date.now();
  const { articles } = backend.company;
  const [article] = articles.list;
  assert(article);
  articles.save({ ...article, label: 'Neu' });
  articles.delete(8002);
  const change = await device.ask('v2/syncmaterial', { lastSyncTstamp });
  assert.partialDeepStrictEqual(change, {
    materials: [{ id: article.id, label: 'Neu' }],
    deletedIds: [8002],
  });
  const firstPage = await device.list('v2/syncmaterial', 'materials');
  // The last entry of the page is no article but the marker for the next page, so 50 articles are
  // compared and the marker is checked on its own.
  assert.deepEqual(
    firstPage.slice(0, -1).map(({ id }) => id),
    articles.list.slice(0, pageSize).map(({ id }) => id),
  );
  assert(firstPage.at(-1)?.['#nextid']);
  // One millisecond ahead, so that changes made in this very millisecond are not later than the
  // given time.
  assert.partialDeepStrictEqual(await device.ask('v2/syncmaterial', { lastSyncTstamp: Date.now() + 1 }), {
    materials: [],
    deletedIds: [],
  });
});
