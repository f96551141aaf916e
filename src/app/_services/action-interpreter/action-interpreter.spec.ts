/*
 * Drives the interpreter with its real handlers over faked services and checks what arrives at
 * those services. The fakes write what they were asked into happened, in order; parts of the log
 * go to sent and dialogs to alerts. In the other direction, replies plays the actions that answers
 * from the server name, and picked the object that the user selects. beforeEach builds all of this
 * anew, so a test sets picked or log.rows first and then runs its action.
 */
import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { NavigationExtras } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject, Subject } from 'rxjs';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { ObjectSelectService } from '../object-select/object-select.service';
import { AppParameter } from '../../_model/app-parameter';
import type { RemoteAction } from '../../_model/remote-action';
import { InAppBrowser } from '../../_platform/in-app-browser/in-app-browser';
import { AlertPresenter } from '../alert/alert-presenter';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { AuthenticationService } from '../authentication/authentication.service';
import { ClientStateService } from '../client-state/client-state.service';
import { InitializeService } from '../initialize/initialize.service';
import { LoadingPresenter } from '../loading/loading-presenter';
import { DynFormsService } from '../dyn-forms/dyn-forms.service';
import { LoggingService } from '../logging/logging.service';
import { PageBuilderContext } from '../remote-action-builder/page-builder-context';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ResetterService } from '../reset/resetter.service';
import { SyncService } from '../sync/sync.service';
import { ToastService } from '../toast/toast.service';
import { ActionInterpreterModule } from './action-interpreter.module';
import { ActionInterpreterService } from './action-interpreter.service';
import type { KEZAction } from '../../_model/kez-action';
import { ActionPreconditions } from './preconditions/action-preconditions';

/**
 * Answers the questions about the log from a list of ids. Only the ids matter for cutting the log
 * into parts, so the other columns are constants.
 */
class StoredLog extends SilentLogger {
  /**
   * An empty list is a log without entries, undefined one that cannot be read.
   */
  rows: { id: number }[] | undefined = [];

  /**
   * For the ids 7, 8, 14, 15 and 16 this gives an amount of 5 and a firstId of 7; for an empty log
   * 0 and null.
   */
  override async exportLogsInfo() {
    const { rows } = this;
    // A log that cannot be read answers with nothing.
    return (rows && { amount: rows.length, firstId: rows[0]?.id ?? null }) as Awaited<
      ReturnType<SilentLogger['exportLogsInfo']>
    >;
  }

  /**
   * Here start is an id and size a number of rows, not a range of ids. With 7, 8, 14, 15 and 16, a
   * start of 9 and a size of 2 give 14 and 15.
   */
  override async exportLogChunk(start?: number, size?: number): ReturnType<SilentLogger['exportLogChunk']> {
    // The rows have to be in ascending order of id, since slice takes the first ones that pass the
    // filter. Without a start it begins at 0, and without a size slice takes all that is left.
    const rows = (this.rows ?? []).filter(({ id }) => id >= (start ?? 0)).slice(0, size);
    return rows.map(({ id }) => ({ id, level: 0, timestamp: 0, message: '', stacktrace: null }));
  }
}

describe('the action interpreter', () => {
  let happened: string[];
  let log: StoredLog;
  let alerts: ShownAlerts;
  let sent: unknown[];
  // A Subject keeps nothing for later, so a reply sent before the interpreter listens is lost.
  let replies: Subject<KEZAction>;
  let picked: object | undefined;

  beforeEach(() => {
    happened = [];
    sent = [];
    replies = new Subject();
    picked = undefined;
    log = new StoredLog();
    alerts = new ShownAlerts();
    // Two rows to a part, few enough for a short log to need several.
    const appParameters$ = new BehaviorSubject(new AppParameter({ 'kezmc.logexport.chunksize': '2' }));
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        importProvidersFrom(ActionInterpreterModule),
        { provide: DynFormsService, useValue: {} },
        { provide: LoggingService, useValue: log },
        { provide: AlertPresenter, useValue: alerts },
        {
          provide: LoadingPresenter,
          useValue: { create: async () => ({ present: async () => {}, dismiss: async () => {} }) },
        },
        { provide: AppParameterService, useValue: { appParameters$ } },
        { provide: AuthenticationService, useValue: {} },
        { provide: ClientStateService, useValue: {} },
        { provide: ActionPreconditions, useValue: { canPerformAction: async () => true } },
        { provide: InAppBrowser, useValue: { open: async (url: string) => happened.push(url) > 0 } },
        {
          provide: ObjectSelectService,
          useValue: {
            // Notes what was asked as one JSON text and then answers with picked, where undefined
            // is a user who chose nothing.
            select: async (...asked: unknown[]) => {
              happened.push(JSON.stringify(asked));
              return picked;
            },
          },
        },
        { provide: InitializeService, useValue: {} },
        { provide: PageBuilderContext, useValue: {} },
        { provide: ResetterService, useValue: {} },
        {
          provide: SyncService,
          useValue: {
            // Writes the flag into the text, so that a test can tell a silent sync from one that
            // asks.
            sync: async (silent: boolean) => happened.push(`sync ${silent}`),
            // Never settles. The row for snc_pins can therefore pass only because its action ends
            // without waiting for the pins.
            syncPins: () => new Promise(() => happened.push('pins')),
            // Rejects each time, yet the action for snc_jobs has to resolve and show the message
            // in an alert.
            syncServicejobs: () => Promise.reject(new Error('Disk full')),
          },
        },
        { provide: ToastService, useValue: { show: async (text: string) => happened.push(text) } },
        {
          provide: NavController,
          useValue: {
            navigateRoot: async (url: string) => happened.push(`root ${url}`),
            // Notes address, query parameters and state as JSON with blanks between them. For a
            // part that is undefined, JSON.stringify gives undefined and join an empty text; trim
            // then removes the blank this leaves at the end.
            navigateForward: async (url: string, { queryParams, state }: NavigationExtras) =>
              happened.push(
                [url, queryParams, state]
                  .map((part) => JSON.stringify(part))
                  .join(' ')
                  .trim(),
              ),
          },
        },
        {
          provide: RemoteActionService,
          useValue: {
            setExecuteActionFunction: () => {},
            actionEvent$: replies,
            // Keeps only the data, which is where the number of the part and its log rows are.
            sendRemoteAction: async ({ data }: RemoteAction) => sent.push(data),
          },
        },
      ],
    });
  });

  // Injects the interpreter with the first call, after beforeEach has set up the fakes. "Check" is
  // the label of the menu entry, and comes back as the title of the object selection.
  const run = (action: KEZAction) => TestBed.inject(ActionInterpreterService).executeAction(action, 'Check');

  // Only the text "false" turns silence off: the boolean false and missing params both give "sync
  // true". "ok" does nothing, while the unknown target "fly" ends in a toast and not in a
  // rejection. A form's target becomes the dynFormId, and servicejob-detail gains an OBJREF. With
  // useObjectSelector the selection comes first, and since picked is undefined there, no form
  // follows.
  it.each<[KEZAction, string[]]>([
    [{ type: 'action', target: 'sync', params: { silent: 'false' } }, ['sync false']],
    [{ type: 'action', target: 'sync', params: { silent: false } }, ['sync true']],
    [{ type: 'action', target: 'sync' }, ['sync true']],
    [{ type: 'action', target: 'snc_pins' }, ['pins']],
    [{ type: 'action', target: 'home' }, ['root /tabbar']],
    [{ type: 'action', target: 'ok' }, []],
    [{ type: 'action', target: 'fly' }, ['#Action not implemented: fly']],
    [{ type: 'navigation', target: 'stock', params: { a: '1' } }, ['"/feature/stock" {"a":"1"}']],
    [
      { type: 'navigation', target: 'servicejob-detail', params: { a: '1' } },
      ['"/feature/servicejob-detail" {"a":"1","OBJREF":"kez/ServiceJob"}'],
    ],
    [
      { type: 'form', target: '17', params: { targetRef: 'kez/Tour' } },
      ['"/feature/dyn-form" {"dynFormId":"17","targetRef":"kez/Tour"}'],
    ],
    [
      { type: 'form', target: '17', params: { targetRef: 'kez/Car', useObjectSelector: 'true' } },
      ['["kez/Car","Check",{"filterType":"","filterObject":""}]'],
    ],
    [{ type: 'browser', target: 'https://example.com' }, ['https://example.com']],
  ])('runs %o', async (action, expected) => {
    await run(action);
    // Compares the whole list, so a call too many fails the test just as a missing one does.
    expect(happened).toEqual(expected);
  });

  it('tells of jobs that could not be refreshed, and fails nobody', async () => {
    await run({ type: 'action', target: 'snc_jobs' });
    expect(alerts.last.message).toBe('Disk full');
  });

  it('opens a form for the picked object', async () => {
    picked = { label: 'Van' };
    // The boolean true switches the selection on here, the text "true" in the table above: both
    // have to work.
    await run({ type: 'form', target: '17', params: { targetRef: 'kez/Car', useObjectSelector: true } });
    // Entry 0 is the question for the object, so the form is entry 1. The picked object travels in
    // the navigation's state, not in its query parameters, and useObjectSelector is not passed on.
    expect(happened[1]).toBe(
      '"/feature/dyn-form" {"dynFormId":"17","targetRef":"kez/Car"} {"object":{"label":"Van"}}',
    );
  });

  // "constructor" is a member that plain objects inherit, so a look-up in one would find
  // something; it has to be refused like any unknown type. The javascript address must fail before
  // the browser is called, which the empty list shows.
  it.each([
    [{ type: 'report', target: 'x' }, 'Unknown action type report'],
    [{ type: 'constructor', target: 'x' }, 'Unknown action type constructor'],
    [{ type: 'browser', target: 'javascript:alert(1)' }, 'Not the address of a web page'],
  ])('refuses %o', async (action, message) => {
    await expect(run(action as KEZAction)).rejects.toThrow(message);
    expect(happened).toEqual([]);
  });

  it('runs what a reply names, and keeps its failure to itself', async () => {
    // Injecting is enough to make the interpreter listen, and it has to happen before the first
    // reply is sent.
    TestBed.inject(ActionInterpreterService);
    // This is no web address, so the action fails. That the next reply still runs shows that the
    // failure did not end the subscription.
    replies.next({ type: 'browser', target: 'nowhere' });
    replies.next({ type: 'action', target: 'sync' });
    // Nobody hands the test a promise for a reply's action, so it has to poll for the result.
    await vi.waitFor(() => expect(happened).toEqual(['sync true']));
  });

  it('sends the log in parts, also where some of it was deleted', async () => {
    // Five rows, two to a part, make three parts. The ids jump from 8 to 14, so parts cut by id
    // ranges, 7 to 8, 9 to 10 and 11 to 12, would come out empty after the first. Going on behind
    // the last id received, from 9 and then from 16, gives the parts expected below.
    log.rows = [7, 8, 14, 15, 16].map((id) => ({ id }));
    await run({ type: 'action', target: 'send_log2' });
    expect(sent).toMatchObject([
      { part: 1, totalparts: 3, logs: [{ id: 7 }, { id: 8 }] },
      { part: 2, totalparts: 3, logs: [{ id: 14 }, { id: 15 }] },
      { part: 3, totalparts: 3, logs: [{ id: 16 }] },
    ]);
    expect(alerts.last.header).toBe('Erfolgreich!');
  });

  it('does not call an unreadable log sent', async () => {
    log.rows = undefined;
    // An unreadable log has to reject; taken for an empty one, it would end in the alert that
    // reports success.
    await expect(run({ type: 'action', target: 'send_log2' })).rejects.toThrow('could not be read');
    expect(alerts.alerts).toEqual([]);
  });

  it('asks before it sends the log when the action says so', async () => {
    log.rows = [{ id: 7 }];
    // The action ends while its question is still on the screen, so nothing may have been sent
    // yet.
    await run({ type: 'action', target: 'send_log2', params: { silent: 'false' } });
    expect(sent).toEqual([]);
    await alerts.tap('Übertragen');
    // The sending can outlast the tap that starts it, hence the polling. One row fits into one
    // part, so a single entry is expected.
    await vi.waitFor(() => expect(sent).toHaveLength(1));
  });
});
