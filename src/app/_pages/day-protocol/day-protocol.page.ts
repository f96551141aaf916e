/*
 * Shows waiting and sent actions as one list of rows, sends the waiting ones again on request and
 * lets support delete one of them. The observables of the services become signals from which the
 * rows are computed, so a new emission rebuilds the list without any call from here. Enough taps
 * on a hidden spot switch on support mode, which gives unsent rows a delete option; that option
 * asks for a code and removes the action if the code is right. Transmitting, unlocking and
 * deleting run wrapped in underIndicator.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { format } from 'date-fns';
import { addIcons } from 'ionicons';
import { refresh } from 'ionicons/icons';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { TextBarComponent } from '../../_components/text-bar/text-bar.component';
import type { DataListItem, SlidingOption } from '../../_model/data-list-item';
import type { ExtFile } from '../../_model/ext-file';
import type { RemoteAction } from '../../_model/remote-action';
import { AlertService } from '../../_services/alert/alert.service';
import { AppService } from '../../_services/app/app.service';
import { CredentialsService } from '../../_services/credentials/credentials.service';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import { EmployeeService } from '../../_services/employee/employee.service';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { FormPdfsService } from '../../_services/ext-files/form-pdfs.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LoggingService } from '../../_services/logging/logging.service';
import { NetworkService } from '../../_services/network/network.service';
import { PushNotificationsService } from '../../_services/push-notifications/push-notifications.service';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { loadedText } from '../../_services/texts/texts';
import { errorSummary } from '../../_util/functions/error-details';
import { TapSequence } from '../../_util/functions/tap-sequence';
import { toText } from '../../_util/functions/values';
import { MarkupDirective } from '../../_util/markup.directive';
import {
  getIconForFormPdf,
  getStatusIconLibraryForExtFile,
} from '../../_util/nox-extfile-utils/nox-extfile-utils';
import { NOXUtils } from '../../_util/nox-utils';
import { crewOf, describeAction, protocolOf, shownInProtocol } from './protocol';
import { supportCode } from './support-code';

const NAME = 'DayProtocolPage';
const TEXTS = 'PAGE.DAY-PROTOCOL';
const DELETE = 'delete';
const TAPS_TO_SUPPORT = 11;
/** Long enough to see that the taps have had an effect. */
const UNLOCKING_MS = 500;

/** What the user has reported today, and what of it the server does not have yet. */
@Component({
  selector: 'app-day-protocol',
  templateUrl: './day-protocol.page.html',
  imports: [
    DataListComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonIcon,
    MarkupDirective,
    PageHeader,
    TextBarComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayProtocolPage {
  private readonly alerts = inject(AlertService);
  private readonly appService = inject(AppService);
  private readonly employees = inject(EmployeeService);
  private readonly extFiles = inject(ExtFilesService);
  private readonly formPdfs = inject(FormPdfsService);
  private readonly loadingService = inject(LoadingService);
  private readonly logger = inject(LoggingService);
  private readonly network = inject(NetworkService);
  private readonly push = inject(PushNotificationsService);
  private readonly remoteActionService = inject(RemoteActionService);
  private readonly translate = inject(TranslateService);
  /**
   * Read once when the page is created; a later change of the credentials does not reach it.
   * Without credentials it is undefined.
   */
  private readonly userName = inject(CredentialsService).credentials$.value?.username;

  /**
   * Undefined until the observable first emits; shownInProtocol turns that into an empty list.
   */
  private readonly waiting = toSignal(this.remoteActionService.remoteActions$);
  private readonly transmitted = toSignal(this.remoteActionService.transmittedRemoteActions$);
  private readonly files = toSignal(this.extFiles.extFiles$);
  /**
   * With requireSync the observable must emit on subscription, otherwise Angular throws. In return
   * the signal is never undefined, and formsWithPdf can filter it directly.
   */
  private readonly forms = toSignal(inject(DynFormsService).dynForms$, { requireSync: true });
  /** Read from the stored records, where the text "false" counts as set. */
  private readonly formsWithPdf = computed(
    () =>
      new Set(
        this.forms()
          .filter(({ databag }) => databag?.['isbacksyncing'] && databag['isbacksyncingpdf'])
          .map(({ id }) => Number(id.kezId)),
      ),
  );

  protected readonly isTransmitting = toSignal(this.remoteActionService.isTransmitting$, {
    requireSync: true,
  });
  /**
   * Hidden actions are dropped here already, so the amount and retryable ignore them: with two
   * waiting actions, one of them hidden, the amount is "1"; with just the hidden one it is "0" and
   * there is nothing to retry.
   */
  private readonly cachedRemoteActions = computed(() => shownInProtocol(this.waiting()));
  protected readonly cachedAmount = computed(() => String(this.cachedRemoteActions().length));
  protected readonly retryable = computed(
    () => !this.isTransmitting() && this.cachedRemoteActions().length > 0,
  );
  protected readonly remoteActions = computed(() => {
    // The value is not used. Reading it makes the list depend on the files, because toItem finds
    // PDFs through a plain method call; without this line a PDF arriving later might not change
    // its row's icon. The signals that toItem reads, such as the support mode, become dependencies
    // in the same way.
    this.files();
    return protocolOf(this.cachedRemoteActions(), shownInProtocol(this.transmitted())).map((action) =>
      this.toItem(action),
    );
  });

  /** Support can delete what the server will never accept. */
  private readonly isSupportMode = signal(false);
  /**
   * Counts for this page instance; onHiddenFeatureClick feeds it and unlocks when it reports the
   * sequence as complete.
   */
  private readonly supportTaps = new TapSequence(TAPS_TO_SUPPORT);
  /**
   * The rows refer to these options by key in startSlidingOptions, so a key named there must exist
   * in this map.
   */
  protected readonly slidingOptions: ReadonlyMap<string, SlidingOption> = new Map([
    [
      DELETE,
      {
        color: 'danger',
        icon: 'trash',
        text: 'remove',
        // The cast is not checked at run time. It relies on the list handing back the action
        // itself, which toItem sets as the id of the row.
        onClick: (action) => this.askForSupportCode(action as RemoteAction),
      },
    ],
  ]);

  private readonly transmit = underIndicator(this.loadingService, () =>
    this.remoteActionService.retryTransmittingRemoteActions(),
  );

  /**
   * The mode is set before the wait, so the rows change while the indicator is still up. Nothing
   * here sets it back: it lasts as long as this page instance.
   */
  private readonly unlock = underIndicator(this.loadingService, async () => {
    this.isSupportMode.set(true);
    await NOXUtils.wait(UNLOCKING_MS);
  });

  /**
   * Works out the expected code afresh at each attempt and compares. For the ids
   * "cX9:APA91bHkq2Bz" and "4711" on 5 March 2026, entering "Hkq2Bz3221977442" removes the action,
   * while the same text with a blank behind it brings up the alert for a wrong code and leaves the
   * action waiting.
   */
  private readonly deleteWithCode = underIndicator(
    this.loadingService,
    async (action: RemoteAction, entered: unknown) => {
      try {
        // Stays inside the try, as do the token id and supportCode: if an id is missing or cannot
        // be read, the error is logged and the action is kept, without another alert.
        const { id } = await this.push.regId;
        // Strict equality on purpose of type as well: entered is unknown, so a missing or non-text
        // value counts as wrong instead of being converted.
        const isRight = entered === supportCode(id, await this.appService.getTokenId(), new Date());
        // Just the verdict goes to the log. The code must stay out of it, and so must what the
        // user typed.
        this.logger.log(NAME, `- the support code was ${isRight ? 'right' : 'wrong'}`);
        if (isRight) await this.remoteActionService.removeLocalRemoteAction(action);
        else await this.showAlert('DELETE.WRONG-PASSWORD-PROMPT');
      } catch (error) {
        this.logger.error(NAME, '- Error while trying to delete remote action', errorSummary(error));
      }
    },
  );

  constructor() {
    addIcons({ refresh });
  }

  protected async retry(): Promise<void> {
    // The connection is read at the moment of the tap, so nothing is attempted offline and the
    // user gets an explanation instead.
    if (this.network.connection$.value) await this.transmit();
    else await this.showAlert('NO-CONNECTION-ERROR');
  }

  protected async onHiddenFeatureClick(): Promise<void> {
    if (this.supportTaps.tap()) await this.unlock();
  }

  /**
   * Builds one row from an action. It runs inside the remoteActions computation, so it must not
   * set signals.
   */
  private toItem(action: RemoteAction): DataListItem {
    const { data, shortLabel, shortLabelTranslate = false, longLabel, longLabelTranslate = false } = action;
    // Number makes the ids comparable whether they are stored as text or number: "30" and 30 both
    // find form 30. An action without a form id gives NaN, which matches no form with a numeric
    // id.
    const hasPdf = this.formsWithPdf().has(Number(data?.['dynformid']));
    // Can be undefined although hasPdf is true, when the file is not among the known files. The
    // row then still gets a PDF icon, chosen for the absent file.
    const pdf = hasPdf ? this.getLinkedExtFile(action) : undefined;
    return {
      id: action,
      title: shortLabel,
      titleTranslate: shortLabelTranslate,
      subtitle: longLabel,
      subtitleTranslate: longLabelTranslate,
      text: crewOf(action, this.userName, (kezId) =>
        this.employees.getEmployeeById({ kezId, objRef: 'kez/Employee' }),
      ),
      note: format(action.timestamp, 'dd.MM. HH:mm'),
      noteSlot: 'start',
      rightIcon: action.sent ? 'cloud-done' : 'cloud-upload',
      rightIconColor: action.sent ? 'success' : 'danger',
      rightIconSize: 'large',
      rightSecondaryIcon: hasPdf ? getIconForFormPdf(pdf) : undefined,
      rightSecondaryIconLibrary: pdf && getStatusIconLibraryForExtFile(pdf),
      rightSecondaryIconSize: 'large',
      startSlidingOptions: !action.sent && this.isSupportMode() ? [DELETE] : [],
      // hasPdf is fixed when the row is built, but open looks the file up again, so a tap uses the
      // file as it is known then.
      click: () => this.open(action, hasPdf),
    };
  }

  /**
   * The file belongs to the entered data, not to the form: data with the id "a1" leads to the file
   * "a1_pdf".
   */
  private getLinkedExtFile({ data }: RemoteAction): ExtFile | undefined {
    return this.extFiles.getExtFileByExtFileId(`${toText(data?.['id'])}_pdf`);
  }

  private async open(action: RemoteAction, hasPdf: boolean): Promise<void> {
    // Describes the action without secrets and pictures, which matters because the text goes to
    // the log in support mode and to the console otherwise.
    const description = describeAction(action);
    if (this.isSupportMode()) this.logger.log(NAME, '- DEBUG - RemoteAction:', description);
    else console.log(description);
    if (hasPdf) await this.formPdfs.open(this.getLinkedExtFile(action));
  }

  private async askForSupportCode(action: RemoteAction): Promise<void> {
    // Loads the prompt's texts one after the other. All are awaited before the alert opens, so it
    // never shows bare keys in the meantime.
    const text = (name: string) => this.text(`DELETE.PASSWORD-ENTRY.${name}`);
    await this.alerts.show({
      title: await text('TITLE'),
      message: await text('MESSAGE'),
      confirm: await text('DELETE'),
      // The handler returns without waiting for the deletion. That leaves no failure of the
      // removal unhandled, as deleteWithCode catches it itself.
      onConfirm: ({ password }: { password: unknown }) => void this.deleteWithCode(action, password),
      inputs: [{ name: 'password', type: 'password', placeholder: await text('PLACEHOLDER') }],
      confirmCssClass: 'danger',
    });
  }

  /**
   * Expects a name under which both TITLE and MESSAGE exist: "NO-CONNECTION-ERROR" reads
   * PAGE.DAY-PROTOCOL.NO-CONNECTION-ERROR.TITLE and the MESSAGE beside it.
   */
  private async showAlert(name: string): Promise<void> {
    await this.alerts.show({
      title: await this.text(`${name}.TITLE`),
      message: await this.text(`${name}.MESSAGE`),
    });
  }

  private text(name: string): Promise<string> {
    return loadedText(this.translate, `${TEXTS}.${name}`);
  }
}
