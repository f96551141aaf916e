import { Inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NOXUtils } from '../../_util/nox-utils';
import { AlertService } from '../alert/alert.service';
import { AuthenticationService } from '../authentication/authentication.service';
import { InitializeService } from '../initialize/initialize.service';
import { whenSettled } from '../initialize/when-settled';
import { LoadingService } from '../loading/loading.service';
import { underIndicator } from '../loading/under-indicator';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { loadedText } from '../texts/texts';
import { Resetable } from './resetable';

const NAME = 'ResetterService';

type Procedure = 'reset' | 'hardreset' | 'clear';

/** The procedure that is under way. */
const PROCEDURE_KEY = 'resetUnderWay';

/** Milliseconds for which one that was cut off waits for data that are still being loaded. */
const LONGEST_LOADING = 10_000;

/** Empties the device's data, after a question. Every operation ends when its question is shown. */
@Injectable({ providedIn: 'root' })
export class ResetterService {
  constructor(
    private readonly logger: LoggingService,
    @Inject(Resetable) private readonly services: readonly Resetable[],
    private readonly authenticationService: AuthenticationService,
    private readonly alertService: AlertService,
    private readonly loadingService: LoadingService,
    private readonly translate: TranslateService,
    private readonly keyValues: KeyValuePersistenceService,
    private readonly initializeService: InitializeService,
  ) {}

  /** Discards what the device produced; server data, configuration and identity stay. */
  async reset(): Promise<void> {
    await this.ask('COMMON.RESET', () => this.run('reset'));
  }

  /** Deletes everything but who was signed in. */
  async hardreset(): Promise<void> {
    await this.ask('COMMON.HARD-RESET', () => this.run('hardreset'));
  }

  /** Hands the device over to another user. */
  async clear(): Promise<void> {
    await this.ask('COMMON.CLEAR', () => this.run('clear'), 'danger');
  }

  /**
   * To be called at the start of the app, which may have ended in the middle of a procedure: the next user would else send
   * what the former one has left.
   */
  async finishInterrupted(): Promise<void> {
    try {
      const procedure = await this.keyValues.load<Procedure>(PROCEDURE_KEY);
      if (!procedure) return;
      this.logger.warn(NAME, '- finish what was cut off:', procedure);
      // What is read by then would be shown after it was deleted.
      const statuses = [...this.initializeService.serviceStatusMap.values()];
      const settled = Promise.all(statuses.map((initializeStatus$) => whenSettled({ initializeStatus$ })));
      await Promise.race([settled, NOXUtils.wait(LONGEST_LOADING)]);
      await this.run(procedure);
    } catch (error) {
      this.logger.error(NAME, '- could not finish what was cut off', error);
    }
  }

  private async run(procedure: Procedure): Promise<void> {
    await this.mark(procedure);
    if (procedure === 'reset') await this.resetServices();
    else await this.clearServices(procedure === 'hardreset');
    await this.mark(undefined);
  }

  /** A full storage must not keep the user from emptying it. */
  private async mark(procedure: Procedure | undefined): Promise<void> {
    await this.keyValues
      .store(PROCEDURE_KEY, procedure)
      .catch((error: unknown) => this.logger.warn(NAME, '- could not mark the procedure', procedure, error));
  }

  private async ask(textGroup: string, run: () => Promise<void>, confirmCssClass?: string): Promise<void> {
    const text = (name: string) => loadedText(this.translate, `${textGroup}.${name}`);
    const confirmed = underIndicator(this.loadingService, run);
    await this.alertService.show({
      title: await text('TITLE'),
      message: await text('MESSAGE'),
      confirm: await text('CONFIRM'),
      onConfirm: () => void confirmed(),
      confirmCssClass,
    });
  }

  private async resetServices(): Promise<void> {
    this.logger.log(NAME, '- Start reseting services');
    for (const service of this.services) {
      this.logger.log(NAME, '- Reset service', service.serviceName);
      await service.reset().catch(this.logFailure('- Error while resetting', service));
    }
    this.logger.log(NAME, '- Finished resetting services');
  }

  private async clearServices(hardReset: boolean): Promise<void> {
    this.logger.log(NAME, '- Start clearing services');
    // The next user must not go on with the tokens of this one; a missing device token then also asks nobody.
    if (!hardReset) this.authenticationService.logoutWithoutAlert();
    let keepsUser = hardReset;
    for (const service of this.services) {
      if (keepsUser && service.serviceName === 'CredentialsZivadOervice') continue;
      this.logger.log(NAME, '- Clear service', service.serviceName);
      try {
        await service.clear();
      } catch (error) {
        this.logFailure('- Error while clearing', service)(error);
        // What is left in the outbox would go out in the next user's name.
        keepsUser ||= service.serviceName === 'CachedFifoRemoteActionService';
      }
    }
    this.logger.log(NAME, '- Finished clearing services');
    if (keepsUser && !hardReset)
      await this.alertService.show({
        title: await loadedText(this.translate, 'COMMON.ERROR.WARNING'),
        message: await loadedText(this.translate, 'COMMON.CLEAR.FAILED'),
      });
  }

  private logFailure(message: string, { serviceName }: Resetable): (error: unknown) => void {
    return (error) => this.logger.error(NAME, message, serviceName, error);
  }
}
