import { EnvironmentProviders, importProvidersFrom, Provider, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IDBFactory } from 'fake-indexeddb';
import 'fake-indexeddb/auto';
import { PreferencesStore } from '../app/_platform/preferences-store/preferences-store';
import { SQLiteService } from '../app/_platform/sqlite/sqlite.service';
import { AlertPresenter } from '../app/_services/alert/alert-presenter';
import { AppServiceModule } from '../app/_services/app/app-service.module';
import { TokenIdPagePresenter } from '../app/_services/app/token-id-page-presenter';
import { AuthenticationModule } from '../app/_services/authentication/authentication.module';
import { AuthenticationService } from '../app/_services/authentication/authentication.service';
import { CommunicationModule } from '../app/_services/communication/communication.module';
import { CommunicationService } from '../app/_services/communication/communication.service';
import { CredentialsModule } from '../app/_services/credentials/credentials.module';
import { CredentialsService } from '../app/_services/credentials/credentials.service';
import { LoggingService } from '../app/_services/logging/logging.service';
import { PersistenceModule } from '../app/_services/persistence/persistence.module';
import { PushNotificationsModule } from '../app/_services/push-notifications/push-notifications.module';
import { ResourceManagerModule } from '../app/_services/resource-manager/resource-manager.module';
import { ResourceManagerService } from '../app/_services/resource-manager/resource-manager.service';
import { configFor } from './backend-access';
import { MemoryPreferencesStore } from './memory-preferences-store';
import { DatabaseFiles, MemorySQLiteService } from './memory-sqlite';
import { ShownAlerts } from './shown-alerts';
import { SilentLogger } from './silent-logger';
import { provideTestTexts } from './texts';

/** Counts its openings, and stays open until the test closes it. */
export class OpenTokenIdPages extends TokenIdPagePresenter {
  /**
   * Never goes down: closing a page does not change it.
   */
  opened = 0;
  /**
   * Does nothing until a page is open, so an early call is harmless.
   */
  close: () => void = () => {};

  present(): Promise<void> {
    this.opened += 1;
    // Hands the promise's resolve to the test; the app waits until close is called. Each opening
    // overwrites close, which therefore ends only the latest page.
    return new Promise((resolve) => (this.close = resolve));
  }
}

/** One device with the app's real services up to the network; `start` again restarts the app on it. */
export class SignInDevice {
  readonly preferences = new MemoryPreferencesStore();
  readonly databases = new DatabaseFiles();
  readonly logger = new SilentLogger();
  readonly alerts = new ShownAlerts();
  readonly tokenIdPages = new OpenTokenIdPages();
  /**
   * A factory of its own keeps this device's IndexedDB data across starts and apart from that of
   * other devices.
   */
  private readonly indexedDb = new IDBFactory();

  /** @param more what the test needs besides */
  start(...more: (Provider | EnvironmentProviders)[]): this {
    // Stubbed at each start, because another device may have put its factory there meanwhile, and
    // before any service is created that could open a database.
    vi.stubGlobal('indexedDB', this.indexedDb);
    // The databases tell the console what they do.
    vi.spyOn(console, 'log').mockReturnValue();
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        importProvidersFrom(
          AppServiceModule,
          AuthenticationModule,
          CommunicationModule,
          CredentialsModule,
          PersistenceModule,
          PushNotificationsModule,
          ResourceManagerModule,
        ),
        ...more,
        { provide: LoggingService, useValue: this.logger },
        { provide: PreferencesStore, useValue: this.preferences },
        { provide: SQLiteService, useFactory: () => new MemorySQLiteService(this.databases) },
        { provide: AlertPresenter, useValue: this.alerts },
        { provide: TokenIdPagePresenter, useValue: this.tokenIdPages },
      ],
    });
    // Angular creates a service only when someone asks for it. These two are asked for just to be
    // created; the results are dropped.
    this.get(ResourceManagerService);
    this.get(CredentialsService);
    return this;
  }

  get<T>(type: Type<T> | (abstract new (...args: never[]) => T)): T {
    return TestBed.inject<T>(type);
  }

  /** Uses the server and waits until its identity server is set up. */
  async connect(address: string): Promise<void> {
    // One configuration serves both calls. They run in turn, and a failure in either rejects
    // connect before the wait for the setup.
    const config = configFor(address);
    await this.get(CommunicationService).loadRemoteIdentityServer(config);
    await this.get(CommunicationService).useServerConfig(config);
    await this.get(AuthenticationService).finishedSetup();
  }

  async signIn(backend: { url: string; login: { username: string; password: string } }): Promise<void> {
    // The login needs the finished identity server; if connect fails, no login is tried.
    await this.connect(backend.url);
    await this.get(AuthenticationService).login(backend.login);
  }
}
