/*
 * Follows the status of the app and of each service while the data are loaded, derives heading,
 * progress and count from them, and closes the surrounding modal at the end. A failed status does
 * not end the stream of the app status, so a success after a retry still closes the screen. That
 * retry synchronises first if the user is signed in and then initialises again. Errors while
 * closing or exporting the log are caught here and end in a flag or a warning.
 */
import { ChangeDetectionStrategy, Component, computed, ElementRef, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { alertCircle, helpCircle } from 'ionicons/icons';
import { combineLatest, map, takeWhile, tap } from 'rxjs';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { ExportLogAction, ReinitAction, SilentSyncAction } from '../../_services/action-interpreter/actions';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { InitializeStatus } from '../../_services/initialize/initialize-aware';
import { InitializeService } from '../../_services/initialize/initialize.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LoggingService } from '../../_services/logging/logging.service';
import { loadedText } from '../../_services/texts/texts';
import { oneAtATime } from '../../_util/functions/one-at-a-time';
import { NOXUtils } from '../../_util/nox-utils';
import { LogoComponent } from '../logo/logo.component';
import { loadingProgress } from './progress';

const NAME = 'InitializeScreenComponent';
/**
 * How long the finished state stays visible before the modal is dismissed.
 */
const SHOW_SUCCESS_MS = 500;

/** Covers the app while its data are loaded, and offers ways out when that fails. */
@Component({
  selector: 'app-initialize-screen',
  templateUrl: './initialize-screen.component.html',
  styleUrl: './initialize-screen.component.css',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonProgressBar,
    IonSpinner,
    LogoComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InitializeScreenComponent {
  private readonly logger = inject(LoggingService);
  private readonly translate = inject(TranslateService);
  private readonly initializeService = inject(InitializeService);
  private readonly actionInterpreter = inject(ActionInterpreterService);
  private readonly authenticationService = inject(AuthenticationService);
  private readonly errorService = inject(ErrorService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * A template reaches only members of its class, so the enum has to be one.
   */
  protected readonly Status = InitializeStatus;
  protected readonly icons = { alertCircle, helpCircle };

  /** Once the app is ready, the screen is on its way out and takes no more notice. */
  protected readonly appStatus = toSignal(
    this.initializeService.appStatus$.pipe(
      takeWhile((status) => status !== InitializeStatus.INITIALIZED, true),
      tap({ complete: () => void this.close() }),
    ),
  );
  /**
   * `requireSync` needs a first list at once: each status stream must have a current value, and
   * the map at least one entry, since `combineLatest` of nothing completes without a value.
   * `initializeService` must stay declared above, because the call reads it while the fields are
   * set up.
   */
  protected readonly services = toSignal(this.serviceStatuses(), { requireSync: true });
  protected readonly progress = computed(() => loadingProgress(this.services().map(({ status }) => status)));
  protected readonly finishedComponents = computed(
    () => this.services().filter(({ status }) => status === InitializeStatus.INITIALIZED).length,
  );
  protected readonly initializationFailed = computed(
    () => this.appStatus() === InitializeStatus.FAILED_INITIALIZE,
  );
  protected readonly initializationFinished = computed(
    () => this.appStatus() === InitializeStatus.INITIALIZED,
  );
  /**
   * Whatever is neither failed nor finished, including `undefined` before the first status, reads
   * as initialising.
   */
  protected readonly headingKey = computed(() => {
    const name = this.initializationFailed()
      ? 'FAILED_INITIALIZING'
      : this.initializationFinished()
        ? 'INITIALIZED'
        : 'INITIALIZING';
    return `COMPONENT.INITIALIZE-SCREEN.HEADER.${name}`;
  });
  protected readonly hideDetailList = signal(true);
  /**
   * Set when the modal could not be dismissed, and not set back afterwards.
   */
  protected readonly dismissFailed = signal(false);
  /** Only when loading anew was of no use. */
  protected readonly logExportEnabled = signal(false);

  /**
   * Built as a field because `inject` works only during construction and not in a click handler.
   */
  private readonly reinit = underIndicator(inject(LoadingService), () =>
    this.actionInterpreter.executeAction(ReinitAction),
  );

  /**
   * Does nothing when no `ion-modal` surrounds the screen.
   */
  protected async dismiss(): Promise<void> {
    // Itself, which waits until it has come up. On a slow phone the data may be there first, and the toolkit's controller
    // knows no modal yet.
    await this.element.closest('ion-modal')?.dismiss();
  }

  protected toogleDetailList(): void {
    this.hideDetailList.update((isHidden) => !isHidden);
  }

  /** The synchronisation shows nothing, so that users tap again. */
  protected readonly clickSyncAndReinit = oneAtATime(async () => {
    // Without a sign-in it could only fail.
    if (this.authenticationService.authenticationState.value)
      await this.actionInterpreter.executeAction(SilentSyncAction);
    // Set before the initialisation, so that the export is on offer even if that rejects. A
    // synchronisation that rejects ends the run before this line.
    this.logExportEnabled.set(true);
    await this.reinit();
  });

  /**
   * A failed export is logged and then shown as a warning, so that its error does not escape into
   * the click handler.
   */
  protected async clickLogExport(): Promise<void> {
    try {
      await this.actionInterpreter.executeAction(ExportLogAction);
    } catch (error) {
      this.logger.error(NAME, 'Could not export log', error);
      await this.errorService.showWarningAlert(
        await loadedText(this.translate, 'COMPONENT.INITIALIZE-SCREEN.LOG-FAILED'),
        error,
      );
    }
  }

  /**
   * Joins the status streams into one stream of lists, in the order of the map. When one of three
   * services changes, a list of all three comes out again. The entries are copied once, so the map
   * must be filled before this component is created.
   */
  private serviceStatuses() {
    const entries = [...this.initializeService.serviceStatusMap];
    return combineLatest(entries.map(([key, status$]) => status$.pipe(map((status) => ({ key, status })))));
  }

  /**
   * Started without being awaited when the status stream completes, so a failed dismissal has to
   * be dealt with here: nobody else would see it.
   */
  private async close(): Promise<void> {
    await NOXUtils.wait(SHOW_SUCCESS_MS);
    try {
      await this.dismiss();
    } catch (error) {
      this.logger.error(NAME, '- Could not close the screen', error);
      this.dismissFailed.set(true);
    }
  }
}
