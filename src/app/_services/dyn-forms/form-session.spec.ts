import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { AbstractFormField } from '../form-engine/abstract-form-field';
import { AddedRowsFormField } from '../form-engine/added-rows-form-field';
import { DynFormStateKeys } from '../form-engine/dyn-form-state';
import { AppParameter } from '../../_model/app-parameter';
import type { DynForm } from '../../_model/dyn-form';
import type { Databag, KEZObject } from '../../_model/kez-object';
import type { RemoteAction } from '../../_model/remote-action';
import { Servicejob } from '../../_model/servicejob';
import { CargoItemType } from '../../_model/cargo-item-type';
import { DeficiencyTicket } from '../../_model/deficiency-ticket';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { BadgesZivadOervice } from '../badges/badges-zivad-oervice';
import { CargoItemTypesService } from '../cargo-item-types/cargo-item-types.service';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { CredentialsService } from '../credentials/credentials.service';
import { DataTasksService } from '../data-tasks/data-tasks.service';
import { DeficiencyTicketsZivadOervice } from '../deficiency-ticket/deficiency-tickets-zivad-oervice';
import { DeficiencyTicketsModule } from '../deficiency-ticket/deficiency-tickets.module';
import { FileManagerService } from '../file-manager/file-manager.service';
import type { InitializeAware } from '../initialize/initialize-aware';
import type { DbTarget } from '../persistence/db-target';
import { PostProcessorModule } from '../post-processors/post-processor.module';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { DynFormDataDaoService } from './dyn-form-data-dao.service';
import { DynFormsZivadOervice } from './dyn-forms-zivad-oervice';
import { FormPeriod } from './form-period';
import { FormOptions, parseDataTask } from './form-session';
import { FormSessions } from './form-sessions';

const JOB_REF = 'kez/ServiceJob';
const VISIT = `<form targetRef="kez/ServiceJob" longLabelExtraFormDataPath="remark">
  <field name="remark" type="text" required="true"/>
  <field name="done" type="text" bindTo="#jobfinished"/>
  <field name="number" type="text" isManualNextNumberRangeValue="true"/>
  <postprocessors><postprocessor type="updatemodelobject">
    <param name="additionalinfotext" associatedfield="remark"/><param name="name" associatedfield="number"/>
  </postprocessor></postprocessors></form>`;

let backend: Backend;
let device: DayDevice;
let forms: DynFormsZivadOervice;
let jobs: ServicejobsZivadOervice;
let sent: Partial<RemoteAction>[];
let send: (action: RemoteAction, within?: DbTarget) => Promise<unknown>;
const cargoItemTypes$ = { value: [] as CargoItemType[] };
const getDataTask = vi.fn<DataTasksService['getDataTask']>();

beforeAll(async () => {
  backend = await startBackend();
});
afterAll(() => backend.close());

async function start(): Promise<void> {
  device.restart();
  forms = await device.get(DynFormsZivadOervice);
  jobs = await device.get(ServicejobsZivadOervice);
  const others = [BadgesZivadOervice, GeneralClientStateService];
  await Promise.all(others.map((type) => device.get<InitializeAware>(type)));
  TestBed.inject(CredentialsService).credentials$.next({ username: 'anna' });
}

const keep = async ({ lateData: _late, ...stored }: RemoteAction) => void sent.push(structuredClone(stored));

beforeEach(async () => {
  sent = [];
  send = keep;
  getDataTask.mockReset();
  device = new DayDevice(backend, [
    importProvidersFrom(DeficiencyTicketsModule, PostProcessorModule),
    { provide: DataTasksService, useValue: { getDataTask } },
    { provide: CargoItemTypesService, useValue: { cargoItemTypes$ } },
    {
      provide: RemoteActionService,
      useValue: { sendRemoteAction: (action: RemoteAction, within?: DbTarget) => send(action, within) },
    },
  ]);
  await start();
  await jobs.receiveServicejobs([{ id: 500, label: 'J500', accountingnumber: 'A1' }], []);
});

function definition(xml: string): DynForm {
  const [form] = forms.dynForms$.value.filter(({ formdata }) => formdata === xml);
  if (!form) throw new Error('The device has no such form');
  return form.copy();
}

async function open(xml: string, options: Partial<FormOptions> = {}) {
  if (!forms.dynForms$.value.some(({ formdata }) => formdata === xml))
    await forms.updateDynForms([
      { id: 17, label: 'Visit', name: 'Visit', expiration: 'REQUEST', formdata: xml },
    ]);
  const object = jobs.servicejobs$.value.find(({ id }) => id.kezId === 500);
  return TestBed.inject(FormSessions).open({ form: definition(xml), targetRef: JOB_REF, object, ...options });
}

const storedFor = (object: KEZObject) => forms.getAllDynFormDatasForObj(object);
const finishedJob = async () => (await jobs.getFinishWithNextServicejobStatusChange())?.job;

it('sends what was entered, and applies it to the job', async () => {
  const session = await open(VISIT);
  session.group.patch({ remark: 'Sealed', done: 'Ja', number: '' });
  await session.save();
  await session.submit({
    screenshotPath: 'formscreenshots/1767250800000.png',
    signatures: { sign: true, remark: 'x' },
  });
  await session.submit();

  expect(sent).toHaveLength(1);
  const [action] = sent;
  const [stored] = await storedFor(session.object);
  expect(action).toMatchObject({
    endpoint: 'dynform',
    cachable: true,
    fifo: true,
    shortLabel: 'Visit',
    longLabel: 'J500<br>Sealed',
    afterSendActions: [{ target: 'updateacukey', params: { formDataId: String(stored?.formDataId) } }],
    data: {
      type: 'FORM',
      dynformid: 17,
      objId: 500,
      objRef: JOB_REF,
      id: `500anna${action?.rawRequestTimestamp}_0`,
      image: '#file:formscreenshots/1767250800000.png',
      forceUseManualNextNumberRangeValue: '',
      options: {
        rawData: {
          formId: 17,
          formName: 'Visit',
          isformfinished: true,
          _formpi_abortdistribution: false,
          formdata: {
            remark: 'Sealed',
            done: 'Ja',
            sign: true,
            isformfinished: 'true',
            dsk_needsSignature: false,
          },
        },
      },
    },
  });
  expect(stored).toMatchObject({
    isFormFinished: true,
    _formpi_manuallysavedatleastonce: true,
    extFileId: action?.data?.['id'],
    formData: { remark: 'Sealed' },
  });
  expect(jobs.servicejobs$.value[0]).toMatchObject({ additionalinfotext: 'Sealed', name: undefined });
  expect(await finishedJob()).toMatchObject({ kezId: 500 });
});

it.each([
  ['the job at work', false, 500, 500],
  ['another job', false, 501, undefined],
  ['another job, where each action names its object', true, 501, 501],
])('declares a job finished in a form about %s', async (_, isObjectBased, id, expected) => {
  const { appParameters$ } = await device.get(AppParameterZivadOervice);
  appParameters$.next(new AppParameter({ 'kezmc.objectbased': isObjectBased }));
  await jobs.receiveServicejobs(
    [500, 501].map((job) => ({ id: job, label: `J${job}` })),
    [],
  );
  const state = TestBed.inject(GeneralClientStateService);
  await state.setServicejobId({ kezId: 500, objRef: JOB_REF });
  await state.startServicejob();
  const object = jobs.getServiceJobById({ kezId: id, objRef: JOB_REF });
  const session = await open(VISIT, { object });
  session.group.patch({ done: 'Ja' });
  await session.save();
  await session.submit();
  expect((await finishedJob())?.kezId).toBe(expected);
});

it('leaves everything as it was when the form cannot be queued', async () => {
  const session = await open(VISIT);
  session.group.patch({ remark: 'Sealed', done: 'Ja' });
  await session.save();
  send = () => Promise.reject(new Error('The disk is full'));
  await expect(session.submit({ signatures: { sign: 'first' } })).rejects.toThrow('full');
  expect(session.isFinished()).toBe(false);
  expect(jobs.servicejobs$.value[0]?.additionalinfotext).toBeUndefined();
  expect(await finishedJob()).toBeUndefined();
  expect(await storedFor(session.object)).toMatchObject([{ isFormFinished: false, extFileId: undefined }]);

  send = async (action) => void sent.push(action);
  await session.submit({ signatures: { sign: 'second' } });
  expect(await storedFor(session.object)).toMatchObject([
    { isFormFinished: true, formData: { sign: 'second' } },
  ]);
});

it('sends a form at once that must not wait, and keeps what the server has accepted', async () => {
  const xml = VISIT.replace('<form', '<form notCachable="true"');
  const session = await open(xml);
  session.group.patch({ remark: 'Sealed' });
  await session.save();
  send = () => Promise.reject(new Error('No network'));
  await expect(session.submit()).rejects.toThrow('No network');
  expect(jobs.servicejobs$.value[0]?.additionalinfotext).toBeUndefined();
  send = async (action) => void sent.push(action);
  await session.submit();
  expect(sent).toMatchObject([{ cachable: false, fifo: false }]);
  expect(jobs.servicejobs$.value[0]?.additionalinfotext).toBe('Sealed');
  expect(await storedFor(session.object)).toMatchObject([{ isFormFinished: true }]);
});

it('never loses what was saved, and an older save never opens a submitted form again', async () => {
  const session = await open(VISIT);
  session.group.patch({ remark: 'typed' });
  await session.save();
  await start();
  const again = await open(VISIT);
  expect(again.group.valueAt('remark')).toBe('typed');
  await Promise.all([again.save(), again.submit(), again.save()]);
  expect(await storedFor(again.object)).toMatchObject([
    { isFormFinished: true, formData: { remark: 'typed' } },
  ]);
});

it('stays with the job for which it was opened, also when the back end takes that over', async () => {
  const local = Servicejob.fromDto({ secondaryid: 3, label: 'New', appaccountingnumber: 'N3' });
  const session = await open(VISIT, { object: local });
  session.group.patch({ remark: 'typed' });
  const taken = Servicejob.fromDto({ id: 900, label: 'New', accountingnumber: 'N3' });
  jobs.servicejobs$.next([local, taken]);
  await jobs.dropTakenOverJobs();
  await session.save();
  await session.submit();
  expect(sent).toMatchObject([{ data: { objId: 900 } }]);
  expect(await storedFor(taken)).toHaveLength(1);
});

it('shows a submitted form, and opens it again only to change the submission', async () => {
  const first = await open(VISIT);
  first.group.patch({ remark: 'Sealed' });
  await first.save();
  await first.submit();
  const [data] = await storedFor(first.object);
  const shown = await open(VISIT, { data });
  expect([shown.isFinished(), shown.group.disabled]).toEqual([true, true]);
  const reopened = await open(VISIT, { data, reopened: { acid: 7, acukey: 'k1' } });
  expect(reopened.group.disabled).toBe(false);
  await reopened.save();
  await reopened.submit();
  expect(sent.at(-1)).toMatchObject({ data: { acid: 7, acukey: 'k1' } });
});

it('still changes the submission when the user comes back by another way than the workbook', async () => {
  const first = await open(VISIT);
  first.group.patch({ remark: 'Sealed' });
  await first.save();
  await first.submit();
  const [data] = await storedFor(first.object);
  if (!data?.formDataId) throw new Error('The form is not stored');
  await forms.updateDynFormDataAcuKey(data.formDataId, 'k1', 7);
  data.origFormData = data.formData;
  await forms.saveFormData(data, definition(VISIT), JOB_REF, first.object);
  await (await open(VISIT, { data, reopened: { acid: 7, acukey: 'k1' } })).save();

  await start();
  const found = await open(VISIT);
  expect(found.group.valueAt('remark')).toBe('Sealed');
  await found.submit();
  expect(sent.at(-1)).toMatchObject({ data: { acid: 7, acukey: 'k1' } });
  await (await open(VISIT)).submit();
  expect(sent.at(-1)?.data?.['acukey']).toBeUndefined();
});

it('shows the rows that were submitted, whatever others the device has by now', async () => {
  const offer = (...labels: string[]) => {
    cargoItemTypes$.value = labels.map((label, id) => CargoItemType.fromDto({ id, label }));
  };
  offer('Roll cage', 'Pallet');
  const xml = '<form><field name="load" type="loadcargoitem"/></form>';
  const session = await open(xml);
  session.group.patch({ load: [{}, { amtloaded: 3 }] });
  await session.save();
  await session.submit();
  const [data] = await storedFor(session.object);
  for (const present of [['Box'], ['Box', 'Roll cage', 'Pallet']]) {
    offer(...present);
    const shown = await open(xml, { data });
    expect(shown.group.raw()['load']).toEqual([
      expect.objectContaining({ label: 'Roll cage' }),
      expect.objectContaining({ label: 'Pallet', amtloaded: 3 }),
    ]);
  }
});

it('sums up the rows that will be sent, though a download has brought others meanwhile', async () => {
  cargoItemTypes$.value = [CargoItemType.fromDto({ id: 1, label: 'Pallet' })];
  const week = '<field name="week" type="weeklymaterials" colNames="mo"/>';
  const session = await open(`<form><field name="load" type="loadcargoitem"/>${week}</form>`);
  session.group.patch({ load: [{ amtloaded: 3 }] });
  const [, materials] = session.fields;
  if (materials instanceof AddedRowsFormField) materials.add().patch({ days: { mo: { amount: 0 } } });
  cargoItemTypes$.value = [CargoItemType.fromDto({ id: 2, label: 'Box' })];
  const { group } = await session.summarize();
  expect(group.raw()).toEqual(session.group.raw());
});

it('follows the rows of another form, also when it was opened before that was filled in', async () => {
  cargoItemTypes$.value = [CargoItemType.fromDto({ id: 1, label: 'Pallet' })];
  const load = (more = '') => `<form><field name="load" type="loadcargoitem" ${more}/></form>`;
  const other = load('defValue="#form.LOAD.load"');
  await forms.updateDynForms(
    [load(), other].map((formdata, id) => ({
      ...{ id: id + 1, label: 'Load', extid: id ? 'OTHER' : 'LOAD', expiration: 'REQUEST' },
      formdata,
    })),
  );
  for (const amtloaded of [null, 3, 5]) {
    const session = await open(load());
    session.group.patch({ load: [{ amtloaded }] });
    if (amtloaded) await session.save();
    const following = await open(other);
    expect(following.group.raw()['load']).toMatchObject([{ label: 'Pallet', amtloaded }]);
    await following.save();
  }
});

describe('what was seen of another form', () => {
  const remark = '<field name="remark" type="text"/><field name="by" type="text"/>';
  const note = `<form>${remark}<field name="load" type="loadcargoitem"/></form>`;
  const last = `<form><field name="seen" type="text" defValue="#form.NOTE.remark"/>
    <field name="load" type="loadcargoitem" defValue="#form.NOTE.load"/></form>`;
  const enter = async (values: object) => {
    const session = await open(note);
    session.startEditing();
    session.group.patch({ ...values });
    await session.save();
    return session;
  };
  const submitted = async (values: object) => (await enter(values)).submit();

  it.each<[string, string, () => Promise<unknown>, string, number]>([
    ['is submitted', 'REQUEST', () => submitted({}), 'Wet', 3],
    ['is submitted', 'DAY', () => submitted({}), 'Wet', 3],
    ['is changed and submitted', 'REQUEST', () => submitted({ remark: 'Dry' }), 'Dry', 3],
    [
      'is submitted, and the next one looked at',
      'REQUEST',
      () => submitted({}).then(() => enter({})),
      'Wet',
      3,
    ],
    [
      'is submitted, and the next one begun elsewhere',
      'REQUEST',
      () => submitted({}).then(() => enter({ by: 'Anna', load: [{ amtloaded: 5 }] })),
      'Wet',
      5,
    ],
    [
      'is submitted, and the next one filled in',
      'REQUEST',
      () => submitted({}).then(() => enter({ remark: 'Dry', load: [{ amtloaded: 5 }] })),
      'Dry',
      5,
    ],
    ['is emptied', 'REQUEST', () => enter({ remark: '' }), '', 3],
  ])('goes out when that %s (%s)', async (_, expiration, happens, seen, amtloaded) => {
    cargoItemTypes$.value = [CargoItemType.fromDto({ id: 1, label: 'Pallet' })];
    await forms.updateDynForms(
      [note, last].map((formdata, id) => ({
        ...{
          id: id + 1,
          label: 'Form',
          extid: id ? 'LAST' : 'NOTE',
          expiration: id ? 'REQUEST' : expiration,
        },
        formdata,
      })),
    );
    await enter({ remark: 'Wet', load: [{ amtloaded: 3 }] });
    const session = await open(last);
    expect(session.group.raw()).toMatchObject({ seen: 'Wet', load: [{ amtloaded: 3 }] });
    await session.save();
    await happens();
    for (const isComplete of [true, false])
      expect((await open(last, { isComplete })).group.raw()).toMatchObject({ seen, load: [{ amtloaded }] });
  });
});

it('opens what is stored now, whatever the caller has kept or been told of it', async () => {
  const first = await open(VISIT);
  const [empty] = await storedFor(first.object);
  first.group.patch({ remark: 'Sealed' });
  await first.save();
  await first.submit();
  const again = await open(VISIT, { data: empty });
  expect([again.isFinished(), again.group.valueAt('remark')]).toEqual([true, 'Sealed']);
  await again.save();
  expect(await storedFor(first.object)).toMatchObject([
    { isFormFinished: true, formData: { remark: 'Sealed' } },
  ]);

  const object = Servicejob.fromDto({ id: 501, label: 'J501' });
  const other = await open(VISIT, { data: empty, object });
  other.group.patch({ remark: 'typed' });
  await other.save();
  expect(await storedFor(first.object)).toMatchObject([{ formData: { remark: 'Sealed' } }]);
  expect(await storedFor(object)).toMatchObject([{ formData: { remark: 'typed' } }]);
});

describe('what was typed', () => {
  const sum = (name: string) =>
    `<field name="${name}" type="numeric" formularEquation="{1}*2" formularEquationFields="a"/>`;
  const option = '<option value="x" label="X"/>';
  const XML = `<form><field name="a" type="numeric" defValue="5"/>${sum('over')}${sum('result')}
    <field name="damage" type="text" defValue="10 bags" required="true"/>
    <field name="kind" type="radio" defValue="x">${option}</field>
    <field name="day" type="readonlytext" defValue="#curDate"/></form>`;
  const isComplete = true;

  it('over a result stays until an operand changes', async () => {
    const session = await open(XML);
    session.group.patch({ a: 3, over: 99 });
    session.group.patch({ over: 99 });
    await session.save();
    const again = await open(XML);
    expect(again.group.raw()).toMatchObject({ over: 99, result: 6 });
    again.group.patch({ a: 4 });
    expect(again.group.raw()).toMatchObject({ over: 8, result: 8 });
    expect((await open(XML, { isComplete })).group.raw()).toMatchObject({ over: 99, result: 6 });
  });

  it('is summed up, checked and sent as it is, also where it was deleted', async () => {
    const session = await open(XML);
    const entered = { a: 0, damage: '', kind: undefined };
    session.group.patch(entered);
    session.state.set(DynFormStateKeys.NEEDS_SIGNATURE, true);
    const summary = await session.summarize();
    expect(summary.group.raw()).toMatchObject({ ...entered, dsk_needsSignature: true });
    await session.save();
    const sentLater = await open(XML, { isComplete });
    expect(sentLater.group.raw()).toMatchObject({ a: 0, damage: '', kind: null, dsk_needsSignature: true });
    expect(sentLater.group.valid()).toBe(false);
  });

  it('is shown as it was submitted', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-03-05T12:00') });
    const session = await open(XML);
    session.group.patch({ a: 0 });
    const sentDay = session.group.valueAt('day');
    await session.save();
    await session.submit();
    vi.setSystemTime(new Date('2025-03-09T12:00'));
    const [data] = await storedFor(session.object);
    const shown = await open(XML, { data });
    expect(shown.group.raw()).toMatchObject({ a: 0, day: sentDay });
    expect((await open(XML)).group.valueAt('day')).not.toBe(sentDay);
    vi.useRealTimers();
  });
});

it('fills an empty form, and each page of one that shows periods', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-03-09T12:00') });
  getDataTask.mockImplementation(async (key, params) => ({
    key: key === 'last' ? 'formdata' : 'list',
    value: key === 'last' ? { a: 'old' } : params.join(),
  }));
  const xml = `<form allowPaging="true" pagingType="week" pagingDtReplaceParam="#p" preloadDataTasks="last(#objref)" dataTasks="log(#p|#objid)">
    <field name="a" type="text"/><field name="list" type="text"/>
    <field name="sum" type="text" formularEquation="{1}*2" formularEquationFields="a"/></form>`;
  const session = await open(xml);
  const week = `${new Date('2025-03-03T00:00').getTime()}-${new Date('2025-03-09T23:59:59').getTime()}`;
  expect(session.group.raw()).toMatchObject({ a: 'old', list: `${week},#objid` });
  expect(getDataTask.mock.calls[0]).toEqual(['last', ['#objref']]);

  getDataTask.mockRejectedValue(new Error('No network'));
  await session.turnPage({ direction: -1 });
  expect(session.period()?.start).toEqual(new Date('2025-02-24T00:00'));
  expect(session.dataTaskFailure()).toMatchObject({ error: { message: 'No network' } });
  await session.save();
  expect(await storedFor(session.object)).toMatchObject([
    { referenceTs: new Date('2025-02-24T00:00').getTime() },
  ]);
  vi.useRealTimers();
});

it('begins each time with the newest values where nothing is kept of a form that is left', async () => {
  const xml = `<form preloadDataTasks="last()" doNotPersistData="true"><field name="a" type="text"/></form>`;
  for (const a of ['yesterday', 'today']) {
    getDataTask.mockResolvedValue({ key: 'formdata', value: { a } });
    expect((await open(xml)).group.valueAt('a')).toBe(a);
  }
});

it('begins with the photos of another form only as far as the device still has them', async () => {
  const photo = (number: number) => `#binaryFile:datafiles/dataFile_170000000000${number}_a.jpg`;
  const dataFileExists = vi.spyOn(TestBed.inject(FileManagerService), 'dataFileExists');
  dataFileExists.mockImplementation(async (path) => !path.includes('0001_'));
  getDataTask.mockResolvedValue({
    key: 'formdata',
    value: { a: photo(1), b: photo(2), rows: [{ pics: [photo(1), photo(2)] }] },
  });
  const session = await open(`<form preloadDataTasks="last()"><field name="a" type="text"/>
    <field name="b" type="text"/><field name="rows" type="text"/></form>`);
  expect(session.group.raw()).toMatchObject({ b: photo(2), rows: [{ pics: [photo(2)] }] });
  expect(session.group.valueAt('a')).toBeFalsy();
  // Kept from then on, though the form that had it first is sent.
  const stored = TestBed.inject(DynFormDataDaoService);
  expect(await stored.isOpenWith(photo(2))).toBe(true);
  // Else the form would have it again when the app ends now.
  expect(await stored.isOpenWith(photo(1))).toBe(false);
});

it.each<[string, string, object, string, string]>([
  ['month', '2025-01-31T10:00', { direction: -1 }, '2024-12-01T00:00', '2024-12-31T23:59:59.000'],
  [
    'month',
    '2025-01-31T10:00',
    { newDate: new Date('2025-02-10') },
    '2025-02-01T00:00',
    '2025-02-28T23:59:59.999',
  ],
  ['week', '2025-03-09T10:00', {}, '2025-03-03T00:00', '2025-03-09T23:59:59.000'],
  ['week', '2025-03-26T10:00', { direction: 1 }, '2025-03-31T00:00', '2025-04-06T23:59:59.000'],
])('turns a %s at %s by %j', (type, now, params, start, end) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
  expect(String(FormPeriod.now(type)?.turn(params))).toBe(
    `${new Date(start).getTime()}-${new Date(end).getTime()}`,
  );
  vi.useRealTimers();
});

describe('a form for tickets', () => {
  const field = (name: string) => `<field name="${name}" type="text"/>`;
  const param = (name: string) => `<param name="${name}" associatedfield="${name}"/>`;
  const names = [
    'title',
    'completiondate',
    'empassigneeid',
    'branchassigneeid',
    'isexternal',
    'status',
    'priority',
  ];
  const formWith = (...asked: string[]) =>
    `<form>${asked.map(field).join('')}<postprocessors><postprocessor type="deficiency">
      ${asked.map(param).join('')}</postprocessor></postprocessors></form>`;
  const formFor = (...more: string[]) => formWith(...names, ...more);
  const values = {
    title: 'Leak',
    completiondate: '05.03.2025',
    branchassigneeid: '70',
    status: '40',
    priority: '20',
  };

  async function submit(xml: string, entered: object) {
    const session = await open(xml);
    session.group.patch(entered);
    await session.save();
    await session.submit();
  }

  it('creates one with the form, and names it in the request', async () => {
    const tickets = await device.get(DeficiencyTicketsZivadOervice);
    const session = await open(formFor());
    session.group.patch({ ...values, isexternal: 'true' });
    await session.save();
    send = () => Promise.reject(new Error('The disk is full'));
    await expect(session.submit()).rejects.toThrow();
    expect(tickets.deficiencyTickets$.value).toEqual([]);

    send = keep;
    await session.submit();
    const [ticket] = tickets.deficiencyTickets$.value;
    expect(ticket).toMatchObject({
      ...{ label: 'Leak', status: 10, priority: 20, external: true, extType: 'KEZ-DFY' },
      completionDate: new Date('2025-03-05T00:00').getTime(),
      assigneeObjRef: 'kez/Branch',
      assignee: { id: { kezId: 70 } },
      owner: { id: { kezId: 500 } },
    });
    const formdata = { entitycreatedlocaldeviceid: ticket?.id.secondaryId };
    expect(sent).toMatchObject([{ data: { options: { rawData: { formdata } } } }]);
  });

  it('creates one for a job of the device, and lets it follow that to the back end', async () => {
    const tickets = await device.get(DeficiencyTicketsZivadOervice);
    await jobs.createServicejob({ appaccountingnumber: 'NEW', name: 'New' });
    const own = jobs.servicejobs$.value.at(-1);
    // Server and device count their jobs on their own.
    await jobs.receiveServicejobs([{ id: own?.id.secondaryId, label: 'Foreign' }], []);
    const session = await open(formFor(), { object: own });
    session.group.patch(values);
    await session.save();
    await session.submit();
    const owner = () => tickets.deficiencyTickets$.value[0]?.owner;
    expect(owner()).toMatchObject({ id: own?.id, label: 'New' });
    await start();
    const later = await device.get(DeficiencyTicketsZivadOervice);
    expect(later.deficiencyTickets$.value[0]?.owner?.id).toEqual(own?.id);

    await jobs.receiveServicejobs([{ id: 503, label: 'J503', accountingnumber: 'NEW' }], []);
    await jobs.dropTakenOverJobs();
    expect(later.deficiencyTickets$.value[0]?.owner).toMatchObject({ id: { kezId: 503 }, label: 'J503' });
    await start();
    const [ticket] = (await device.get(DeficiencyTicketsZivadOervice)).deficiencyTickets$.value;
    expect(ticket?.owner?.id.kezId).toBe(503);
  });

  it('changes one, and refuses to change none', async () => {
    const tickets = await device.get(DeficiencyTicketsZivadOervice);
    await submit(formFor(), { ...values });
    await forms.clearOnlyDefinitions();
    const xml = formFor('deficiencylocalid');
    const deficiencylocalid = String(tickets.deficiencyTickets$.value[0]?.id.secondaryId);
    await submit(xml, { title: 'Dry', status: 'unknown', deficiencylocalid });
    expect(tickets.deficiencyTickets$.value).toMatchObject([
      { title: 'Dry', label: 'Leak', status: 10, completionDate: undefined, assignee: undefined },
    ]);
    await expect(submit(xml, { deficiencylocalid: '' })).rejects.toThrow('not on the device');
    await start();
    const [stored] = (await device.get(DeficiencyTicketsZivadOervice)).deficiencyTickets$.value;
    const shown = ['title', 'completiondate'].map((name) => stored?.getValueFromDatabag(name));
    expect(shown).toEqual(['Dry', undefined]);
  });

  it('keeps an assignee whom the device does not know', async () => {
    const tickets = await device.get(DeficiencyTicketsZivadOervice);
    const assignee = { id: 999, label: 'Boss' };
    const record = { id: 900, title: 'Leak', assigneeobjref: 'kez/Employee', assignee };
    tickets.deficiencyTickets$.next([DeficiencyTicket.fromDto(record)]);
    const entered = { deficiencyid: '900', title: 'Dry', empassigneeid: '999' };
    await submit(formWith(...Object.keys(entered)), entered);
    const [ticket] = tickets.deficiencyTickets$.value;
    expect(ticket).toMatchObject({ title: 'Dry', assignee: { label: 'Boss' }, databag: { assignee } });
  });

  it.each([
    ['status', { status: '30' }, { status: 30 }],
    ['empassigneeid', { empassigneeid: '' }, {}],
    ['branchassigneeid', { branchassigneeid: '' }, { assigneeObjRef: undefined, assignee: undefined }],
    ['priority', { priority: '' }, { priority: undefined }],
  ])('changes of one only what the form asks for: %s', async (name, entered, expected) => {
    const tickets = await device.get(DeficiencyTicketsZivadOervice);
    await submit(formFor(), { ...values, isexternal: 'true' });
    const [before] = tickets.deficiencyTickets$.value;
    await forms.clearOnlyDefinitions();
    const deficiencylocalid = String(before?.id.secondaryId);
    await submit(formWith('deficiencylocalid', name), { ...entered, deficiencylocalid });
    const databag: Databag = { ...before?.databag };
    for (const [property, value] of Object.entries<unknown>(expected))
      databag[property.toLowerCase()] = value;
    expect(tickets.deficiencyTickets$.value).toEqual([
      Object.assign(before?.copy() ?? {}, expected, { databag }),
    ]);
  });
});

it.each([
  ['log(a|b|)', 'log', ['a', 'b', '']],
  ['log()', 'log', ['']],
  ['log', 'log', []],
])('reads the data task %s', (text, key, params) => {
  expect(parseDataTask(text)).toEqual({ key, params });
});

it('does not send a form whose field refuses', async () => {
  const session = await open(VISIT);
  await session.save();
  const [field] = session.fields;
  if (field instanceof AbstractFormField)
    field.onPreSend = () => Promise.reject(new Error('inactivematerialfound'));
  await expect(session.submit()).rejects.toThrow('inactivematerialfound');
  expect(sent).toEqual([]);
});
