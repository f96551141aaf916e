/*
 * Shows a found job and its branch in two segments and lets the user take the job over. A press on
 * the button runs the takeover under the loading indicator, closes the modal with a success result
 * and then executes the actions that the takeover asked for. The result list that opened the modal
 * waits for this result and closes on it. Errors from these steps are logged and shown through the
 * error handler.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { Servicejob } from '../../_model/servicejob';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { NOXErrorHandlerService } from '../../_services/error-handler/nox-error-handler.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LoggingService } from '../../_services/logging/logging.service';
import { errorDetails } from '../../_util/functions/error-details';
import { CloseButtonComponent, type TaskResult } from '../close-button/close-button.component';
import { ObjectDetailComponent } from '../object-detail/object-detail.component';
import { PageHeader } from '../page-header/page-header.component';
import { SegmentsComponent } from '../segments/segments.component';
import { TakeOverService } from './take-over.service';

/**
 * Is put into the template while the class is being defined, so it has to be a constant declared
 * above it.
 */
const TEXTS = 'COMPONENT.SERVICEJOB-SEARCH-RESULT-DETAIL-SJOB';

/** A job that a search has found, which the user may take over. A modal. */
@Component({
  selector: 'app-servicejob-search-result-detail-sjob',
  template: `
    <ion-header [pageTitle]="'${TEXTS}.TITLE' | translate">
      <ion-buttons slot="start"><app-close-button /></ion-buttons>
      <app-segments [segments]="segments" [(value)]="shown" />
    </ion-header>
    <ion-content>
      @if (shown() === 'overview') {
        <app-object-detail-component
          [object]="serviceJob()"
          objRef="kez/ServiceJob"
          maskid="servicejobdetail"
          subtype="searchresult"
        />
      } @else if (branch(); as branch) {
        <app-object-detail-component [object]="branch" objRef="kez/Branch" maskid="branchdetail" />
      } @else {
        <p class="app-column">{{ '${TEXTS}.BRANCH-NOT-AVAILABLE' | translate }}</p>
      }
    </ion-content>
    <ion-footer>
      <ion-button expand="block" [disabled]="isTaken()" (click)="confirm()">
        {{ '${TEXTS}.BUTTON' | translate }}
      </ion-button>
    </ion-footer>
  `,
  imports: [
    CloseButtonComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    ObjectDetailComponent,
    PageHeader,
    SegmentsComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicejobSearchResultDetailSJobComponent {
  readonly serviceJob = input.required<Servicejob>();

  private readonly modalController = inject(ModalController);
  private readonly actionInterpreter = inject(ActionInterpreterService);
  private readonly branchesService = inject(BranchesService);
  private readonly errorHandlers = inject(NOXErrorHandlerService);
  private readonly errorService = inject(ErrorService);
  private readonly logger = inject(LoggingService);
  private readonly takeOverService = inject(TakeOverService);

  /**
   * The value has to match one of the segments below; anything but 'overview' shows the branch.
   */
  protected readonly shown = signal('overview');
  protected readonly segments = [
    { value: 'overview', label: `${TEXTS}.OVERVIEW`, labelTranslate: true },
    { value: 'branch', label: `${TEXTS}.BRANCH`, labelTranslate: true },
  ];
  /**
   * When the lookup finds nothing, the template says that the branch isn't available.
   */
  protected readonly branch = computed(() =>
    this.branchesService.getBranchById(this.serviceJob().branch?.id),
  );
  /** The modal is still there for a moment. */
  protected readonly isTaken = signal(false);

  private readonly takeOver = underIndicator(inject(LoadingService), async () => {
    const followUps = await this.takeOverService.takeOver(this.serviceJob());
    // Set after the takeover has succeeded, so a failed one leaves the button enabled for another
    // try.
    this.isTaken.set(true);
    return followUps;
  });

  protected async confirm(): Promise<void> {
    try {
      const followUps = await this.takeOver();
      // An empty list is truthy and goes on to close the modal; only a missing result stops here.
      if (!followUps) return;
      await this.modalController.dismiss({ success: true } satisfies TaskResult);
      // The actions run one after the other, in the given order. If one fails, the rest are
      // skipped and the error is still reported, though the modal is closed already.
      for (const action of followUps) await this.actionInterpreter.executeAction(action);
    } catch (error) {
      this.logger.error('Error processing Search:', errorDetails(error));
      // The handler first turns the error into a result, and that result is what gets displayed.
      await this.errorService.showErrorHandlerResult(await this.errorHandlers.handleError(error));
    }
  }
}
