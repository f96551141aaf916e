import { LeftOutRecords } from '../data/left-out-records';
import { TestBed } from '@angular/core/testing';
import { Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import { KEZObject } from '../../_model/kez-object';
import type { Databag } from '../../_model/kez-object';
import { Servicejob } from '../../_model/servicejob';
import { BadgesZivadOervice } from '../badges/badges-zivad-oervice';
import { ClientStateService } from '../client-state/client-state.service';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import type { InitializeAware } from '../initialize/initialize-aware';
import { DynFormParserService } from '../dyn-form-parser/dyn-form-parser.service';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { DynFormsZivadOervice } from './dyn-forms-zivad-oervice';

const JOB = new KEZObject(5, undefined, 'Job', 'kez/ServiceJob');
const JOB_REF = 'kez/ServiceJob';

const definition = (id: number, expiration: string, fields = '', attributes = ''): Databag => ({
  id,
  label: `Form ${id}`,
  name: `Form ${id}`,
  extid: `F${id}`,
  expiration,
  formdata: `<form ${attributes}>${fields}</form>`,
});

let backend: Backend;
let device: DayDevice;
let forms: DynFormsZivadOervice;

beforeAll(async () => {
  backend = await startBackend();
});
afterAll(() => backend.close());

async function start(): Promise<void> {
  device.restart();
  forms = await device.get(DynFormsZivadOervice);
  await Promise.all(
    [BadgesZivadOervice, GeneralClientStateService, ServicejobsZivadOervice].map((type) =>
      device.get<InitializeAware>(type),
    ),
  );
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-03-05T12:00') });
  device = new DayDevice(backend);
  await start();
});
afterEach(() => vi.useRealTimers());

function form(id: number): DynForm {
  const found = forms.getDynFormById({ kezId: id, objRef: 'kez/DynForm' });
  if (!found) throw new Error(`The device has no form ${id}`);
  return found;
}

const at = (time: string) => vi.setSystemTime(new Date(time));

async function finish(id: number): Promise<DynFormData> {
  const data = await forms.getFormData(form(id), JOB_REF, JOB);
  await forms.saveFormData({ ...data, isFormFinished: true }, form(id), JOB_REF, JOB);
  return data;
}

it('keeps the readable forms of a download over a restart, and tells of the others', async () => {
  await forms.updateDynForms([
    { ...definition(1, 'JOB'), formtranslations: '{"en":{"A":"B"}}', showatfinishdialog: 'true' },
    { ...definition(2, 'JOB'), formdata: '<form>' },
    { ...definition(3, 'JOB'), label: undefined, formtranslations: '{' },
  ]);
  expect(TestBed.inject(LeftOutRecords).take()).toEqual(['dynforms 2 Form 2']);
  await start();
  expect(forms.dynForms$.value.map(({ id }) => id.kezId)).toEqual([1, 3]);
  expect(form(1)).toMatchObject({
    formTranslations: { en: { A: 'B' } },
    showatfinishdialog: true,
    extid: 'F1',
  });
  form(1).form.set('changed', true);
  expect(form(1).form.value('changed')).toBeUndefined();
});

it.each([
  ['REQUEST', '2025-03-05T12:00', 'new', true],
  ['REQUEST', '2025-03-06T00:00', 'new', false],
  ['DAY', '2025-03-05T23:59', 'same', true],
  ['DAY', '2025-03-06T00:01', 'new', false],
  ['WEEK', '2025-03-09T23:59', 'same', true],
  ['WEEK', '2025-03-10T00:00', 'new', false],
  ['JOB', '2026-01-01T00:00', 'same', true],
  ['', '2026-01-01T00:00', 'same', true],
])(
  'lets a finished form that expires "%s" count at %s: %s, %s',
  async (expiration, time, next, isFinished) => {
    await forms.updateDynForms([definition(1, expiration)]);
    const first = await finish(1);
    at(time);
    expect(await forms.isFormFinished(form(1), JOB_REF, JOB)).toBe(isFinished);
    const second = await forms.getFormData(form(1), JOB_REF, JOB);
    expect(second.formDataId === first.formDataId ? 'same' : 'new').toBe(next);
  },
);

it('counts back the days for which a finished form is enough', async () => {
  await forms.updateDynForms([definition(1, 'DAY')]);
  await finish(1);
  at('2025-03-07T08:00');
  const finished = [0, 1, 2].map((days) => forms.isFormFinished(form(1), JOB_REF, JOB, days));
  expect(await Promise.all(finished)).toEqual([false, false, true]);
});

it('saves again what was deleted meanwhile, and keeps the keys of the back end', async () => {
  await forms.updateDynForms([definition(1, 'JOB')]);
  const data = await forms.getFormData(form(1), JOB_REF, JOB);
  const id = data.formDataId ?? 0;
  await forms.updateDynFormDataAcuKey(id, 'k1', 7);
  expect(await forms.saveFormData({ ...data, formData: { a: [1] } }, form(1), JOB_REF, JOB)).toBe(id);
  expect(await forms.getFormData(form(1), JOB_REF, JOB)).toMatchObject({
    acukey: 'k1',
    acid: 7,
    formData: { a: [1] },
  });
  expect(await forms.deleteFormData(data)).toBe(true);
  expect(await forms.saveFormData(data, form(1), JOB_REF, JOB)).toBe(id);
  expect((await forms.getAllDynFormDatasForObj(JOB)).map(({ dynFormId }) => dynFormId)).toEqual([1]);
});

describe('a form for each section of a job', () => {
  const section = (kezId?: number) => {
    const state = TestBed.inject(ClientStateService).theState.value;
    if (state) state.jobSectionId = kezId ? { kezId, objRef: 'kez/JobSection' } : undefined;
  };

  beforeEach(async () => {
    await forms.updateDynForms([definition(1, 'REQUEST', '', 'additionalDataKey="jobsection"')]);
    for (const id of [11, 12]) {
      section(id);
      await forms.getFormData(form(1), JOB_REF, JOB);
    }
  });

  it('is found for its section, for the job and in the badges', async () => {
    const other = new KEZObject(55, undefined, '', JOB_REF);
    expect(await forms.getNotFinishedDynFormDataFor(form(1), JOB_REF, JOB)).toHaveLength(1);
    const ofJob = await forms.getNotFinishedJobSectionDynFormDataFor(form(1), JOB_REF, JOB);
    expect(ofJob.map(({ jobSectionId }) => jobSectionId)).toEqual(['11', '12']);
    expect(await forms.getNotFinishedJobSectionDynFormDataFor(form(1), JOB_REF, other)).toEqual([]);
    const { badges$ } = TestBed.inject(BadgesZivadOervice);
    expect(badges$.value).toMatchObject({
      jobsectioninstanceamount: { '1;kez/ServiceJob;5': 2 },
      multiinstanceamount: { '1;kez/ServiceJob;5_js11': 1, '1;kez/ServiceJob;5_js12': 1 },
    });
    for (const data of ofJob) await forms.deleteFormData(data);
    expect(badges$.value).toMatchObject({ jobsectioninstanceamount: {}, multiinstanceamount: {} });
  });

  it('moves with a job that the back end takes over', async () => {
    const jobs = TestBed.inject(ServicejobsZivadOervice);
    const old = Servicejob.fromDto({ secondaryid: 5, appaccountingnumber: 'NEW' });
    const taken = Servicejob.fromDto({ id: 900, accountingnumber: 'NEW' });
    jobs.servicejobs$.next([old, taken]);
    await jobs.dropTakenOverJobs();
    expect(await forms.getNotFinishedJobSectionDynFormDataFor(form(1), JOB_REF, taken)).toHaveLength(2);
    expect(forms.present(old)).toBe(taken);
  });
});

it('takes values over from other forms of the same object, also in a circle', async () => {
  const reference = (name: string, value: string) =>
    `<field type="text" name="${name}" defValue="${value}"/>`;
  await forms.updateDynForms([
    definition(
      1,
      'JOB',
      reference('remark', '#form.F2.remark') +
        reference('title', '#form.F2') +
        reference('none', '#form.F9.x') +
        reference('own', '#form.F1.title'),
    ),
    definition(2, 'JOB', '<field type="text" name="remark" isRef="true" defValue="#form.F1.remark"/>'),
  ]);
  const open = async () => {
    const parsed = form(1);
    await TestBed.inject(DynFormParserService).parseFields(parsed, JOB);
    return forms.getFormData(parsed, JOB_REF, JOB);
  };
  const store = async (id: number, formData: object) => {
    const data = id === 1 ? await open() : await forms.getFormData(form(id), JOB_REF, JOB);
    await forms.saveFormData(
      { ...data, formData: { ...data.formData, ...formData } },
      form(id),
      JOB_REF,
      JOB,
    );
  };
  expect((await open()).formData).toEqual({
    title: 'Form 2',
    remark: undefined,
    none: undefined,
    own: undefined,
  });
  await store(1, { remark: '' });
  await store(2, { remark: 'Pump' });
  expect((await open()).formData).toMatchObject({ remark: 'Pump', own: 'Form 2' });
  await store(1, {});
  await store(2, { remark: 'Valve' });
  expect((await open()).formData).toMatchObject({ remark: 'Valve' });

  await store(1, { remark: 'typed', title: '' });
  await store(2, { remark: 'Seal' });
  await start();
  expect((await open()).formData).toMatchObject({ remark: 'typed', title: '' });
});

it('fails without an object to which the form belongs', async () => {
  await forms.updateDynForms([definition(1, 'JOB')]);
  await expect(forms.getFormData(form(1), JOB_REF)).rejects.toThrow(
    'Could not load Kez Object kez/ServiceJob',
  );
});
