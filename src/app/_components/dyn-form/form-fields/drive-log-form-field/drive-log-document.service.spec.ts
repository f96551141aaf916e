/*
 * Opens the service with replaced neighbours and records in one list, in order, whatever reaches
 * the user: the busy indicator, its end, the call of the viewer and the warnings. The table of
 * cases covers the ways a download or the viewer can end, and a separate test with fake timers
 * covers a download without an end. Comparing the whole list checks the order too, so a warning
 * under a running indicator would fail.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Subject } from 'rxjs';
import { provideTestTexts } from '../../../../../testing/texts';
import { SilentLogger } from '../../../../../testing/silent-logger';
import { ActionInterpreterService } from '../../../../_services/action-interpreter/action-interpreter.service';
import { ErrorService } from '../../../../_services/error-handler/error.service';
import { ExtFilesService } from '../../../../_services/ext-files/ext-files.service';
import { FileManagerService } from '../../../../_services/file-manager/file-manager.service';
import { LoadingService } from '../../../../_services/loading/loading.service';
import { LoggingService } from '../../../../_services/logging/logging.service';
import { DriveLogDocumentService } from './drive-log-document.service';

// Only the last test fakes the timers, but the reset stands here so that it also happens when that
// test fails halfway.
afterEach(() => vi.useRealTimers());

const NOT_LOADED = 'Das Lenkprotokoll konnte nicht vom Server geladen werden.';
const NOT_SHOWN = 'Das Lenkprotokoll konnte nicht angezeigt werden.';

/** What the user sees, in order. */
function open(download: () => Promise<boolean>, view = () => Promise.resolve()) {
  const seen: unknown[] = [];
  // Gives a function that ignores its arguments, notes the value when called and resolves with
  // undefined.
  const see = (value: unknown) => () => Promise.resolve(void seen.push(value));
  // Deleting the former file rejects in each case, so the tests also prove that the download goes
  // on without it.
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: LoggingService, useValue: new SilentLogger() },
      { provide: LoadingService, useValue: { showLoading: see('busy'), dismissLoading: see('free') } },
      { provide: ErrorService, useValue: { showWarningAlert: (text: string) => see(text)() } },
      {
        provide: FileManagerService,
        useValue: { deleteTempFile: () => Promise.reject(new Error('There is none')) },
      },
      { provide: ExtFilesService, useValue: { downloadTempFile: download } },
      {
        provide: ActionInterpreterService,
        useValue: {
          executeAction: (action: { target: string; params: unknown }) => {
            // Noted before the viewer answers, so a viewer that fails still leaves its call in the
            // list, ahead of NOT_SHOWN.
            seen.push([action.target, action.params]);
            return view();
          },
        },
      },
    ],
  });
  return { seen, documents: TestBed.inject(DriveLogDocumentService) };
}

const VIEWER = ['open_tempfile', { filename: 'drivelog.pdf', format: 'pdf', displayname: 'Lenkprotokoll' }];

it.each([
  ['arrives', () => Promise.resolve(true), undefined, [VIEWER]],
  ['is not there', () => Promise.resolve(false), undefined, [NOT_LOADED]],
  ['breaks off', () => Promise.reject(new Error('No network')), undefined, [NOT_LOADED]],
  [
    'cannot be shown',
    () => Promise.resolve(true),
    () => Promise.reject(new Error('No viewer')),
    [VIEWER, NOT_SHOWN],
  ],
])('tells how it went when the document %s', async (_case, download, view, expected) => {
  // Where the table has undefined for the view, the default parameter steps in and the viewer
  // succeeds.
  const { seen, documents } = open(download, view);
  await documents.show(900);
  expect(seen).toEqual(['busy', 'free', ...expected]);
});

it('gives up a download that never ends, and ignores one that comes too late', async () => {
  vi.useFakeTimers();
  const late = new Subject<boolean>();
  const { seen, documents } = open(() => firstValueFrom(late));
  const shown = documents.show(900);
  // One second short of the limit of 120,000 ms; the next step goes to 121 seconds and so past it.
  await vi.advanceTimersByTimeAsync(119_000);
  expect(seen).toEqual(['busy']);
  await vi.advanceTimersByTimeAsync(2000);
  await shown;
  late.next(true);
  // Advancing by 0 lets pending promise callbacks run, so a late reaction would be in the list by
  // now.
  await vi.advanceTimersByTimeAsync(0);
  expect(seen).toEqual(['busy', 'free', NOT_LOADED]);
});
