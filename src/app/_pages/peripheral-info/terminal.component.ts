/*
 * Asks a payment terminal for its balance or runs a payment on it, with a loading message for as
 * long as that takes. Both actions go through whileShowing, which puts the message up, does the
 * work and takes the message down again. The payment uses the reference and the amount that the
 * signals hold when it starts.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { ConnectionStatus } from '../../../../plugins/nox-peripherals/src/definitions';
import type { Peripheral } from '../../_model/peripheral';
import { SystemSettings } from '../../_platform/system-settings/system-settings';
import { LoadingService } from '../../_services/loading/loading.service';
import { PeripheralsService } from '../../_services/peripherals/peripherals.service';
import { loadedText } from '../../_services/texts/texts';
import { oneAtATime } from '../../_util/functions/one-at-a-time';
import { toAmount } from '../../_util/functions/to-amount';

/** The balance of a payment terminal, what may keep it from connecting, and a payment to try one out. */
@Component({
  selector: 'app-terminal',
  templateUrl: './terminal.component.html',
  styleUrl: './terminal.component.css',
  imports: [IonButton, IonIcon, IonInput, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TerminalComponent {
  readonly terminal = input.required<Peripheral>();
  readonly showConnectionCheck = input(false);

  private readonly loadingService = inject(LoadingService);
  private readonly peripheralsService = inject(PeripheralsService);
  private readonly translate = inject(TranslateService);
  protected readonly settings = inject(SystemSettings);

  /**
   * Templates see members of the class but not imports, so the enum value is offered as a field.
   */
  protected readonly connected = ConnectionStatus.CONNECTED;
  protected readonly paymentRef = signal('');
  protected readonly amount = signal(0);

  constructor() {
    addIcons({ chevronForwardOutline });
  }

  protected readonly balance = oneAtATime(() =>
    this.whileShowing('BALANCE-IN-PROCESS', () => this.peripheralsService.doBalance(this.terminal())),
  );

  protected readonly transaction = oneAtATime(() =>
    this.whileShowing('TRANSACTION-IN-PROCESS', () =>
      this.peripheralsService.doTransaction(this.terminal(), this.paymentRef(), this.amount()),
    ),
  );

  protected amountEntered(value: unknown): void {
    // A value that gives no amount sets 0, so that the amount entered before does not stay in
    // force.
    this.amount.set(toAmount(value) ?? 0);
  }

  /**
   * The text is the last part of a translation key under COMPONENT.PERIPHERALS-INFO.TERMINAL. If
   * the message cannot be shown, the work does not start, because showLoading is awaited before
   * the try.
   */
  private async whileShowing(text: string, work: () => Promise<unknown>): Promise<void> {
    await this.loadingService.showLoading(
      await loadedText(this.translate, `COMPONENT.PERIPHERALS-INFO.TERMINAL.${text}`),
    );
    try {
      await work();
    } finally {
      // Runs after a failure too, or the message would stay up. The error still reaches the
      // caller.
      await this.loadingService.dismissLoading();
    }
  }
}
