/*
 * Runs the handlers registered for photos and documents against stubbed services and compares what
 * the user would get to see. The stubs append their effects to `happened` as texts: an address
 * with its query, the options of the PDF viewer, a shared or deleted file, a photo with its
 * buttons. `run` finds a handler by its target, as the interpreter does. A test sets `viewer` and
 * `parameters` before its first `run`, because the factories read them once, on injection;
 * `failure` is read at each call.
 */
import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { PhotoViewService } from '../photo-view/photo-view.service';
import { AppParameter } from '../../_model/app-parameter';
import { Branch } from '../../_model/branch';
import { ClientState } from '../../_model/client-state';
import { ExtFile, ExtFileDownloadStatus } from '../../_model/ext-file';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { Servicejob } from '../../_model/servicejob';
import { TourStop } from '../../_model/tour-stop';
import { PdfViewer, PdfViewerKind } from '../../_platform/pdf-viewer/pdf-viewer';
import { AlertPresenter } from '../alert/alert-presenter';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { BranchesService } from '../branches/branches.service';
import { ClientStateService } from '../client-state/client-state.service';
import { NOXErrorHandlerModule } from '../error-handler/nox-error-handler.module';
import { ExtFileError } from '../ext-files/ext-file-error';
import { ExtFilesService } from '../ext-files/ext-files.service';
import { LoggingService } from '../logging/logging.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourStopsService } from '../tour-stop/tour-stops.service';
import { ACTION_HANDLERS } from './action-handlers';
import type { ActionParams } from './action-handler';

const BRANCHES = [1, 2].map((id) =>
  Branch.fromDto({ id, label: `Shop ${id}`, location: { id: 1, label: '' } }),
);
/**
 * The template is spread in only when given, so that the other jobs lack the key altogether. Job 2
 * alone has one, and is therefore expected to lead to tagselect instead of photodocu.
 */
const job = (id: number, recipient: number, tagtemplatevalid?: { id: number }) =>
  Servicejob.fromDto({
    id,
    recipientbranch: { id: recipient },
    ...(tagtemplatevalid && { tagtemplatevalid }),
  });
const JOBS = [job(1, 1), job(2, 2, { id: 5 }), job(3, 1)];
/**
 * Stop 1 has the single branch 2, though its job 1 goes to branch 1: the expected target is branch
 * 2, without a choice. Stop 2 has both branches and three jobs, two of them for branch 1, so that
 * a customer could turn up more than once.
 */
const STOPS = [
  TourStop.fromDto({ id: 1, label: '', branchidlist: '2', sjidlist: '1' }),
  TourStop.fromDto({ id: 2, label: '', branchidlist: '1_2', sjidlist: '1_2_3' }),
];
/**
 * The ids run from 1 to 4: a PDF, a docx, a PDF deleted from the device, and a photo. The photo's
 * extension is in upper case, so its test also proves that case does not matter.
 */
const FILES = ['pdf', 'docx', 'pdf', 'JPG'].map((fileextension, index) =>
  ExtFile.fromDto({
    ...{ id: index + 1, dispname: 'Plan', fid: `F${index + 1}`, fileextension },
    downloadStatus: index === 2 ? ExtFileDownloadStatus.DELETED : ExtFileDownloadStatus.DOWNLOADED,
  }),
);

/**
 * Compares the number alone and ignores objRef, so an id made with the default 'kez/ServiceJob'
 * would find a branch too. An undefined id finds nothing as long as the listed objects have
 * numbers.
 */
const find =
  <T extends { id: KEZObjectId }>(list: T[]) =>
  (id: KEZObjectId | undefined) =>
    list.find((object) => object.id.kezId === id?.kezId);
const id = (kezId: number, objRef = 'kez/ServiceJob') => ({ kezId, objRef });
const atStop = (kezId: number) => ({ tourStopId: id(kezId, 'kez/TourStop') });
/**
 * Begins each expected query of the photo screens and repeats the url of the stubbed Router.
 * JSON.stringify keeps the order in which keys were added, so the handlers must put customBackUrl
 * first for these texts to match.
 */
const BACK = '"customBackUrl":"/tabbar/stopMenu"';

describe('the actions that open documents and photos', () => {
  let happened: string[];
  let alerts: ShownAlerts;
  let viewer: PdfViewerKind | undefined;
  let failure: Error | undefined;
  let parameters: Record<string, unknown>;
  // One object serves all tests, hence the reset of both ids in beforeEach; otherwise the stop of
  // one test would still be current in the next.
  const state = new ClientState();

  beforeEach(() => {
    happened = [];
    alerts = new ShownAlerts();
    viewer = failure = undefined;
    parameters = {};
    Object.assign(state, { serviceJobId: undefined, tourStopId: undefined });
    // Records the call before it throws, so that `happened` also shows attempts that failed.
    const failing = async (what: string) => {
      happened.push(what);
      if (failure) throw failure;
    };
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        importProvidersFrom(NOXErrorHandlerModule),
        { provide: LoggingService, useClass: SilentLogger },
        { provide: AlertPresenter, useValue: alerts },
        {
          provide: AppParameterService,
          // A factory, because beforeEach runs before the test assigns its own parameters; a plain
          // value would hold the empty ones.
          useFactory: () => ({ appParameters$: new BehaviorSubject(new AppParameter(parameters)) }),
        },
        { provide: ClientStateService, useValue: { theState: new BehaviorSubject(state) } },
        { provide: ServicejobsService, useValue: { getServiceJobById: find(JOBS) } },
        { provide: BranchesService, useValue: { getBranchById: find(BRANCHES) } },
        { provide: TourStopsService, useValue: { getTourStopById: find(STOPS) } },
        {
          provide: ExtFilesService,
          useValue: {
            getExtFileById: find(FILES),
            checkDownloadedAndUpdate: async () => true,
            shareExtFile: ({ label }) => failing(`share ${label}`),
            deleteExtFileLocally: async ({ label }) => void happened.push(`delete ${label}`),
          } satisfies Partial<ExtFilesService>,
        },
        {
          provide: PdfViewer,
          // Read when PdfViewer is first injected, which is after the test has chosen its viewer;
          // undefined stands for neither 'system' nor 'other app'.
          useFactory: () => ({
            kind: viewer,
            view: (options: object) => failing(JSON.stringify(options)),
          }),
        },
        {
          provide: PhotoViewService,
          useValue: {
            shareButton: { icon: 'share', title: 'Share', action: async () => undefined },
            // Without buttons the joined icons are empty and the text ends in a space, as in
            // 'photo 4 '.
            open: async (images, index, buttons) =>
              void happened.push(
                `photo ${images[index]?.id.kezId} ${buttons.map(({ icon }) => icon).join()}`,
              ),
          } satisfies Partial<PhotoViewService>,
        },
        { provide: Router, useValue: { url: '/tabbar/stopMenu' } },
        {
          provide: NavController,
          useValue: {
            // The query is added only when there are options, so file 1 yields
            // '/feature/documentviewer/1' with nothing after it.
            navigateForward: async (url: string, options?: { queryParams: object }) =>
              happened.push(url + (options ? ` ${JSON.stringify(options.queryParams)}` : '')),
          },
        },
      ],
    });
  });

  async function run(target: string, params?: ActionParams): Promise<void> {
    // Throws for an unregistered target, so that a misspelt one cannot pass as an action that
    // opens nothing.
    const handler = ACTION_HANDLERS.get(target);
    if (!handler) throw new Error(`There is no ${target}`);
    await TestBed.inject(handler).executeAction(params);
  }

  // Each row holds the target, its parameters, the current state and the address after
  // '/feature/', where undefined means that nothing opens. At stop 1, photodocu turns the stop
  // into its branch 2, while photogallery keeps the stop itself. The slash in 'My/log' must become
  // %2F, or it would split the address into one more segment.
  it.each<[string, ActionParams, Partial<ClientState>, string | undefined]>([
    ['photodocu', undefined, {}, undefined],
    ['photodocu', undefined, { serviceJobId: id(1) }, `photodocu {${BACK},"targetRef":"kez/ServiceJob"}`],
    ['photodocu', undefined, { serviceJobId: id(2) }, `tagselect {${BACK},"targetRef":"kez/ServiceJob"}`],
    [
      'photodocu',
      { targetRef: 'kez/Material', obiId: '{"kezId":7}' },
      {},
      `photodocu {${BACK},"targetRef":"kez/Material","targetId":"{\\"kezId\\":7}"}`,
    ],
    [
      'photodocu',
      { targetRef: 'kez/TourStop', pinId: '4' },
      atStop(1),
      `photodocu {${BACK},"targetRef":"kez/Branch","targetId":"{\\"kezId\\":2,\\"objRef\\":\\"kez/Branch\\"}","pinId":"4"}`,
    ],
    [
      'photogallery',
      { targetRef: 'kez/TourStop' },
      atStop(1),
      `photo-gallery {${BACK},"targetRef":"kez/TourStop","targetId":"{\\"kezId\\":1,\\"objRef\\":\\"kez/TourStop\\"}"}`,
    ],
    [
      'photogallery',
      { targetRef: 'kez/Pin', targetObj: '{"id":{"secondaryId":3}}' },
      {},
      `photo-gallery {${BACK},"targetRef":"kez/Pin","targetId":"{\\"secondaryId\\":3}"}`,
    ],
    ['photogallery', { targetRef: 'kez/Pin' }, {}, `photo-gallery {${BACK},"targetRef":"kez/Pin"}`],
    ['open_extfile', { extfileid: '1' }, {}, 'documentviewer/1'],
    ['open_extfile', { extfileid: '3' }, {}, undefined],
    [
      'open_tempfile',
      { filename: 'log.pdf', format: 'pdf', displayname: 'My/log' },
      {},
      'tempfileviewer/log.pdf/My%2Flog',
    ],
    ['open_tempfile', { filename: 'log.xlsx', format: 'xlsx' }, {}, undefined],
  ])('%s with %o opens its screen', async (target, params, current, expected) => {
    Object.assign(state, current);
    await run(target, params);
    expect(happened).toEqual(expected ? [`/feature/${expected}`] : []);
  });

  it('offers each customer of a stop once', async () => {
    Object.assign(state, atStop(2));
    await run('photodocu', { targetRef: 'kez/TourStop' });
    // Shop 1 is the recipient of jobs 1 and 3 and also in the stop's branch list, yet it gets one
    // button. The last button cancels.
    expect(alerts.lastButtons.map(({ text }) => text)).toEqual(['Shop 1', 'Shop 2', 'Abbrechen']);
    // The tap carries on the action: branch 2 becomes the target of the screen.
    await alerts.tap('Shop 2');
    expect(happened[0]).toContain('"kez/Branch","targetId":"{\\"kezId\\":2');
  });

  it('lets the system show a PDF, and discards one that it cannot read', async () => {
    viewer = 'system';
    failure = new Error(ExtFileError.LOCALFILE_NOT_FOUND_OR_VALID);
    await run('open_extfile', { extfileid: '1' });
    // The first entry holds the options of the attempt to view, recorded although it failed; the
    // error then leads to the deletion of the local file and to a single alert.
    expect(happened).toEqual([expect.stringContaining('"backLabel":"Zurück"'), 'delete Plan']);
    expect(alerts.alerts).toHaveLength(1);
  });

  it('lets another app show a PDF, and tells where to get it', async () => {
    viewer = 'other app';
    parameters = {
      'kezmc.extfiles.useexternaldocumentviewer': true,
      'kezmc.extfiles.externaldocumentviewer': 'com.example.viewer',
    };
    failure = new Error(ExtFileError.EXTERNALVIEWERNOTINSTALLED);
    vi.spyOn(console, 'error').mockReturnValue();
    // The format is in upper case on purpose of the case: 'PDF' must reach the viewer just as
    // 'pdf' does.
    await run('open_tempfile', { filename: 'log.pdf', format: 'PDF', displayname: 'Log' });
    expect(happened[0]).toContain('"customFolder":"temp","packageName":"com.example.viewer"');
    expect(alerts.lastButtons.map(({ text }) => text)).toEqual(['Store']);
  });

  it.each([
    [true, 'photo 4 share'],
    [false, 'photo 4 '],
  ])('shows a photo; that it may be shared is %s', async (mayShare, expected) => {
    parameters = { 'kezmc.extfiles.enableshareoptionfordocumentviewer': mayShare };
    await run('open_extfile', { extfileid: '4' });
    expect(happened).toEqual([expected]);
  });

  it('shares what the app cannot show, and tells when that fails', async () => {
    await run('open_extfile', { extfileid: '2' });
    expect(alerts.alerts).toEqual([]);
    // The stub reads this at each call, so the same handler succeeds the first time and fails the
    // second. Both attempts are recorded, but only the second may raise an alert.
    failure = new Error(ExtFileError.COULD_NOT_SHARE);
    await run('open_extfile', { extfileid: '2' });
    expect(happened).toEqual(['share Plan', 'share Plan']);
    expect(alerts.alerts).toHaveLength(1);
  });

  it('opens no file outside the temporary ones', async () => {
    // The promise is kept, not awaited, so that the next line can examine its rejection. The '../'
    // would lead out of the temporary folder, and the name must be refused even though its format
    // is a known one.
    const action = run('open_tempfile', { filename: '../extFiles/1.pdf', format: 'pdf' });
    await expect(action).rejects.toThrow('Not the name of a temporary file');
  });
});
