import { isDeepStrictEqual } from 'node:util';
import { EnvironmentProviders, importProvidersFrom, Provider, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, filter, firstValueFrom } from 'rxjs';
import type { Backend } from '../../tools/backend/backend.ts';
import type { RemoteAction } from '../app/_model/remote-action';
import { PreferencesStore } from '../app/_platform/preferences-store/preferences-store';
import { SQLiteService } from '../app/_platform/sqlite/sqlite.service';
import { AppParameterModule } from '../app/_services/app-parameter/app-parameter.module';
import { AuthenticationService } from '../app/_services/authentication/authentication.service';
import { CommunicationService } from '../app/_services/communication/communication.service';
import { HttpFailure } from '../app/_services/communication/http-failure';
import { InitializeAware, InitializeStatus } from '../app/_services/initialize/initialize-aware';
import { LoggingService } from '../app/_services/logging/logging.service';
import { PersistenceModule } from '../app/_services/persistence/persistence.module';
import { RemoteActionService } from '../app/_services/remote-action/remote-action.service';
import { authorizationFor } from './backend-access';
import { MemoryPreferencesStore } from './memory-preferences-store';
import { DatabaseFiles, MemorySQLiteService } from './memory-sqlite';
import { Process } from './process';
import { SilentLogger } from './silent-logger';

interface Stored {
  databases: ReadonlyMap<string, Uint8Array>;
  preferences: ReadonlyMap<string, string>;
}

/** A device for the data services: they run over a real store and ask the development back end. */
export class DataDevice {
  readonly files = new DatabaseFiles();
  readonly preferences = new MemoryPreferencesStore();
  readonly logger = new SilentLogger();
  readonly signedIn = new BehaviorSubject(true);
  /** What the back end has not heard yet. */
  readonly unsent$ = new BehaviorSubject<RemoteAction[] | undefined>([]);
  userName: string;
  private process = new Process();

  constructor(
    private readonly backend: Backend,
    private readonly modules: Type<unknown>[],
    protected readonly providers: (Provider | EnvironmentProviders)[] = [],
  ) {
    this.userName = backend.login.username;
  }

  get isKilled(): boolean {
    return this.process.isKilled;
  }

  /** Starts the app anew on what the device has stored. */
  restart(): void {
    this.process.kill();
    this.process = new Process();
    // The databases tell the console what they do.
    for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockReturnValue();
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        importProvidersFrom(PersistenceModule, AppParameterModule, this.modules),
        {
          provide: SQLiteService,
          useValue: new MemorySQLiteService(this.files, (engine) => this.process.gate(engine)),
        },
        { provide: PreferencesStore, useValue: this.process.gate(this.preferences) },
        { provide: LoggingService, useValue: this.logger },
        {
          provide: RemoteActionService,
          useValue: {
            remoteActions$: this.unsent$,
            sendRemoteAction: (action: RemoteAction) => this.send(action),
          } satisfies Partial<RemoteActionService>,
        },
        { provide: CommunicationService, useValue: {} },
        {
          provide: AuthenticationService,
          useValue: { authenticationState: this.signedIn, getUserName: () => this.userName },
        },
        ...this.providers,
      ],
    });
  }

  /** Runs the work in an app that ends after so many steps. Gives whether the work got done. */
  async runFor(steps: number, work: () => Promise<unknown>): Promise<boolean> {
    this.process.killAfter(steps);
    let isDone = false;
    const run = work().then(() => (isDone = true));
    while (!isDone && !this.isKilled)
      await Promise.race([run, new Promise((resolve) => setImmediate(resolve))]);
    return isDone;
  }

  /**
   * Runs the work and gives what is stored at each moment of it, as the next app would find it: much faster than an app for
   * each step, and enough where nothing but the storage changes.
   */
  async storedDuring(work: () => Promise<unknown>): Promise<Stored[]> {
    const states: Stored[] = [];
    this.process.onStep = () => {
      const state = { databases: this.files.contents, preferences: new Map(this.preferences.entries) };
      if (!isDeepStrictEqual(state, states.at(-1))) states.push(state);
    };
    await work();
    this.process.onStep();
    return states;
  }

  /** For the next start. */
  restore({ databases, preferences }: Stored): void {
    this.process.kill();
    this.files.contents = databases;
    this.preferences.entries.clear();
    for (const [key, value] of preferences) this.preferences.entries.set(key, value);
  }

  /** The service once it has loaded what is stored. */
  async get<T extends InitializeAware>(type: Type<T>): Promise<T> {
    const service = TestBed.inject(type);
    await firstValueFrom(
      service.initializeStatus$.pipe(filter((status) => status === InitializeStatus.INITIALIZED)),
    );
    return service;
  }

  private async send({ endpoint, data, httpMethod }: RemoteAction): Promise<unknown> {
    const response = await fetch(`${this.backend.url}/kezapi/rest/kezapp/${endpoint}`, {
      method: httpMethod,
      headers: { Authorization: authorizationFor(this.backend), 'Content-Type': 'application/json' },
      body: JSON.stringify(data ?? {}),
    });
    const body: unknown = await response.json();
    if (!response.ok) throw new HttpFailure(response.status, response, body as HttpFailure['error']);
    return body;
  }
}
