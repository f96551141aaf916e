/*
 * Runs small form definitions through a started back end and a simulated device, and compares the
 * values that leave the device by three roads: submitted at once, opened again and submitted, or
 * sent by the end of the delivery. arrive() stores the definition in shared variables, builds the
 * device and downloads the day, which the outbox answers from those same variables. fillIn() then
 * enters and saves, and start() restarts the device so that what follows works from stored data.
 * The order arrive, fillIn, start, open matters, because each step reads what the one before has
 * left. The tests after the table deal with prefilled crews and with proposals that change after a
 * form was saved.
 */
import { importProvidersFrom, inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { StoredOutbox } from '../../../testing/stored-outbox';
import { AbstractFormFieldComponent } from '../../_components/dyn-form/abstract-form-field.component';
import { DrivingSalesFormField } from '../../_components/dyn-form/form-fields/driving-sales-form-field/driving-sales-form-field';
import { DynamicElementsFormField } from '../../_components/dyn-form/form-fields/dynamic-elements-form-field/dynamic-elements-form-field';
import { DynFormModalService } from '../../_components/dyn-form-modal/dyn-form-modal.service';
import { FormScreenshot } from '../../_components/dyn-form/form-screenshot';
import { AppParameter } from '../../_model/app-parameter';
import { CargoItemType } from '../../_model/cargo-item-type';
import { Employee } from '../../_model/employee';
import type { KEZAction } from '../../_model/kez-action';
import type { RemoteAction } from '../../_model/remote-action';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { ActivityTypesModule } from '../../_services/activity-types/activity-types.module';
import { AlertPresenter } from '../../_services/alert/alert-presenter';
import { AppParameterZivadOervice } from '../../_services/app-parameter/app-parameter-zivad-oervice';
import { BarcodeParserModule } from '../../_services/barcode-parser/barcode-parser.module';
import { CargoItemTypesZivadOervice } from '../../_services/cargo-item-types/cargo-item-types-zivad-oervice';
import { GeneralClientStateService } from '../../_services/client-state/general-client-state.service';
import { APILevel } from '../../_services/communication/api-level';
import { CredentialsService } from '../../_services/credentials/credentials.service';
import { DataTasksService } from '../../_services/data-tasks/data-tasks.service';
import { DynFormsZivadOervice } from '../../_services/dyn-forms/dyn-forms-zivad-oervice';
import type { FormOptions, FormSession } from '../../_services/dyn-forms/form-session';
import { FormSessions } from '../../_services/dyn-forms/form-sessions';
import { EmployeeZivadOervice } from '../../_services/employee/employee-zivad-oervice';
import type { AbstractFormField } from '../../_services/form-engine/abstract-form-field';
import { AddedRowsFormField } from '../../_services/form-engine/added-rows-form-field';
import type { ControlGroup } from '../../_services/form-engine/controls/control-group';
import type { Values } from '../../_services/form-engine/controls/control-node';
import { DynFormState } from '../../_services/form-engine/dyn-form-state';
import { ImageService } from '../../_services/image/image.service';
import type { InitializeAware } from '../../_services/initialize/initialize-aware';
import { LoadingService } from '../../_services/loading/loading.service';
import { LocationService } from '../../_services/location/location.service';
import { MaterialsZivadOervice } from '../../_services/materials/materials-zivad-oervice';
import type { DbTarget } from '../../_services/persistence/db-target';
import { PostProcessorModule } from '../../_services/post-processors/post-processor.module';
import { ProcessStepsModule } from '../../_services/process-steps/process-steps.module';
import { RemoteActionDaoService } from '../../_services/remote-action/remote-action-dao.service';
import { RemoteActionDbDaoService } from '../../_services/remote-action/remote-action-db-dao.service';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { JobDownloadService } from '../../_services/servicejobs/job-download.service';
import { ServicejobsZivadOervice } from '../../_services/servicejobs/servicejobs-zivad-oervice';
import { TourStopsZivadOervice } from '../../_services/tour-stop/tour-stops-zivad-oervice';
import { TourZivadOervice } from '../../_services/tour/tour-zivad-oervice';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { DeliveryFinish } from './delivery-finish';

/**
 * The values are compared with toMatchObject: an object may hold more keys than are named here,
 * but an array must have the same length. So { used: [] } demands that no row is left, and a
 * single entry in visits demands exactly one repetition. A missing reopened or unseen falls back
 * to expected.
 */
interface Case {
  /** The fields of the definition. */
  fields: string;
  /**
   * Becomes the dataTasks attribute of the form. The answer is looked up in REPLIES by the key
   * with which the service is asked.
   */
  dataTask?: string;
  /** What the user does on the screen. */
  enter: (session: FormSession) => void;
  /** What the office does between that and the submission. */
  meanwhile?: () => void;
  /** What every road must say. */
  expected: Values;
  /** Where a form that is opened again offers something else, which the user sees. */
  reopened?: Values;
  /** Where the back end's own report is not sent unseen. */
  unseen?: Values;
  /** What the customer reads before signing, and whoever looks at the submitted form. */
  text?: string;
}

/**
 * The first is the form under test, the second the one that the delivery test names as
 * deliveryfinishedid. day() serves both.
 */
const FORM = 17;
const FINISH = 18;
const STOP = { kezId: 91, objRef: 'kez/TourStop' };
const TOUR = { id: 9, label: 'T9' };
/**
 * Material of the one order item, and the one that prefillIds="41" names in the cases with deleted
 * rows.
 */
const FLOUR = { id: 41, label: 'Flour', puamount: 2, groupid: 1 };

/** What the data tasks bring. */
const REPLIES: Readonly<Record<string, unknown>> = {
  distance: '17 km',
  wtdtimeacclist: { wtdtimeacclist: [{ id: 1, day: 'Mo', total: '8:30', start: '07:00' }] },
};

/**
 * Kept outside the device, so that start() can offer the same list again after a restart.
 */
let carriers: CargoItemType[];

/**
 * The order of the ids is the order of the offer. The list is also remembered in carriers; if it
 * only went to the running service, the next start() would bring the old one back.
 */
function offerCarriers(...ids: number[]): void {
  carriers = ids.map((id) => CargoItemType.fromDto({ id, label: `Carrier ${id}` }));
  TestBed.inject(CargoItemTypesZivadOervice).cargoItemTypes$.next(carriers);
}

/**
 * Gives the first field of that class and looks only at the list it is given, not into
 * repetitions. For a nested field, pass the fields of the repetition.
 */
function fieldIn<T extends AbstractFormField>(
  fields: readonly AbstractFormField[],
  type: abstract new (...parameters: never[]) => T,
): T {
  const found = fields.find((field): field is T => field instanceof type);
  if (!found) throw new Error(`The form has no ${type.name}`);
  return found;
}

/**
 * {1}, {2} and so on stand for the operands by position: '{1}+{2}+{3}' with 'twice,thrice,none'
 * adds those three fields.
 */
const formula = (name: string, equation: string, operands: string, type = 'numeric') =>
  `<field name="${name}" type="${type}" formularEquation="${equation}" formularEquationFields="${operands}"/>`;
const CHOICE = '<option value="x" label="X"/><option value="y" label="Y"/>';
/**
 * The repeated field is nested in the group here. The older type dynamicelements has its children
 * beside it, tied by parentViewId, as one of the cases shows.
 */
const repeated = (field: string, attributes = '') =>
  `<field name="visits" type="dynamicelements2" autoExtend="true" ${attributes}>${field}</field>`;
/**
 * Relies on autoExtend to begin with one repetition, before anything is entered.
 */
const firstVisit = ({ fields }: FormSession) => {
  const [visit] = fieldIn(fields, DynamicElementsFormField).repetitions;
  if (!visit) throw new Error('There is no repetition');
  return visit;
};
/**
 * The checkbox is ticked by its defValue, so the crew field starts hidden. prefillWithTeam would
 * name Anna, the only member of the team that start() sets, as soon as the field is seen.
 */
const crew = (type: string, attributes = '') => `<field name="alone" type="checkbox" defValue="true"/>
  <field name="crew" type="${type}" prefillWithTeam="true" hiddenIf="alone" ${attributes}/>`;
/**
 * Takes out the prefilled rows as well, which is how the cases tell a deleted row from one that
 * was never proposed.
 */
const emptyRows = ({ fields }: FormSession) => {
  const field = fieldIn(fields, AddedRowsFormField);
  for (const row of field.rows) field.remove(row);
};

/**
 * The key is the title of the test group. Each entry goes through all three roads, so a new case
 * needs reopened or unseen where those roads rightly differ from what was entered.
 */
const CASES: Readonly<Record<string, Case>> = {
  'a result that can only be read': {
    fields: `<field name="a" type="numeric"/>${formula('twice', '{1}*2', 'a', 'readonlytext')}`,
    // The entered value stays the text '3', while the result is the number 6, from 3*2. Both types
    // are part of the expectation.
    enter: ({ group }) => group.patch({ a: '3' }),
    expected: { a: '3', twice: 6 },
    text: '6',
  },
  'what a data task brings to be read': {
    fields: '<field name="distance" type="readonlytext" required="true"/>',
    dataTask: 'distance()',
    // Nothing is entered: the value comes from REPLIES alone, and it must satisfy the required
    // attribute although the user can't type it.
    enter: () => undefined,
    expected: { distance: '17 km' },
    text: '17 km',
  },
  'a choice taken back in a repetition': {
    fields: `<field name="visits" type="dynamicelements" autoExtend="true"/>
      <field name="kind" type="radio" defValue="x" parentViewId="visits">${CHOICE}</field>`,
    // The choice taken back must be reported as null. Opened again, the form proposes the defValue
    // x once more, and since the user sees that, x is what is sent.
    enter: (session) => firstVisit(session).patch({ kind: undefined }),
    expected: { visits: [{ kind: null }] },
    reopened: { visits: [{ kind: 'x' }] },
  },
  'a choice taken back in a repetition of the second form': {
    fields: repeated(`<field name="kind" type="radio" defValue="x">${CHOICE}</field>`),
    // The same rule for a nested field, which reaches its repetition by another way than
    // parentViewId.
    enter: (session) => firstVisit(session).patch({ kind: undefined }),
    expected: { visits: [{ kind: null }] },
    reopened: { visits: [{ kind: 'x' }] },
  },
  'a 0 of a weekly sheet in a repetition': {
    fields: repeated('<field name="week" type="weeklymaterials" colNames="mo"/>'),
    // An entered 0 has to go out as 0 and not as an empty amount. Only the form that is opened
    // again shows null in its place.
    enter: (session) =>
      fieldIn(firstVisit(session).fields, AddedRowsFormField)
        .add()
        .patch({ days: { mo: { amount: 0 } } }),
    expected: { visits: [{ week: [{ days: { mo: { amount: 0 } } }] }] },
    reopened: { visits: [{ week: [{ days: { mo: { amount: null } } }] }] },
  },
  'load carriers in a repetition, though there are others meanwhile': {
    fields: repeated(
      '<field name="load" type="loadcargoitem" fieldNames="amtloaded" fieldTypes="amtloaded"/>',
    ),
    // Rows are patched by position: the empty object skips carrier 1, and the 3 goes to carrier 2.
    enter: (session) => session.group.patch({ visits: [{ load: [{}, { amtloaded: 3 }] }] }),
    // Puts the new carrier 3 in front, so positions no longer fit the saved rows. An amount
    // restored by index would land on carrier 1; expected is 3 with null, then 1, then the row
    // that holds the 3.
    meanwhile: () => offerCarriers(3, 1, 2),
    expected: { visits: [{ load: [{ kezid: 1 }, { kezid: 2, amtloaded: 3 }] }] },
    reopened: { visits: [{ load: [{ kezid: 3, amtloaded: null }, { kezid: 1 }, { amtloaded: 3 }] }] },
    unseen: { visits: [{ load: [{ kezid: 3, amtloaded: null }, { kezid: 1 }, { amtloaded: 3 }] }] },
  },
  'deleted rows with which the form begins': {
    fields:
      '<field name="used" type="material" prefillIds="41" fieldNames="matid,amount" fieldRequired="true,true"/>',
    enter: emptyRows,
    expected: { used: [] },
    reopened: { used: [{ matid: 41 }] },
  },
  'deleted rows with which a repetition begins': {
    fields: repeated('<field name="used" type="material" prefillIds="41" fieldNames="matid"/>'),
    // fieldIn does not descend into repetitions, so emptyRows gets a copy of the session whose
    // fields are those of the first visit. It reads nothing but fields, which is why the cast is
    // enough.
    enter: (session) => emptyRows({ ...session, fields: firstVisit(session).fields } as FormSession),
    expected: { visits: [{ used: [] }] },
    reopened: { visits: [{ used: [{ matid: 41 }] }] },
  },
  'a sale corrected to 0': {
    fields: `<field name="sales" type="drivingsales" fieldNames="oi.posidx,amtavail,drivingsale,drivingsalebilling"
      fieldTypes="hidden,amtavail,drivingsale,drivingsalebilling" fieldRequired="false,false,false,true"/>`,
    // Sells 2 and then corrects to 0, telling the field after each patch, as no component is on
    // the screen here. The billing column is required, yet fillIn demands a valid form: with a
    // sale of 0 the billing may stay null.
    enter: ({ fields }) => {
      const field = fieldIn(fields, DrivingSalesFormField);
      for (const drivingsale of ['2', '0'])
        for (const row of field.rows) {
          row.patch({ drivingsale });
          field.drivingsaleChanged(row);
        }
    },
    expected: { sales: [{ posidx: '10', drivingsale: '0', drivingsalebilling: null }] },
  },
  'a crew in a hidden field': {
    fields: crew('manualtimeaccountings'),
    // The field is never seen, so the team must not be filled in and the list stays empty by every
    // road.
    enter: () => undefined,
    expected: { crew: [] },
  },
  'a required crew in a hidden field': {
    fields: crew('manualtimeaccountings', 'required="true"'),
    // fillIn checks that the form is valid, so this also proves that a required field does not
    // block while it is hidden.
    enter: () => undefined,
    expected: { crew: [] },
  },
  'a crew in a hidden weekly sheet': {
    fields: crew('manualweeklytimeaccountings'),
    enter: () => undefined,
    expected: { crew: [] },
  },
  'a required crew in a hidden repetition': {
    fields: `<field name="alone" type="checkbox" defValue="true"/>
      ${repeated('<field name="crew" type="manualtimeaccountings" required="true" prefillWithTeam="true"/>', 'hiddenIf="alone"')}`,
    // The hidden group still reports its one repetition, but the crew inside is neither named nor
    // asked for.
    enter: () => undefined,
    expected: { visits: [{ crew: [] }] },
  },
  'a total that was typed over the sum of later results': {
    fields: `<field name="a" type="numeric"/>${formula('total', '{1}+{2}+{3}', 'twice,thrice,none')}
      ${formula('twice', '{1}*2', 'a')}${formula('thrice', '{1}*3', 'a', 'readonlytext')}${formula('none', '{1}*0', 'a')}`,
    // With a = 3 the results are twice 6, thrice 9 and none 0, so total would be 15. The typed 99
    // must outlast this, even though total is defined before its operands and could be worked out
    // again when they follow.
    enter: ({ group }) => {
      group.patch({ a: '3' });
      group.patch({ total: '99' });
    },
    expected: { total: '99', twice: 6, thrice: 9, none: 0 },
    text: '99',
  },
  'a total that was typed after a later result was emptied': {
    fields: `<field name="a" type="numeric"/>${formula('total', '{1}+1', 'twice')}${formula('twice', '{1}*2', 'a')}`,
    // a = 3 gives twice 6 and total 7; then twice is emptied and total typed as 99. Both entries
    // hold when the form is submitted or sent unseen. Opened again, the emptied result is worked
    // out anew as 6, and total follows it to 7.
    enter: ({ group }) => {
      group.patch({ a: '3' });
      group.patch({ twice: '' });
      group.patch({ total: '99' });
    },
    expected: { total: '99', twice: '' },
    reopened: { total: 7, twice: 6 },
    text: '99',
  },
  'a total that was typed into the row of a crew': {
    fields: `<field name="crew" type="manualtimeaccountings" prefillWithTeam="true" fieldNames="hours,total,twice"
      fieldTypes="number,number,number" timeAccFormularResultFieldNames="total;twice"
      timeAccFormularEquations="{1}+1;{1}*2" timeAccFormularEquationFields="twice;hours"/>`,
    // The semicolon lists belong together by position: total is twice+1 and twice is hours*2.
    // Three hours give 6 and 7, and the typed 99 then replaces the 7. The one row is there
    // already, from the team.
    enter: ({ group }) => {
      group.patch({ crew: [{ hours: 3 }] });
      group.patch({ crew: [{ total: 99 }] });
    },
    expected: { crew: [{ hours: 3, total: 99, twice: 6 }] },
  },
  'the sums of a working-time list': {
    fields: `<field name="times" type="wtdtimeacclist" fieldNames="#startgrouped,day,#endgrouped,start" fieldTypes="text"
      fieldLabels="Day" sumFieldNames="total" sumFieldLabels="Sum"
      enableExtraFieldNames="over" enableExtraFieldLabels="Overtime"/>`,
    dataTask: 'wtdtimeacclist()',
    // The first three rows are day, start and sum, which the data task fills; the overtime is the
    // fourth, hence the three empty objects. The total '8:30' is kept as 8.5 but shown as 08:30.
    // Sent unseen, the list holds just the row that was entered.
    enter: ({ group }) => group.patch({ times: [{}, {}, {}, { over: '2' }] }),
    expected: { times: [{ day: 'Mo' }, { sub_10: '07:00' }, { sumtotal: 8.5 }, { over: '2' }] },
    unseen: { times: [{ over: '2' }] },
    text: 'Mo07:00Sum08:30',
  },
};

/**
 * One back end serves all tests of the file, whereas arrive() makes a new device for each of them.
 */
let backend: Backend;
let device: DayDevice;
let alerts: ShownAlerts;
/**
 * Read by day() at the moment of a download, so it must be set before the sync.
 */
let formdata: string;
/** What the office has changed of the records. */
let changes: Partial<Record<'orderitems' | 'cargoitems' | 'jobs', object>>;

/**
 * Answers the two downloads itself and leaves other actions to StoredOutbox, where sent() finds
 * them later.
 */
class Outbox extends StoredOutbox {
  override async sendRemoteAction(action: RemoteAction, within?: DbTarget): Promise<unknown> {
    if (action.endpoint === 'v2/syncmaterial') return { materials: [FLOUR] };
    // day() is called anew for each download, so whatever changes holds by then is what the device
    // gets.
    return action.endpoint === 'synctourjobswithbranches' ? day() : super.sendRemoteAction(action, within);
  }
}

const form = (id: number, xml: string) => ({
  ...{ id, name: `F${id}`, label: `F${id}`, expiration: 'REQUEST', showatfinishdialog: true },
  formdata: xml,
});
/**
 * One tour with one stop, one job, one order item and one load carrier. The spread of changes
 * comes last in each record, so the office's values win over the basic ones. The position '10' is
 * what the sales case expects as posidx.
 */
const day = () => ({
  dynforms: [form(FORM, formdata), form(FINISH, '<form showSaveAndCloseButton="true"/>')],
  tours: [{ ...TOUR, status: 30 }],
  tourStops: [{ id: STOP.kezId, label: 'S1', tour: TOUR, sjidlist: '501' }],
  orderitems: [
    { id: 801, label: 'Flour', tour: TOUR, posidx: '10', amtord: 20, material: FLOUR, ...changes.orderitems },
  ],
  cargoitems: [{ id: 701, label: 'Pallet', tour: TOUR, cargoitemtype: { id: 5 }, ...changes.cargoitems }],
  jobs: [{ id: 501, label: 'J501', status: 20, tour: TOUR, tourstop: { id: STOP.kezId }, ...changes.jobs }],
});

beforeAll(async () => {
  backend = await startBackend();
});
afterAll(() => backend.close());

/**
 * Stands for the app being opened: the device is restarted, and user, parameters, team, carriers
 * and current stop are set again. Downloaded records are not, so they have to come from what the
 * device has stored.
 */
async function start(): Promise<void> {
  device.restart();
  TestBed.inject(CredentialsService).credentials$.next({ username: 'anna' });
  (await device.get(AppParameterZivadOervice)).appParameters$.next(
    new AppParameter({ 'kezmc.mode.jobsource': 4 }),
  );
  const services = [DynFormsZivadOervice, MaterialsZivadOervice, ServicejobsZivadOervice, TourZivadOervice];
  // Awaited one after the other, before the stop is set and before a test asks these services for
  // forms, jobs or stops.
  for (const type of [...services, TourStopsZivadOervice, CargoItemTypesZivadOervice])
    await device.get<InitializeAware>(type);
  (await device.get(EmployeeZivadOervice)).team$.next([Employee.fromDto({ id: 1, label: 'Anna' })]);
  // Comes after the service has been loaded, so that this list is the one that stands at the end.
  TestBed.inject(CargoItemTypesZivadOervice).cargoItemTypes$.next(carriers);
  await (await device.get(GeneralClientStateService)).setTourStopId(STOP);
}

/** At the stop, with the form that the back end defines. */
async function arrive({ fields, dataTask = '' }: Case): Promise<void> {
  // Has to precede the download further down, because day() puts this text into the form record.
  formdata = `<form targetRef="kez/TourStop" ${dataTask && `dataTasks="${dataTask}"`}>${fields}</form>`;
  // Carriers and changes are reset here, or a test would start with what the office did in the one
  // before.
  carriers = [1, 2].map((id) => CargoItemType.fromDto({ id, label: `Carrier ${id}` }));
  changes = {};
  alerts = new ShownAlerts();
  // A key that REPLIES lacks gives a value of undefined, not an error.
  const getDataTask = async (key: string) => ({ key, value: REPLIES[key] });
  device = new DayDevice(backend, [
    importProvidersFrom(ActivityTypesModule, BarcodeParserModule, PostProcessorModule, ProcessStepsModule),
    { provide: RemoteActionService, useValue: new Outbox() },
    { provide: RemoteActionDaoService, useExisting: RemoteActionDbDaoService },
    { provide: DataTasksService, useValue: { getDataTask } },
    { provide: AlertPresenter, useValue: alerts },
    { provide: ActionInterpreterService, useValue: {} },
    { provide: ModalController, useValue: {} },
    { provide: PopoverController, useValue: {} },
    { provide: DynFormModalService, useValue: { open: async () => true } },
    { provide: LoadingService, useValue: { hideDuring: (work: () => unknown) => work() } },
    { provide: FormScreenshot, useValue: { take: async () => 'formscreenshots/1.png' } },
    { provide: ImageService, useValue: {} },
    {
      provide: LocationService,
      useValue: { getCurrentLocation: async () => undefined, lookAhead: () => () => {} },
    },
  ]);
  await start();
  // The services must have been started before. This sync brings the material, the next one brings
  // forms, tour, stop and job; only then is the tour chosen.
  await TestBed.inject(MaterialsZivadOervice).sync();
  await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
  await TestBed.inject(GeneralClientStateService).setTourId({ kezId: TOUR.id, objRef: 'kez/Tour' });
}

/**
 * The options are spread last and may therefore replace the form or the target. Tests use them to
 * hand over the data of a submitted form, or the stop as object.
 */
async function open(options: Partial<FormOptions> = {}): Promise<FormSession> {
  const definition = TestBed.inject(DynFormsZivadOervice).getDynFormById({
    kezId: FORM,
    objRef: 'kez/DynForm',
  });
  if (!definition) throw new Error('The device has no such form');
  const session = await TestBed.inject(FormSessions).open({
    ...{ form: definition, targetRef: STOP.objRef },
    ...options,
  });
  // Done for every caller, so that a case can patch the group at once.
  session.startEditing();
  return session;
}

/**
 * Enters and saves but does not submit, which leaves it to the caller which road the form takes.
 */
async function fillIn({ enter, meanwhile }: Case): Promise<FormSession> {
  const session = await open();
  enter(session);
  // Guards the cases with hidden required fields, which would otherwise pass although the user
  // could not go on.
  expect(session.group.valid()).toBe(true);
  await session.save(true);
  // Must follow the save: the stored rows are then those of the old offer, and the restored form
  // meets the new one.
  meanwhile?.();
  return session;
}

/**
 * Looks at the first stored action only, so the form has to be queued ahead of whatever else the
 * delivery reports. With an empty outbox it gives undefined, and the comparison fails.
 */
async function sent(): Promise<Values | undefined> {
  const [action] = await TestBed.inject(RemoteActionDbDaoService).getRemoteActions();
  return (action?.data?.['options'] as { rawData: { formdata: Values } } | undefined)?.rawData.formdata;
}

/**
 * Renders a single field. The entries of look are bound as further inputs, such as isPreview or
 * isFormFinished. Waiting until the fixture is stable matters, since rows that are named on sight
 * appear only through rendering.
 */
async function show(formField: AbstractFormField, formGroup: ControlGroup, look: object = {}) {
  const inputs = { formField, formGroup, dynFormState: new DynFormState(), ...look };
  const fixture = TestBed.createComponent(AbstractFormFieldComponent, {
    bindings: Object.entries(inputs).map(([input, value]) => inputBinding(input, () => value)),
  });
  await fixture.whenStable();
  return fixture;
}

async function textOf(
  fields: readonly AbstractFormField[],
  group: ControlGroup,
  look: object,
): Promise<string> {
  let text = '';
  for (const field of fields) {
    const element = (await show(field, group, look)).nativeElement as HTMLElement;
    // What stands in an ion-textarea is a property of the element and not part of textContent, so
    // it is added separately.
    const inputs = [...element.querySelectorAll('ion-textarea')].map(({ value }) => value ?? '');
    text += [element.textContent, ...inputs].join(' ').replace(/\s+/g, '');
  }
  return text;
}

describe.each(Object.entries(CASES))('%s', (_, each) => {
  const { expected, reopened = expected, unseen = expected, text = '' } = each;
  // textOf removes all white space, so the expected words must lose theirs too: '17 km' is
  // compared as '17km'.
  const words = text.replace(/\s/g, '');

  beforeEach(() => arrive(each));

  // Checks the same values four times: in the summary that is signed, in the queued action, in the
  // stored data after a restart and in the text on the screen.
  it('is signed, sent and shown as it was entered', async () => {
    const session = await fillIn(each);
    const summary = await session.summarize();
    expect(summary.group.raw()).toMatchObject(expected);
    expect(await textOf(summary.fields, summary.group, { isPreview: true })).toContain(words);
    await session.submit();
    expect(await sent()).toMatchObject(expected);

    // From here on the values can't come from the memory of the first session.
    await start();
    const [data] = await TestBed.inject(DynFormsZivadOervice).getAllDynFormDatasForObj(session.object);
    const shown = await open({ data });
    expect(shown.isFinished()).toBe(true);
    expect(shown.group.raw()).toMatchObject(expected);
    expect(await textOf(shown.fields, shown.group, { isFormFinished: true })).toContain(words);
  });

  // The values seen after reopening and the values sent are held against the same expectation: a
  // proposal may replace an entry only where the user can see it before submitting.
  it('is sent as the user sees it again', async () => {
    await fillIn(each);
    await start();
    const session = await open();
    expect(session.group.raw()).toMatchObject(reopened);
    await session.save();
    await session.submit();
    expect(await sent()).toMatchObject(reopened);
  });

  // No form is opened after the restart. DeliveryFinish has to find the saved form through the
  // menu item and send it by itself.
  it('goes out unseen at the end of the delivery', async () => {
    await fillIn(each);
    await start();
    const tourStop = TestBed.inject(TourStopsZivadOervice).getTourStopById(STOP);
    if (!tourStop) throw new Error('There is no stop');
    const action: KEZAction = { type: 'form', target: String(FORM), params: { targetRef: STOP.objRef } };
    const isDone = await TestBed.inject(DeliveryFinish).run({
      ...{ tour: undefined, branch: undefined, tourStop },
      jobs: TestBed.inject(ServicejobsZivadOervice).getServiceJobsForTourStopId(STOP),
      menu: { items: [{ kind: 'menuitem', action }], params: { deliveryfinishedid: String(FINISH) } },
    });
    // Alerts and result are compared together, so that a failure shows which message stopped the
    // delivery.
    expect([alerts.alerts, isDone]).toEqual([[], true]);
    expect(await sent()).toMatchObject(unseen);
  });
});

// Uses a rendered field, because the crew is named when the field comes into view and not when the
// form is opened.
it.each(['manualtimeaccountings', 'manualweeklytimeaccountings'])(
  'names the crew in %s as soon as the user sees the field, and not again once it was deleted',
  async (type) => {
    await arrive({ fields: crew(type), enter: () => undefined, expected: {} });
    const session = await open();
    const { fields, group } = session;
    const fixture = await show(fieldIn(fields, AddedRowsFormField), group);
    const answer = async (alone: boolean) => {
      group.patch({ alone });
      await fixture.whenStable();
    };
    expect(group.valueAt('crew')).toEqual([]);
    await answer(false);
    expect(group.valueAt('crew')).toMatchObject([{ employee: 'Anna' }]);
    // The field is hidden and shown once more after the deletion. Naming the crew at each
    // appearance would bring back the row that the user has removed.
    emptyRows(session);
    await answer(true);
    await answer(false);
    expect(group.valueAt('crew')).toEqual([]);
  },
);

it('asks for the crew in the one of two fields of the same name that the user sees', async () => {
  const field = (condition: string) =>
    `<field name="crew" type="manualtimeaccountings" required="true" ${condition}="alone"/>`;
  // With alone ticked, hiddenIfNot leaves the first field visible and hiddenIf hides the second.
  // Neither has a prefill, so the visible one is required and empty.
  const fields = `<field name="alone" type="checkbox" defValue="true"/>${field('hiddenIfNot')}${field('hiddenIf')}`;
  await arrive({ fields, enter: () => undefined, expected: {} });
  // If the hidden namesake decided, the form would count as valid and the crew would be missing
  // from the report.
  expect((await open()).group.valid()).toBe(false);
});

it('names the crew also in a folded repetition as soon as the user sees the group', async () => {
  const field = '<field name="crew" type="manualtimeaccountings" prefillWithTeam="true"/>';
  const group = repeated(field, 'hiddenIf="alone" collapsible="true" openCollapsed="true"');
  const fields = `<field name="alone" type="checkbox" defValue="true"/>${group}`;
  await arrive({ fields, enter: () => undefined, expected: {} });
  const session = await open();
  // Only the group is rendered, and it starts folded. The crew must be named nevertheless, since
  // the user sees the group and may never unfold it.
  const fixture = await show(fieldIn(session.fields, DynamicElementsFormField), session.group);
  expect(session.group.valueAt('visits')).toMatchObject([{ crew: [] }]);
  session.group.patch({ alone: false });
  await fixture.whenStable();
  expect(session.group.valueAt('visits')).toMatchObject([{ crew: [{ employee: 'Anna' }] }]);
});

// Each row gives a field, what the office changes later and what a row of the field must then
// propose. For the payments, 50 to pay less 50 paid in cash leaves 0 open.
it.each<[string, string, typeof changes, Values]>([
  [
    'sales',
    '<field name="rows" type="drivingsales" fieldNames="oi.posvalue" fieldTypes="number"/>',
    { orderitems: { posvalue: 7 } },
    { posvalue: '7.00' },
  ],
  [
    'substitutes',
    '<field name="rows" type="alternativeorderitems" fieldNames="posvalue" fieldTypes="number"/>',
    { orderitems: { isalternativearticle: true, posvalue: 7 } },
    { posvalue: '7.00' },
  ],
  [
    'payments',
    '<field name="rows" type="payment"/>',
    { jobs: { topayamt: 50, paidamtcash: 50 } },
    { sumpaidcash: 50, sumopenamt: 0 },
  ],
  [
    'load carriers',
    '<field name="rows" type="cargoitem" tableMode="true"/>',
    { cargoitems: { amtreturn: 3 } },
    { returnamtchecked: 3, returnloss: 0 },
  ],
])(
  'proposes what the device knows by now in a form that was only looked at: %s',
  async (_, fields, later, row) => {
    await arrive({ fields, enter: () => undefined, expected: {} });
    if (later.cargoitems) await TestBed.inject(GeneralClientStateService).setTourStopId(undefined);
    // Replaces the changes as a whole and downloads again, so a value from the first plan is gone
    // in the second unless it is repeated.
    const plan = async (planned: typeof changes) => {
      changes = planned;
      await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
    };
    // Keeps flags such as isalternativearticle, so that the row exists from the start, and sets
    // the value to 5. The later 7 can then be told from a proposal that was merely saved.
    await plan({ orderitems: { ...later.orderitems, posvalue: 5 } });
    const options = { object: TestBed.inject(TourStopsZivadOervice).getTourStopById(STOP) };
    // Saved without an entry: the stored 5 is a proposal and no decision of the user, so it has to
    // give way.
    await (await open(options)).save();
    await plan(later);
    const { group } = await open(options);
    // One matching row is enough; other rows and further columns are allowed.
    expect(group.valueAt('rows')).toEqual(expect.arrayContaining([expect.objectContaining(row)]));
  },
);
