import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { AppParameter } from '../../_model/app-parameter';
import type { RemoteAction } from '../../_model/remote-action';
import { AlertPresenter } from '../alert/alert-presenter';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { AuthenticationService } from '../authentication/authentication.service';
import { ClientStateService } from '../client-state/client-state.service';
import { InitializeService } from '../initialize/initialize.service';
import { LoadingPresenter } from '../loading/loading-presenter';
import { DynFormsService } from '../dyn-forms/dyn-forms.service';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ResetterService } from '../reset/resetter.service';
import { SyncService } from '../sync/sync.service';
import { ToastService } from '../toast/toast.service';
import { ActionInterpreterModule } from './action-interpreter.module';
import { ActionInterpreterService } from './action-interpreter.service';
import type { KEZAction } from './kez-action';

class StoredLog extends SilentLogger {
  rows: { id: number }[] | undefined = [];

  override async exportLogsInfo() {
    const { rows } = this;
    // A log that cannot be read answers with nothing.
    return (rows && { amount: rows.length, firstId: rows[0]?.id ?? null }) as Awaited<
      ReturnType<SilentLogger['exportLogsInfo']>
    >;
  }

  override async exportLogChunk(start?: number, size?: number): ReturnType<SilentLogger['exportLogChunk']> {
    const rows = (this.rows ?? []).filter(({ id }) => id >= (start ?? 0)).slice(0, size);
    return rows.map(({ id }) => ({ id, level: 0, timestamp: 0, message: '', stacktrace: null }));
  }
}

describe('the action interpreter', () => {
  let happened: string[];
  let log: StoredLog;
  let alerts: ShownAlerts;
  let sent: unknown[];

  beforeEach(() => {
    happened = [];
    sent = [];
    log = new StoredLog();
    alerts = new ShownAlerts();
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
        { provide: InitializeService, useValue: {} },
        { provide: ResetterService, useValue: {} },
        {
          provide: SyncService,
          useValue: { sync: async (silent: boolean) => happened.push(`sync ${silent}`) },
        },
        { provide: ToastService, useValue: { show: async (text: string) => happened.push(text) } },
        {
          provide: NavController,
          useValue: {
            navigateForward: async (url: string, { queryParams }: { queryParams?: object }) =>
              happened.push(`${url} ${JSON.stringify(queryParams)}`),
          },
        },
        {
          provide: RemoteActionService,
          useValue: {
            setExecuteActionFunction: () => {},
            sendRemoteAction: async ({ data }: RemoteAction) => sent.push(data),
          },
        },
      ],
    });
  });

  const run = (action: KEZAction) => TestBed.inject(ActionInterpreterService).executeAction(action);

  it.each<[KEZAction, string[]]>([
    [{ type: 'action', target: 'sync', params: { silent: 'false' } }, ['sync false']],
    [{ type: 'action', target: 'sync', params: { silent: false } }, ['sync true']],
    [{ type: 'action', target: 'sync' }, ['sync true']],
    [{ type: 'action', target: 'ok' }, []],
    [{ type: 'action', target: 'fly' }, ['#Action not implemented: fly']],
    [{ type: 'navigation', target: 'stock', params: { a: '1' } }, ['/feature/stock {"a":"1"}']],
  ])('runs %o', async (action, expected) => {
    await run(action);
    expect(happened).toEqual(expected);
  });

  it('sends the log in parts', async () => {
    log.rows = [{ id: 7 }, { id: 8 }, { id: 9 }];
    await run({ type: 'action', target: 'send_log2' });
    expect(sent).toMatchObject([
      { part: 1, totalparts: 2, logs: [{ id: 7 }, { id: 8 }] },
      { part: 2, totalparts: 2, logs: [{ id: 9 }] },
    ]);
    expect(alerts.last.header).toBe('Erfolgreich!');
  });

  it('does not call an unreadable log sent', async () => {
    log.rows = undefined;
    await expect(run({ type: 'action', target: 'send_log2' })).rejects.toThrow('could not be read');
    expect(alerts.alerts).toEqual([]);
  });

  it('asks before it sends the log when the action says so', async () => {
    log.rows = [{ id: 7 }];
    await run({ type: 'action', target: 'send_log2', params: { silent: 'false' } });
    expect(sent).toEqual([]);
    await alerts.tap('Übertragen');
    await vi.waitFor(() => expect(sent).toHaveLength(1));
  });
});
