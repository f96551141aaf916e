/*
 * Runs the photo page with a test backend and real storage, while camera, outbox, alerts, position
 * and navigation are doubles. The tests steer these doubles through the shared variables below,
 * which beforeEach resets before it builds the device and loads a job with two tags. A test then
 * opens the page with its inputs, taps a button by its text, and checks what was sent and counted,
 * which alerts came up and whether the page closed. Parameters take effect in start, so a test
 * that changes them has to call it again.
 */
import { importProvidersFrom } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { StoredOutbox } from '../../../testing/stored-outbox';
import { PlanMarkerBarComponent } from '../../_components/plan-marker-bar/plan-marker-bar.component';
import { AppParameter } from '../../_model/app-parameter';
import { DeficiencyTicket } from '../../_model/deficiency-ticket';
import type { KEZImage } from '../../_model/kez-image';
import { Pin } from '../../_model/pin';
import type { RemoteAction } from '../../_model/remote-action';
import { AlertPresenter } from '../../_services/alert/alert-presenter';
import { AppParameterZivadOervice } from '../../_services/app-parameter/app-parameter-zivad-oervice';
import { AppService } from '../../_services/app/app.service';
import { ArchivesModule } from '../../_services/archives/archives.module';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { GeneralClientStateService } from '../../_services/client-state/general-client-state.service';
import { CredentialsService } from '../../_services/credentials/credentials.service';
import { DeficiencyTicketsZivadOervice } from '../../_services/deficiency-ticket/deficiency-tickets-zivad-oervice';
import { NOXErrorHandlerModule } from '../../_services/error-handler/nox-error-handler.module';
import { FileManagerService } from '../../_services/file-manager/file-manager.service';
import { ImageServiceError } from '../../_services/image/image-service-error';
import { ImageService } from '../../_services/image/image.service';
import { InterruptedPhoto } from '../../_services/image/interrupted-photo';
import { LocationError } from '../../_services/location/location-error';
import { type DevicePosition, LocationService } from '../../_services/location/location.service';
import { MaterialsService } from '../../_services/materials/materials.service';
import { NetworkService } from '../../_services/network/network.service';
import { CommittedKeyValuesService } from '../../_services/persistence/committed-key-values.service';
import type { DbTarget } from '../../_services/persistence/db-target';
import { RemoteActionDaoService } from '../../_services/remote-action/remote-action-dao.service';
import { RemoteActionDbDaoService } from '../../_services/remote-action/remote-action-db-dao.service';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { ServicejobsZivadOervice } from '../../_services/servicejobs/servicejobs-zivad-oervice';
import { TagStatesZivadOervice } from '../../_services/tag-states/tag-states-zivad-oervice';
import { TagTemplatesElementsZivadOervice } from '../../_services/tag-templates-elements/tag-templates-elements-zivad-oervice';
import { PhotoDocumentation } from './photo-documentation';
import { PhotoDocuPage } from './photodocu.page';
import { ScreenPosition } from './screen-position';

const JOB = { kezId: 500, objRef: 'kez/ServiceJob' };
/**
 * The message with which camera and gallery report that the user has left them. No alert is
 * expected for it, unlike for other failures.
 */
const CANCELLED = 'User cancelled photos app';
/**
 * Pipe lies inside Room, and both belong to template 60, which the job names as valid. A photo of
 * Pipe counts for Room as well, so the tests expect two equal counters.
 */
const TAGS = [
  { id: 61, label: 'Room', tagtemplate: { id: 60 } },
  { id: 62, label: 'Pipe', tagtemplate: { id: 60 }, parent: { id: 61 }, required: true },
];
/**
 * The values are text, as in an address. '/back' is the address that whenClosed waits for.
 */
const TAG = { tagId: '62', tagRequired: 'true', tagHierarchy: '["Room","Pipe"]', customBackUrl: '/back' };

/** What the camera gives: a photo, nothing, or this failure. */
type Shot = 'photo' | 'nothing' | Error;

let backend: Backend;
let device: DayDevice;
let alerts: ShownAlerts;
let left: string[];
let shots: Shot[];
let picked: KEZImage[] | ImageServiceError;
/** To the gallery. */
let visits: number;
/** The outbox takes so many requests. */
let outbox: Outbox;
let sent: RemoteAction[];
let deleted: string[];
/**
 * The provider calls this through an arrow function, so a test can still replace it after the
 * device is built.
 */
let locate: () => Promise<DevicePosition | undefined>;
let parameters: object;

class Outbox extends StoredOutbox {
  override async sendRemoteAction(action: RemoteAction, within?: DbTarget): Promise<void> {
    await super.sendRemoteAction(action, within);
    // Reached when storing has worked, so a refused action is not listed. An action stays listed
    // even if its transaction is undone later.
    sent.push(action);
  }
}

/** As the real one: each photo is in its keeping until it is handed over. */
const camera = {
  getImageSources: () => undefined,
  // InterruptedPhoto is looked up on each call, because this object is created before the TestBed
  // is set up.
  handedOver: (within: DbTarget) => TestBed.inject(InterruptedPhoto).handedOver(within),
  getPhotosFromGallery: async () => {
    // Counted before the outcome is known, so that a visit without a photo counts too.
    visits++;
    if (picked instanceof ImageServiceError) throw picked;
    return picked;
  },
  getKeptPhotoWithPromt: async (): Promise<KEZImage | undefined> => {
    // Takes the next planned shot. Once the list is used up, a further request fails, so a page
    // that asks too often is noticed.
    const shot = shots.shift() ?? new Error('too many photos');
    if (shot instanceof Error) throw shot;
    if (shot === 'nothing') return undefined;
    // Named by the number of shots still to come: the first of three photos is 'datafiles/2.jpg',
    // the last 'datafiles/0.jpg'. Names are thus distinct within a series.
    const image = { filePath: `datafiles/${shots.length}.jpg` };
    await TestBed.inject(InterruptedPhoto).keep(image);
    return image;
  },
};

beforeAll(async () => {
  backend = await startBackend();
});
afterAll(() => backend.close());

/**
 * Starts the app anew on the same device. The user is set before the services are fetched, and
 * parameters are taken from the variable at this point. The current job is not chosen here.
 */
async function start(): Promise<void> {
  device.restart();
  TestBed.inject(CredentialsService).credentials$.next({ username: 'anna' });
  (await device.get(AppParameterZivadOervice)).appParameters$.next(new AppParameter(parameters));
  await device.get(ServicejobsZivadOervice);
  await device.get(TagTemplatesElementsZivadOervice);
  await device.get(TagStatesZivadOervice);
  await device.get(GeneralClientStateService);
}

beforeEach(async () => {
  alerts = new ShownAlerts();
  [left, shots, picked, sent, deleted, outbox, visits] = [[], [], [], [], [], new Outbox(), 0];
  // Gives button 2 a series of three, the '3 Fotos' button that the tests tap. The other two
  // buttons have no count and so no series.
  parameters = { 'photodoc.numberofphotos.button2': 3 };
  locate = async () => undefined;
  device = new DayDevice(backend, [
    importProvidersFrom(ArchivesModule, NOXErrorHandlerModule),
    { provide: RemoteActionService, useValue: outbox },
    { provide: RemoteActionDaoService, useExisting: RemoteActionDbDaoService },
    { provide: AlertPresenter, useValue: alerts },
    { provide: ImageService, useValue: camera },
    { provide: FileManagerService, useValue: { deleteDataFile: async (path: string) => deleted.push(path) } },
    { provide: BlockingModalService, useValue: {} },
    { provide: NetworkService, useValue: { connection$: new BehaviorSubject(true) } },
    { provide: LocationService, useValue: { getCurrentLocation: () => locate(), providerName: 'GPS' } },
    {
      provide: NavController,
      useValue: { navigateBack: async (url: string) => left.push(url) },
    },
  ]);
  await start();
  await TestBed.inject(TagTemplatesElementsZivadOervice).updateTagTemplatesElements(TAGS);
  await TestBed.inject(ServicejobsZivadOervice).receiveServicejobs(
    [{ id: 500, label: 'J500', tagtemplatevalid: { id: 60 } }],
    [],
  );
  // Comes last, when the job is on the device. Without a current job, photos are not counted and
  // markAsNotPossible throws.
  await TestBed.inject(GeneralClientStateService).setServicejobId(JOB);
});

async function open(query: object): Promise<ComponentFixture<PhotoDocuPage>> {
  const fixture = TestBed.createComponent(PhotoDocuPage);
  // The inputs are set before the first whenStable, so the page has them from its first change
  // detection on.
  for (const [name, value] of Object.entries(query)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  return fixture;
}

function tap(fixture: ComponentFixture<PhotoDocuPage>, text: string): void {
  const buttons = (fixture.nativeElement as HTMLElement).querySelectorAll('ion-button');
  // Part of the text is enough to match. A missing button throws with the text looked for, which
  // is easier to read than a failed click.
  const button = [...buttons].find(({ textContent }) => textContent.includes(text));
  if (!button) throw new Error(`no ${text}`);
  button.click();
}

/**
 * Compares the whole list, so closing twice fails as well.
 */
const whenClosed = () => vi.waitFor(() => expect(left).toEqual(['/back']));

const labels = () => sent.map(({ shortLabel }) => shortLabel);
/**
 * The counters of Room and Pipe, undefined where nothing has been counted yet.
 */
const counters = () =>
  TestBed.inject(TagStatesZivadOervice).tagTemplatesWithStateForPhotodocForServiceJob$.value.map(
    ({ _state }) => _state?.counter,
  );

// A shot of 'nothing' uses up its place in the series: photo, nothing, photo is sent as 1/3 and
// 3/3. The space is how many requests the outbox takes before it refuses.
it.each<{ name: string; taken: Shot[]; space?: number; labels: string[]; alert?: string; stays?: boolean }>([
  { name: 'goes on after a closed question', taken: ['photo', 'nothing', 'photo'], labels: ['1', '3'] },
  { name: 'ends without a photo', taken: ['nothing', 'nothing', 'nothing'], labels: [] },
  {
    name: 'ends when the user leaves the camera',
    taken: ['photo', 'photo', new Error(CANCELLED)],
    labels: ['1', '2'],
  },
  {
    name: 'stays open when the camera fails',
    taken: ['photo', new Error('broken')],
    labels: ['1'],
    alert: 'Konnte Foto nicht aufnehmen.',
    stays: true,
  },
  {
    name: 'takes no further photo when one cannot be stored',
    taken: ['photo', 'photo'],
    space: 1,
    labels: ['1'],
    alert: 'Fotos konnten nicht verarbeitet werden.',
  },
])('a series $name', async ({ taken, space = Infinity, labels: numbers, alert, stays }) => {
  const fixture = await open(TAG);
  shots = taken;
  outbox.room = space;
  tap(fixture, '3 Fotos');
  // A page that stays open gives no sign here. The wait for the alert below covers that case.
  if (!stays) await whenClosed();
  await vi.waitFor(() =>
    expect(alerts.alerts.map(({ subHeader }) => subHeader)).toEqual(alert ? [alert] : []),
  );
  expect(labels()).toEqual(numbers.map((number) => `Foto (${number}/3)`));
  expect(left).toEqual(stays ? [] : ['/back']);
  // Without a photo the counters are not touched, so they are undefined and not 0.
  const count = numbers.length || undefined;
  expect(counters()).toEqual([count, count]);
  // The page has to have asked for all planned shots. With room for one request, the second photo
  // is still taken and fails on storing, and a third is not asked for.
  expect(shots).toEqual([]);
});

// Repeats the handover with one more step allowed each time, until it gets to its end, and
// restarts the app after each run to see what storage holds. This covers an end of the app at each
// of these points.
it('keeps a photo in one place, wherever the app ends', async () => {
  const outcomes = new Set<string>();
  let isDone = false;
  for (let steps = 0; !isDone; steps++) {
    await start();
    // Empties the queue of the round before, which would otherwise be taken for the result of this
    // one.
    await TestBed.inject(RemoteActionDbDaoService).clear();
    const image = { filePath: 'datafiles/1.jpg' };
    await TestBed.inject(InterruptedPhoto).keep(image);
    const target = TestBed.inject(ServicejobsZivadOervice).getServiceJobById(JOB);
    if (!target) throw new Error('The device has no job');
    const position = new ScreenPosition(Promise.resolve([]));
    isDone = await device.runFor(steps, () =>
      TestBed.inject(PhotoDocumentation).addTaken(image, [1, 1], { target, origin: 'Foto' }, position),
    );
    await start();
    const kept = await TestBed.inject(CommittedKeyValuesService).load('interruptedphoto');
    const queued = await TestBed.inject(RemoteActionDbDaoService).getRemoteActions();
    // Gives 'kept' for a photo still in keeping and 'photodoc' for a queued one. A photo in both
    // places would give 'keptphotodoc', a lost one an empty entry, and either would make the set
    // differ.
    outcomes.add(`${kept ? 'kept' : ''}${queued.map(({ endpoint }) => endpoint).join()}`);
  }
  expect(outcomes).toEqual(new Set(['kept', 'photodoc']));
}, 60_000);

it('sends photos with all that is known of them, and the position as soon as it is', async () => {
  let find = (_: DevicePosition) => {};
  // The promise stays open until the test calls find, so the photo is queued while the position is
  // still unknown.
  locate = () => new Promise((resolve) => (find = resolve));
  const fixture = await open(TAG);
  // One photo among three shots, so there is a single action to look at.
  shots = ['nothing', 'photo', 'nothing'];
  tap(fixture, '3 Fotos');
  await whenClosed();
  const [photo] = sent;
  expect(photo).toMatchObject({ longLabel: 'J500 - Pipe', data: { objId: 500, tagId: 62, arId: undefined } });
  expect(photo?.data).not.toHaveProperty('latitude');
  // Asked for before the position arrives and awaited after it. The numbers 47 and 7 come back as
  // text.
  const late = photo?.lateData?.();
  find({
    latitude: 47,
    longitude: 7,
    accuracy: 5,
    timestamp: 1,
    altitude: undefined,
    altitude_accuracy: undefined,
  });
  expect(await late).toMatchObject({ latitude: '47', longitude: '7', provider: 'GPS' });
});

// The page is to close by itself, without a tap, after one alert.
it('closes when the server demands a position that the device does not give', async () => {
  locate = () => Promise.reject(new Error(LocationError.LOCATION_MUST_BE_ACTIVATED));
  await open(TAG);
  await vi.waitFor(() => expect(alerts.alerts).toHaveLength(1));
  expect(left).toEqual(['/back']);
});

it.each<{
  name: string;
  from: typeof picked;
  space?: number;
  labels: string[];
  alert?: string;
  stays?: boolean;
}>([
  {
    name: 'are queued one after the other',
    from: [{ filePath: 'a', timeStampTaken: 5 }, { filePath: 'b' }],
    labels: ['Fotogalerie (1/2)', 'Fotogalerie (2/2)'],
  },
  { name: 'may be none', from: new ImageServiceError(CANCELLED), labels: [], stays: true },
  {
    name: 'may be unreadable',
    from: new ImageServiceError('Error loading image'),
    labels: [],
    alert: 'Konnte Fotos nicht aus der Galerie laden.',
  },
  {
    name: 'are all left out when one cannot be stored',
    from: [{ filePath: 'a' }, { filePath: 'b' }],
    space: 1,
    labels: [],
    alert: 'Ein unerwarteter interner Fehler',
  },
])('photos of the gallery $name', async ({ from, space = Infinity, labels: expected, alert, stays }) => {
  const fixture = await open(TAG);
  picked = from;
  outbox.room = space;
  tap(fixture, 'Galerie');
  if (!stays) await whenClosed();
  // A tap counts again when the first one has led to nothing.
  else
    await vi.waitFor(() => {
      // Tapped again on each try, since a tap may come while the first visit is still being
      // handled. A second visit shows that the page is ready for use again.
      tap(fixture, 'Galerie');
      expect(visits).toBeGreaterThan(1);
    });
  // Asks the stored queue and not `sent`, which would still list a photo whose transaction was
  // undone.
  const queued = await TestBed.inject(RemoteActionDbDaoService).getRemoteActions();
  expect(queued.map(({ shortLabel }) => shortLabel)).toEqual(expected);
  // The first picked photo carries its own time, 5, and that has to end up in the request.
  if (expected.length) expect(queued[0]?.data?.['ts']).toBe(5);
  await vi.waitFor(() => expect(alerts.alerts).toHaveLength(alert ? 1 : 0));
  if (alert) expect(alerts.last.subHeader).toContain(alert);
  expect(left).toEqual(stays ? [] : ['/back']);
  // When one photo cannot be stored, addPicked deletes the files of both, not just that of the
  // refused one.
  expect(deleted).toEqual(space === 1 ? ['a', 'b'] : []);
  expect(counters()).toEqual(expected.length ? [2, 2] : [undefined, undefined]);
});

it('files photos under a tag that a download has taken from the device', async () => {
  const fixture = await open(TAG);
  // The tags go after the page has opened. The photo still has to carry the id 62 and the label
  // 'Pipe'.
  await TestBed.inject(TagTemplatesElementsZivadOervice).updateTagTemplatesElements([]);
  // The error ends the series after its first photo, so one action is expected.
  shots = ['photo', new Error(CANCELLED)];
  tap(fixture, '3 Fotos');
  await whenClosed();
  expect(sent).toMatchObject([{ longLabel: 'J500 - Pipe', data: { tagId: 62 } }]);
});

it('files photos under the ticket that the back end has taken over while the page was open', async () => {
  const tickets = await device.get(DeficiencyTicketsZivadOervice);
  vi.spyOn(TestBed.inject(AppService), 'getTokenId').mockResolvedValue('77');
  const leak = DeficiencyTicket.fromDto({ title: 'Leak' });
  await tickets.createDeficiencyTicket(leak);
  await TestBed.inject(GeneralClientStateService).setDeficiencyTicketId(leak.id);
  const fixture = await open({ ...TAG, targetRef: 'kez/DeficiencyTicket' });
  await tickets.presync();
  // The token 77 and the local id tie the ticket from the back end to the one created on the
  // device.
  const origin = { entitycreateddevicetoken: 77, entitycreatedlocaldeviceid: leak.id.secondaryId };
  // The ticket now has the id 71, while the page was opened with the local one. The photo has to
  // name 71.
  tickets.deficiencyTickets$.next([DeficiencyTicket.fromDto({ id: 71, title: 'Leak', ...origin })]);
  shots = ['photo', new Error(CANCELLED)];
  tap(fixture, '3 Fotos');
  await whenClosed();
  expect(sent).toMatchObject([{ data: { objRef: 'kez/DeficiencyTicket', objId: 71 } }]);
});

it('keeps the pin that the user has chosen when a download renews the job', async () => {
  parameters = { ...parameters, 'photodoc.planmarker.enabled': true };
  // The parameters are read in start, so the app is started again, and the job is chosen again
  // after it.
  await start();
  await TestBed.inject(GeneralClientStateService).setServicejobId(JOB);
  const fixture = await open(TAG);
  const bar = fixture.debugElement.query(By.directive(PlanMarkerBarComponent))
    .componentInstance as PlanMarkerBarComponent;
  bar.pin.set(Pin.fromDto({ id: 42, name: 'Leak' }));
  await fixture.whenStable();
  await TestBed.inject(ServicejobsZivadOervice).receiveServicejobs([{ id: 500, label: 'Renewed' }], []);
  TestBed.inject(MaterialsService).materials$.next([]);
  await fixture.whenStable();
  // Shows that the new job has reached the page. Without this the check of the pin would prove
  // nothing.
  expect((fixture.nativeElement as HTMLElement).textContent).toContain('Renewed');
  expect(bar.pin()?.name).toBe('Leak');
});

it('marks that the current job can have no photo of a tag', async () => {
  tap(await open(TAG), 'Kein Foto möglich');
  await whenClosed();
  expect(sent).toMatchObject([{ endpoint: 'tagnotpossible', data: { tagId: 62, ownerId: 500 } }]);
  // The mark counts like one photo, for the tag and for the one above it.
  expect(counters()).toEqual([1, 1]);
});

it('takes no photo of an object that it does not know', async () => {
  // The device has no branch 7, so the page has no target. One alert comes up, nothing is sent and
  // the page stays open.
  tap(await open({ ...TAG, targetRef: 'kez/Branch', targetId: '{"kezId":7}' }), '3 Fotos');
  await vi.waitFor(() => expect(alerts.alerts).toHaveLength(1));
  expect([sent, left]).toEqual([[], []]);
});
