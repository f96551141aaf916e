import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { AppParameter } from '../../_model/app-parameter';
import { Branch } from '../../_model/branch';
import { ClientState } from '../../_model/client-state';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { PlaceType } from '../../_model/place';
import { Servicejob } from '../../_model/servicejob';
import { TourStop } from '../../_model/tour-stop';
import { MapApp, MapApps } from '../../_platform/map-apps/map-apps';
import { StartNavigateActionHandler } from '../action-interpreter/handlers/start-navigate.action-handler';
import { AlertPresenter } from '../alert/alert-presenter';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { BranchesService } from '../branches/branches.service';
import { ClientStateService } from '../client-state/client-state.service';
import { LoadingPresenter } from '../loading/loading-presenter';
import { LoggingService } from '../logging/logging.service';
import { PreferencesService } from '../preferences/preferences.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { ToastService } from '../toast/toast.service';
import { TourStopsService } from '../tour-stop/tour-stops.service';
import { NavigationService } from './navigation.service';

const { APPLE, GOOGLE } = MapApp;

const POSITION = { validlatitude: 1.5, validlongitude: 0 };
const PRECISE = { ...POSITION, geodataisaddresspreciseormanual: true };
const JOBS = [
  { id: 1, label: 'Roof', ...PRECISE, pcdecity: '8000 Zürich', fullstreet: 'Weg 1' },
  { id: 2, label: 'Cellar', pcdecity: '8000 Zürich', fullstreet: 'Weg 1' },
  { id: 3, label: 'Lost' },
].map((dto) => Servicejob.fromDto(dto));
const BRANCHES = [4, 5].map((id) =>
  Branch.fromDto({ id, label: `Shop ${id}`, ...PRECISE, location: { id: 1, label: 'Platz 3, Bern' } }),
);
const STOP = TourStop.fromDto({ id: 6, label: '', branchidlist: '5_4' });

const find = <T extends { id: KEZObjectId }>(list: T[], id: KEZObjectId | undefined) =>
  list.find((object) => object.id.kezId === id?.kezId);
const id = (kezId: number) => ({ kezId, objRef: '' });

describe('on the way to a destination', () => {
  let alerts: ShownAlerts;
  let installed: MapApp[];
  let opened: string[];
  let preferred: string | undefined;
  let state: ClientState;
  let parameters: Record<string, unknown>;

  beforeEach(() => {
    alerts = new ShownAlerts();
    installed = [APPLE];
    opened = [];
    preferred = undefined;
    state = new ClientState();
    parameters = {};
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        { provide: LoggingService, useClass: SilentLogger },
        { provide: AlertPresenter, useValue: alerts },
        {
          provide: LoadingPresenter,
          useValue: { create: async () => ({ present: async () => {}, dismiss: async () => {} }) },
        },
        {
          provide: MapApps,
          useValue: {
            supported: [APPLE, GOOGLE],
            isInstalled: async (app: MapApp) => installed.includes(app),
            open: async (app: MapApp, query: string) => {
              if (installed.includes(app)) opened.push(`${app} ${query}`);
              return installed.includes(app);
            },
          },
        },
        {
          provide: PreferencesService,
          useValue: {
            getPreferredMapApp: async () => preferred,
            setPreferredMapApp: async (app: string) => void (preferred = app),
          } satisfies Partial<PreferencesService>,
        },
        {
          provide: AppParameterService,
          useFactory: () => ({ appParameters$: new BehaviorSubject(new AppParameter(parameters)) }),
        },
        { provide: ClientStateService, useFactory: () => ({ theState: new BehaviorSubject(state) }) },
        {
          provide: ServicejobsService,
          useValue: { getServiceJobById: (jobId?: KEZObjectId) => find(JOBS, jobId) },
        },
        {
          provide: BranchesService,
          useValue: { getBranchById: (branchId?: KEZObjectId) => find(BRANCHES, branchId) },
        },
        { provide: TourStopsService, useValue: { getTourStopById: () => STOP } },
        { provide: ToastService, useValue: { show: async (text: string) => opened.push(text) } },
        { provide: NavController, useValue: { navigateForward: async (url: string) => opened.push(url) } },
      ],
    });
  });

  const navigateTo = (target: Parameters<NavigationService['navigateTo']>[0]) =>
    TestBed.inject(NavigationService).navigateTo(target);
  const start = () => TestBed.inject(StartNavigateActionHandler).executeAction();
  const coords = { latitude: 1.5, longitude: 2.25 };

  it.each([
    [APPLE, { name: 'A & B', coords }, 'll=1.5,2.25&q=A%20%26%20B&t=h&dirflg=g'],
    [APPLE, { coords }, 'll=1.5,2.25&t=h&dirflg=g'],
    [APPLE, { name: 'X', addr: 'Bern, Weg #1' }, 'q=Bern%2C%20Weg%20%231&t=h&dirflg=g'],
    [GOOGLE, { name: 'Depot (old)', coords }, 'daddr=1.5,2.25(Depot%20%28old%29)&lyrs=y'],
    [GOOGLE, { name: 'X', addr: 'Bern' }, 'daddr=Bern&lyrs=y'],
  ])('%s gets %o as a link', async (app, target, query) => {
    installed = [app];
    await navigateTo(target);
    expect(opened).toEqual([`${app} ${query}`]);
  });

  it('the user picks one of several apps and may keep the choice', async () => {
    installed = [APPLE, GOOGLE];
    await navigateTo({ coords });
    expect(alerts.lastButtons.map(({ text }) => text)).toEqual(['Apple Karten', 'Google Maps', 'Abbrechen']);
    await alerts.tap('Google Maps', ['save'] as unknown as Record<string, unknown>);
    await vi.waitFor(() => expect(opened).toHaveLength(1));
    await navigateTo({ coords });
    expect(opened).toHaveLength(2);
    installed = [APPLE];
    await navigateTo({ coords });
    expect(opened[2]).toMatch(APPLE);
    expect(alerts.alerts).toHaveLength(1);
  });

  it('a browser that opens nothing without a tap gets one', async () => {
    vi.spyOn(TestBed.inject(MapApps), 'open').mockResolvedValueOnce(false);
    await navigateTo({ coords });
    expect([alerts.last.header, opened]).toEqual(['Apple Karten öffnen?', []]);
    void alerts.tap('Öffnen');
    // In the same moment.
    expect(opened).toHaveLength(1);
  });

  it('a phone without a map app says so', async () => {
    installed = [];
    await navigateTo({ coords });
    expect(alerts.last.message).toMatch(/wurde gefunden:Apple Karten, Google Maps$/);
  });

  it.each<[string, Partial<ClientState>, Record<string, unknown>, string]>([
    ['the job of a trip', { serviceJobId: id(2), targetServiceJobId: id(1) }, {}, 'll=1.5,0&q=Roof'],
    ['the first customer of a stop', { tourStopId: id(6), branchId: id(4) }, {}, 'll=1.5,0&q=Shop%205'],
    ['a customer', { branchId: id(4) }, {}, 'll=1.5,0&q=Shop%204'],
    [
      'the company',
      { targetPlace: { placeType: PlaceType.EMP_WORKPLACE }, branchId: id(4) },
      { compname: 'Kez', complat: 1, compcity: '3000 Bern' },
      'q=3000%20Bern%2C%20&t',
    ],
    [
      'a company that is nowhere',
      { targetPlace: { placeType: PlaceType.EMP_WORKPLACE } },
      {},
      'Keine GPS Daten',
    ],
    [
      'home',
      { targetPlace: { placeType: PlaceType.EMP_HOME } },
      { emplat: '1', emplon: '2' },
      'll=1,2&q=Wohnort',
    ],
    ['home without a position', { targetPlace: { placeType: PlaceType.EMP_HOME } }, {}, 'Keine GPS Daten'],
    [
      'an imprecise job when nobody wants a warning',
      { serviceJobId: id(2) },
      { 'kezmc.navigate.alert-geodata-not-precise-or-manual': 'false' },
      'q=8000%20Z%C3%BCrich%2C%20Weg%201',
    ],
  ])('leads to %s', async (_, current, given, expected) => {
    Object.assign(state, current);
    parameters = given;
    await start();
    expect(opened).toHaveLength(1);
    expect(opened[0]).toContain(expected);
  });

  it.each([
    { job: 2, given: {}, header: 'Ungenaue Koordinaten', to: 'q=8000' },
    {
      job: 1,
      given: { 'kezmc.navigate.alert-geodata-not-manual': true },
      header: 'Mögliche ungenaue Koordinaten',
      to: 'll=1.5,0',
    },
  ])('warns: $header', async ({ job, given, header, to }) => {
    state.serviceJobId = id(job);
    parameters = given;
    await start();
    expect(alerts.last.header).toBe(header);
    await alerts.tap('Position prüfen');
    await alerts.tap('Navigation starten');
    await vi.waitFor(() => expect(opened).toHaveLength(2));
    expect(opened[0]).toBe('/feature/map');
    expect(opened[1]).toContain(to);
  });

  it('tells of a job without any address, and of one that is gone', async () => {
    parameters = { 'kezmc.navigate.alert-geodata-not-precise-or-manual': false };
    state.serviceJobId = id(3);
    await start();
    state.serviceJobId = id(99);
    await start();
    expect(alerts.alerts.map(({ subHeader }) => subHeader)).toEqual(['Lost', undefined]);
    expect(opened).toEqual([]);
  });
});
