/*
 * Makes the tour that the user picks the current one and then opens the tour menu. A tour that is
 * already taken over begins at once; another one begins with its form, and if that is not
 * completed, the user stays on this page. Both ways end in `begin`, which writes through the
 * transaction it is given. Connecting the payment terminals comes last and holds nothing up.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { refresh } from 'ionicons/icons';
import { DynFormModalService } from '../../_components/dyn-form-modal/dyn-form-modal.service';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { TourSelectComponent } from '../../_components/tour-select/tour-select.component';
import { PeripheralType } from '../../_model/peripheral';
import type { Tour } from '../../_model/tour';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { SyncJobsAction } from '../../_services/action-interpreter/actions';
import { AlertService } from '../../_services/alert/alert.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { NetworkService } from '../../_services/network/network.service';
import { DbPersistenceService } from '../../_services/persistence/db-persistence.service';
import type { DbTarget } from '../../_services/persistence/db-target';
import { PeripheralsService } from '../../_services/peripherals/peripherals.service';
import { SyncService } from '../../_services/sync/sync.service';
import { loadedText } from '../../_services/texts/texts';
import { TourService } from '../../_services/tour/tour.service';
import { oneAtATime } from '../../_util/functions/one-at-a-time';

/** Here a driver takes over a tour, with the form that the server asks for. */
@Component({
  selector: 'app-take-over-tour',
  template: `
    <ion-header [pageTitle]="'PAGE.TAKE-OVER_TOUR.TITLE' | translate" withBack>
      @if (!isSyncing()) {
        <ion-buttons slot="end">
          <ion-button [attr.aria-label]="'MENU.ITEMS.SYNC.TITLE' | translate" (click)="refresh()">
            <ion-icon slot="icon-only" name="refresh" color="primary" />
          </ion-button>
        </ion-buttons>
      }
    </ion-header>
    <ion-content [scrollY]="false">
      <app-tour-select (tour)="selected($event)" />
    </ion-content>
  `,
  imports: [IonButton, IonButtons, IonContent, IonIcon, PageHeader, TourSelectComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TakeOverTourPage {
  /** Of the form to fill in. */
  readonly formId = input<string>();

  private readonly actionInterpreter = inject(ActionInterpreterService);
  private readonly alertService = inject(AlertService);
  private readonly clientStateService = inject(ClientStateService);
  private readonly errorService = inject(ErrorService);
  private readonly forms = inject(DynFormModalService);
  private readonly logger = inject(LoggingService);
  private readonly navigation = inject(NavController);
  private readonly network = inject(NetworkService);
  private readonly peripherals = inject(PeripheralsService);
  private readonly persistence = inject(DbPersistenceService);
  private readonly tourService = inject(TourService);
  private readonly translate = inject(TranslateService);
  /**
   * The template leaves out the refresh button while this is true, so the page offers no second
   * synchronisation during a running one.
   */
  protected readonly isSyncing = toSignal(inject(SyncService).isSyncing$);

  constructor() {
    // The template refers to the icon by name, which `ion-icon` can only resolve once it is
    // registered.
    addIcons({ refresh });
  }

  protected readonly selected = oneAtATime((tour: Tour) => this.takeOver(tour));

  /**
   * Without a connection no synchronisation is started, and an alert says why.
   */
  protected async refresh(): Promise<void> {
    if (this.network.connection$.value) return this.actionInterpreter.executeAction(SyncJobsAction);
    const text = (name: string) =>
      loadedText(this.translate, `COMPONENT.TAKE-OVER-TOUR.NO-CONNECTION-ERROR.${name}`);
    await this.alertService.show({ title: await text('TITLE'), message: await text('MESSAGE') });
  }

  /**
   * Nothing is written and the page stays open if there is no form id or the form is not
   * completed. Navigation follows only after the tour has begun.
   */
  private async takeOver(tour: Tour): Promise<void> {
    const formId = this.formId();
    // Comes before the look at `takenover`, so even a tour that needs no form is turned down
    // without a form id.
    if (!formId) {
      const message = await loadedText(this.translate, 'PAGE.TAKE-OVER_TOUR.ERROR.NO-FORM-AVAILABLE');
      return this.errorService.showWarningAlert(message);
    }
    // Such a tour has had its form already. Only the state of this client has to point to it, and
    // a transaction of its own does that.
    if (tour.takenover) await this.persistence.transaction((within) => this.begin(tour, within));
    else if (!(await this.fillIn(formId, tour))) return;
    // Neither call is awaited, so a slow terminal cannot keep the user from the tour menu.
    void this.navigation.navigateRoot('/tabbar/tourMenu');
    void this.connectTerminals();
  }

  /**
   * Every write gets the same `within`, so that the tour, its stock, its vehicles and the mark
   * `takenover` belong to one transaction. A write without it would fall outside and could remain
   * when the others are undone.
   */
  private async begin(tour: Tour, within: DbTarget): Promise<void> {
    const state = this.clientStateService;
    await state.setTourId(tour.id, within);
    await state.setStockRef(tour.id, within);
    // The car and the trailer are optional: for a tour without one, undefined is passed on instead
    // of skipping the call, so that the id of an earlier tour is not knowingly left in place.
    await state.setLastUsedCarId(tour.car?.id, within);
    await state.setLastUsedTrailerId(tour.trailer?.id, within);
    // Left out for a tour that already carries the mark, which is how `takeOver` calls this
    // without a form.
    if (!tour.takenover) await this.tourService.updateTour(tour.id, { takenover: true }, within);
  }

  /** The user goes on meanwhile. */
  private async connectTerminals(): Promise<void> {
    // One terminal after the other. A failed connection is caught inside the loop and logged, so
    // the next terminal still gets its turn.
    for (const terminal of this.peripherals.getAllPeripheralForType(PeripheralType.PT_PAYMENT_SIX))
      await this.peripherals
        .connectPeripheral(terminal)
        .catch((error: unknown) =>
          this.logger.warn('TakeOverTourPage', 'could not connect to terminal', terminal.softwareId, error),
        );
  }

  /**
   * While the form is open, its tour counts as the current one, so that the form finds its stops and goods. The tour begins
   * with the form's submission: an app that ended in between would ask for a second form.
   */
  private async fillIn(formId: string, tour: Tour): Promise<boolean> {
    const state = this.clientStateService;
    // Has to be set before the form opens, because the form looks up its data through it.
    await state.setTemporarySelectedTourId(tour.id);
    // Tells whether the form has run `begin` and its transaction was committed. It is set after
    // the commit, so a transaction that fails does not count as a begun tour.
    let hasBegun = false;
    const begin = async (within: DbTarget) => {
      await this.begin(tour, within);
      within.afterCommit(() => (hasBegun = true));
    };
    try {
      // The form gets `begin` to run within its own transaction. If it ends as done without having
      // run it, the next step begins the tour in a separate transaction; if it is not done, the
      // result is false and `takeOver` stops.
      const isDone = await this.forms.open(formId, 'kez/Tour', tour, begin);
      // The form may be one that is only saved.
      if (isDone && !hasBegun) await this.persistence.transaction(begin);
      return isDone;
    } finally {
      // Later: the closing form saves itself once more and looks its tour up.
      setTimeout(() => void state.setTemporarySelectedTourId(undefined));
    }
  }
}
