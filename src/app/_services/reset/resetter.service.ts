import { Inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../alert/alert.service';
import { AuthenticationService } from '../authentication/authentication.service';
import { LoadingService } from '../loading/loading.service';
import { underIndicator } from '../loading/under-indicator';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { Resetable } from './resetable';

const NAME = 'ResetterService';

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
  ) {}

  /** Discards what the device produced; server data, configuration and identity stay. */
  async reset(): Promise<void> {
    await this.ask('COMMON.RESET', () => this.resetServices());
  }

  /** Deletes everything but who was signed in. */
  async hardreset(): Promise<void> {
    await this.ask('COMMON.HARD-RESET', () => this.clearServices(true));
  }

  /** Hands the device over to another user. */
  async clear(): Promise<void> {
    await this.ask('COMMON.CLEAR', () => this.clearServices(), 'danger');
  }

  private async ask(textGroup: string, run: () => Promise<void>, confirmCssClass?: string): Promise<void> {
    const text = (name: string) => loadedText(this.translate, `${textGroup}.${name}`);
    const confirmed = underIndicator(this.loadingService, run);
    await this.alertService.showAlert(
      await text('TITLE'),
      undefined,
      await text('MESSAGE'),
      await text('CONFIRM'),
      () => void confirmed(),
      undefined,
      undefined,
      true,
      confirmCssClass,
    );
  }

  private async resetServices(): Promise<void> {
    this.logger.log(NAME, '- Start reseting services');
    for (const service of this.services) {
      this.logger.log(NAME, '- Reset service', service.serviceName);
      await service.reset().catch(this.logFailure('- Error while resetting', service));
    }
    this.logger.log(NAME, '- Finished resetting services');
  }

  private async clearServices(hardReset = false): Promise<void> {
    this.logger.log(NAME, '- Start clearing services');
    // The next user must not go on with the tokens of this one; a missing device token then also asks nobody.
    if (!hardReset) this.authenticationService.logoutWithoutAlert();
    for (const service of this.services) {
      if (hardReset && service.serviceName === 'CredentialsZivadOervice') continue;
      this.logger.log(NAME, '- Clear service', service.serviceName);
      await service.clear().catch(this.logFailure('- Error while clearing', service));
    }
    this.logger.log(NAME, '- Finished clearing services');
  }

  private logFailure(message: string, { serviceName }: Resetable): (error: unknown) => void {
    return (error) => this.logger.error(NAME, message, serviceName, error);
  }
}
