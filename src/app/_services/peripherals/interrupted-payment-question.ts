import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { formatAmount } from '../../_util/functions/format-amount';
import { AlertService } from '../alert/alert.service';
import { LoadingService } from '../loading/loading.service';
import { loadedText } from '../texts/texts';

const TEXTS = 'SERVICE.PERIPHERALS.INTERRUPTED-PAYMENT';

/** Asks what became of a payment whose answer never came, such as when the app ended meanwhile. Only the terminal knows. */
@Injectable({ providedIn: 'root' })
export class InterruptedPaymentQuestion {
  constructor(
    private readonly alerts: AlertService,
    private readonly loading: LoadingService,
    private readonly translate: TranslateService,
  ) {}

  /** Gives whether the customer has paid; nothing when the user cannot tell. */
  async ask(amount: number, ref: string): Promise<boolean | undefined> {
    const params = { amount: formatAmount(amount), ref };
    const text = (key: string) => loadedText(this.translate, `${TEXTS}.${key}`, params);
    const [title, message, paid, charge] = await Promise.all(
      ['TITLE', 'MESSAGE', 'PAID', 'CHARGE'].map(text),
    );
    return this.loading.hideDuring(
      () =>
        new Promise<boolean | undefined>((resolve, reject) => {
          const alert = {
            title: title ?? '',
            message,
            confirm: paid,
            onConfirm: () => resolve(true),
            additionalButtons: [{ text: charge ?? '', handler: () => resolve(false) }],
            onCancel: () => resolve(undefined),
          };
          this.alerts.show(alert).catch(reject);
        }),
    );
  }
}
