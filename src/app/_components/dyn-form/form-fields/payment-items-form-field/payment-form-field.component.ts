import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { card, checkmark } from 'ionicons/icons';
import { PeripheralType } from '../../../../_model/peripheral';
import { KezErrorHandler } from '../../../../_services/error-handler/kez-error-handler';
import type { Column } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import { LoadingService } from '../../../../_services/loading/loading.service';
import { LoggingService } from '../../../../_services/logging/logging.service';
import { PeripheralsService } from '../../../../_services/peripherals/peripherals.service';
import { TerminalError } from '../../../../_services/peripherals/terminal-error';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { loadedText } from '../../../../_services/texts/texts';
import { ClearOnFocusDirective } from '../../../../_util/clear-on-focus.directive';
import { formatAmount } from '../../../../_util/functions/format-amount';
import { oneAtATime } from '../../../../_util/functions/one-at-a-time';
import { toAmount } from '../../../../_util/functions/to-amount';
import { toText } from '../../../../_util/functions/values';
import { ControlValueDirective } from '../../control-value.directive';
import { FormFieldView } from '../../form-field-view';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { ColumnRules } from '../../rows/column-rules';
import { NumberValueDirective } from '../../rows/number-value.directive';
import { RowsComponent } from '../../rows/rows.component';
import type { CellView } from '../../rows/table-rules';
import type { PaymentFormField } from './payment-form-field';

const NAME = 'PaymentFormFieldComponent';
const TEXTS = 'COMPONENT.PAYMENTFORMFIELD-FORM-FIELD';

class TourRules extends ColumnRules {
  constructor(private readonly field: PaymentFormField) {
    super(field.fieldMatrix.filter(({ name }) => name !== field.rowHeaderName));
  }

  override cell(row: ControlGroup, { name }: Column): CellView {
    return { kind: 'text', text: formatAmount(row.valueAt(name)) };
  }

  look(row: ControlGroup): 'sum' | '' {
    return row === this.field.sums ? 'sum' : '';
  }
}

@Component({
  selector: 'app-payment-form-field',
  templateUrl: './payment-form-field.component.html',
  styleUrl: './payment-form-field.component.css',
  imports: [
    ClearOnFocusDirective,
    ControlValueDirective,
    FieldLabelComponent,
    IonButton,
    IonCheckbox,
    IonIcon,
    IonInput,
    NumberValueDirective,
    RowsComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentFormFieldComponent extends FormFieldView<PaymentFormField> {
  protected readonly texts = TEXTS;
  protected readonly amountLines = [
    ['TOTAL-AMOUNT', 'sumtopay'],
    ['PAID-BY-CARD', 'sumpaidcard'],
    ['PAID-BY-CASH', 'sumpaidcash'],
    ['REMAINING-AMOUNT', 'sumopenamt'],
  ] as const;
  protected readonly rules = computed(() => new TourRules(this.formField()));
  protected readonly groups = computed(() => {
    const { rows, rowHeaderName } = this.formField();
    return rows.map((row) => ({ heading: toText(row.valueAt(rowHeaderName)), rows: [row] }));
  });
  protected readonly cardPayments = computed(() =>
    this.formField().payments.filter((row) => row.valueAt('mobilepaymentactive') === true),
  );
  protected readonly hasRest = computed(() => this.formField().sums?.valueAt('sumopenamt') !== 0);
  protected readonly lacksPayment = computed(
    () => this.showValidationErrors() && this.sumControl('sumopenamt')?.valid() === false,
  );

  private readonly peripherals = inject(PeripheralsService);
  private readonly servicejobs = inject(ServicejobsService);
  private readonly loadingService = inject(LoadingService);
  private readonly errorHandler = inject(KezErrorHandler);
  private readonly logger = inject(LoggingService);
  private readonly translate = inject(TranslateService);

  constructor() {
    super();
    addIcons({ card, checkmark });
  }

  /** A finished form can still be paid by card. */
  protected readonly doTransaction = oneAtATime(
    async (row: ControlGroup, jobId: unknown, paymentRef: unknown, amount: unknown) => {
      this.logger.log(NAME, '- start the card payment of job', jobId);
      try {
        await this.loadingService.showLoading(
          await loadedText(this.translate, `${TEXTS}.TERMINAL-INSTRUCTIONS`),
        );
        try {
          row.patch(await this.pay(toAmount(jobId), toText(paymentRef), toAmount(amount) ?? 0));
        } finally {
          await this.loadingService.dismissLoading();
        }
      } catch (error) {
        await this.errorHandler.handleError(error);
      }
    },
  );

  protected readonly amount = formatAmount;

  protected sumControl(name: string): Control | undefined {
    const control = this.formField().sums?.get(name);
    return control instanceof Control ? control : undefined;
  }

  /** Gives what the row then holds; nothing when nothing was paid. */
  private async pay(kezId: number | undefined, ref: string, amount: number): Promise<Values | undefined> {
    const job = this.servicejobs.getServiceJobById({ kezId, objRef: 'kez/ServiceJob' });
    if (!job) throw new Error(TerminalError.JOB_GONE);
    // Paid in another form since this one was opened.
    if (job.paidAmtCard)
      return {
        paidcard: job.paidAmtCard,
        merchantreceipt: job.merchantReceipt,
        customerreceipt: job.customerReceipt,
        cardtype: job.cardType,
      };
    const terminal = this.peripherals.getAvailablePeripheralForType(PeripheralType.PT_PAYMENT_SIX);
    if (!terminal) {
      this.logger.warn(NAME, 'No Terminal found');
      throw new Error(TerminalError.NO_TERMINAL);
    }
    const payment = await this.peripherals.doTransaction(terminal, ref, amount, job);
    return payment
      ? {
          paidcard: payment.amount,
          merchantreceipt: payment.merchantReceipt,
          customerreceipt: payment.customerReceipt,
          cardtype: payment.cardBrandName,
        }
      : undefined;
  }
}
