/*
 * Shows one stop, looked up by the id in objId, with handlers that report the arrival and end the
 * delivery. The computed values build on one another: the id gives the stop, the stop its jobs and
 * tour, the first job its customer. An effect writes the shown stop and that customer to the
 * client state, and ngOnDestroy takes this back. The two ending handlers gather the current values
 * into a StopVisit, hand it to their procedure and leave the page only if it answers true.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  OnDestroy,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { camera } from 'ionicons/icons';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { TourStopDetailComponent } from '../../_components/tour-stop-detail/tour-stop-detail.component';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { StopArrivalAction } from '../../_services/action-interpreter/actions';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LoggingService } from '../../_services/logging/logging.service';
import { MenuService } from '../../_services/menu/menu.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { TourService } from '../../_services/tour/tour.service';
import { TourStopsService } from '../../_services/tour-stop/tour-stops.service';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { HomescreenComponent } from '../menu/types/homescreen/homescreen.component';
import { leavePage } from '../../_util/leave-page';
import { DeliveryFinish } from './delivery-finish';
import { QuickDelivery } from './quick-delivery';
import type { StopVisit } from './stop-visit';

/** One stop of the tour: whom to visit, what to do there, and the button that comes next. */
@Component({
  selector: 'app-stop-detail',
  templateUrl: './stop-detail.page.html',
  styleUrl: './stop-detail.page.css',
  imports: [
    HomescreenComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    PageHeader,
    TourStopDetailComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StopDetailPage implements OnDestroy {
  /** The server's id of the stop. */
  readonly objId = input<string>();
  /** It is the next one of the tour. */
  readonly isFirstEntry = input(false, { transform: (value: unknown) => convertStringBool(value) });

  private readonly actionInterpreter = inject(ActionInterpreterService);
  private readonly clientStateService = inject(ClientStateService);
  private readonly loadingService = inject(LoadingService);
  private readonly navigation = inject(NavController);
  private readonly logger = inject(LoggingService);
  /**
   * Each emission counts as a change, even when the same state object comes again. With the
   * default comparison such an emission would be dropped and inProgress would keep its old answer.
   */
  private readonly state = toSignal(this.clientStateService.theState, { equal: () => false });
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);
  private readonly branchesService = inject(BranchesService);
  private readonly servicejobsService = inject(ServicejobsService);
  private readonly tourService = inject(TourService);
  private readonly tourStopsService = inject(TourStopsService);
  private readonly stops = toSignal(this.tourStopsService.tourStops$);
  private readonly jobs = toSignal(this.servicejobsService.servicejobs$);
  private readonly tours = toSignal(this.tourService.tours$);
  private readonly definition = toSignal(inject(MenuService).currentMenu$);

  /**
   * The id arrives as text, so '17' becomes the number 17. A missing or empty text gives no id at
   * all, and the lookups below then get undefined.
   */
  private readonly stopId = computed((): KEZObjectId | undefined => {
    const kezId = this.objId();
    return kezId ? { kezId: Number(kezId), secondaryId: undefined, objRef: 'kez/TourStop' } : undefined;
  });
  protected readonly tourStop = computed(() => {
    // Read for the dependency alone, its value is dropped: a new list of stops makes the lookup
    // below run again. The jobs and the tour do the same with their lists.
    this.stops();
    return this.tourStopsService.getTourStopById(this.stopId());
  });
  protected readonly sjobs = computed(() => {
    this.jobs();
    // Without a known stop the list is empty and the service is not asked, so the readers of sjobs
    // need no check for undefined.
    return this.tourStop() ? this.servicejobsService.getServiceJobsForTourStopId(this.stopId()) : [];
  });
  /**
   * The first job stands for the whole stop. Without jobs the lookup gets undefined as the id.
   */
  protected readonly branch = computed(() =>
    this.branchesService.getBranchById(this.sjobs()[0]?.leadingBranch?.id),
  );
  protected readonly tour = computed(() => {
    this.tours();
    return this.tourService.getTourById(this.tourStop()?.tour?.id);
  });
  protected readonly stopMenu = computed(() => this.definition()?.stopMenu);

  /**
   * Until the tour is known, the page treats it as a normal one that is not quick.
   */
  protected readonly isNormalTour = computed(() => this.tour()?.isNormalTour ?? true);
  protected readonly isQuickTour = computed(() => this.tour()?.isQuickTour ?? false);
  /** The driver has arrived, or need not say so. */
  protected readonly inProgress = computed(() => {
    const tour = this.tour();
    if (!tour) return false;
    const isReported = this.parameters()?.getBooleanParameter('kezmc.tour.btrip-generation', false) ?? false;
    // Where arrivals are not reported, or the tour has an active managed device, being the next
    // stop is enough. Otherwise the client state must name this very stop: with the parameter on,
    // no such device and no current stop, the answer is false even for the first entry.
    if (!isReported || tour.hasActiveManagedDevice) return this.isFirstEntry();
    const current = this.state()?.currentTourBtripStop;
    return current !== undefined && KEZObject.equals(this.stopId(), current);
  });

  protected readonly reportArrival = underIndicator(this.loadingService, async () => {
    this.logger.log('StopDetailPage', 'Report Arrival clicked');
    await this.actionInterpreter.executeAction(StopArrivalAction);
  });

  /**
   * Both procedures are injected here because inject() works while the fields are set up, but not
   * later in a click handler. The fields must stay below loadingService, which ending() reads at
   * once.
   */
  protected readonly deliveryFinish = this.ending(inject(DeliveryFinish));
  protected readonly quickDelivery = this.ending(inject(QuickDelivery));

  constructor() {
    addIcons({ camera });
    // The entries of the menu work on the stop and the customer that are the current ones.
    effect(() => {
      // The id is tracked, while the stop and the jobs are read untracked. New lists from a
      // synchronisation therefore do not by themselves set the client state again.
      const id = this.stopId();
      if (!id) return this.logger.warn('StopDetailPage', '- no obj id provided');
      const stop = untracked(this.tourStop);
      const branchId = untracked(this.sjobs)[0]?.leadingBranch?.id;
      if (!stop) return;
      // An effect cannot wait for promises, so both calls are started and left to themselves. The
      // customer is left as it is when the first job names none.
      void this.clientStateService.setTourStopId(id);
      if (branchId) void this.clientStateService.setBranchId(branchId);
    });
  }

  /**
   * Undoes what the effect has set, so that no stop remains the current one after the page is
   * gone. Angular does not wait for promises here either.
   */
  ngOnDestroy(): void {
    void this.clientStateService.returnToEnteredBranch();
    void this.clientStateService.setTourStopId(undefined);
  }

  /** A button's handler that goes back to the list of the stops when the delivery is ended. */
  private ending(procedure: { run(visit: StopVisit): Promise<boolean> }): () => Promise<void> {
    return underIndicator(this.loadingService, async () => {
      // All values are read before the first await, so the procedure works on one consistent
      // picture even if new data come in while it runs.
      const [tour, tourStop, jobs] = [this.tour(), this.tourStop(), this.sjobs()];
      if (!tourStop) return;
      const visit = { tour, tourStop, jobs, branch: this.branch(), menu: this.stopMenu() };
      // With false, or when run() throws, the driver stays on the page and can try again.
      if (await procedure.run(visit)) await leavePage(this.navigation);
    });
  }
}
