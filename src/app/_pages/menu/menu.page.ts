/*
 * Shows the menu that the last part of the address names, together with its title. The menu
 * definition, the tour name and the name from the address feed a linked signal, and menu and title
 * are derived from its choice. The name is read at construction and again on each entry of the
 * page. Apart from that, the page watches the system state and the tour, and scrolls its entries
 * back to the top when one of them changes.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { bluetooth, warningOutline } from 'ionicons/icons';
import { ConnectionStatus } from '../../../../plugins/nox-peripherals/src/definitions';
import { JobSectionToolbarComponent } from '../../_components/job-section-toolbar/job-section-toolbar.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { TextBarComponent } from '../../_components/text-bar/text-bar.component';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { injectClientState } from '../../_services/client-state/inject-client-state';
import { LoggingService } from '../../_services/logging/logging.service';
import { MenuService } from '../../_services/menu/menu.service';
import { PeripheralsService } from '../../_services/peripherals/peripherals.service';
import { SyncService } from '../../_services/sync/sync.service';
import { TourService } from '../../_services/tour/tour.service';
import { chooseMenu, MenuChoice } from './menu-choice';
import { MenuEntriesComponent } from './menu-entries.component';
import { MenuToolbarsComponent } from './menu-toolbars.component';
import { NoMenuComponent } from './no-menu.component';
import { WorkStatusService } from './work-status.service';

/**
 * Stands in the title until there is a first choice, for instance while the definition has not
 * arrived.
 */
const NO_TITLE = { text: '', translate: false };

/** One menu of the server's definition: the one that the address names. Each tab has a page of its own. */
@Component({
  selector: 'app-menu',
  templateUrl: './menu.page.html',
  styleUrl: './menu.page.css',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonIcon,
    JobSectionToolbarComponent,
    MenuEntriesComponent,
    MenuToolbarsComponent,
    NoMenuComponent,
    PageHeader,
    TextBarComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuPage {
  private readonly clientStateService = inject(ClientStateService);
  private readonly logger = inject(LoggingService);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly syncService = inject(SyncService);
  private readonly tourService = inject(TourService);

  private readonly definition = toSignal(inject(MenuService).currentMenu$);
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);
  private readonly state = injectClientState();
  private readonly peripherals = toSignal(inject(PeripheralsService).peripherals$);
  private readonly tours = toSignal(this.tourService.tours$);
  protected readonly isSyncing = toSignal(this.syncService.isSyncing$);
  protected readonly isOutOfSync = toSignal(this.syncService.isAppOutOfSync$);
  protected readonly status = inject(WorkStatusService).status;

  /**
   * Needs the router, so it must stay below that field: initialisers run from top to bottom.
   */
  private readonly name = signal(this.nameFromAddress());
  /**
   * The list of tours is read only for the dependency: the short name is looked up again when the
   * tours change while the tour id stays the same.
   */
  private readonly tourName = computed(() => {
    this.tours();
    return this.tourService.getTourById(this.state()?.tourId)?.shortname;
  });

  /** Keeps what it shows when it comes into view at an address that is no tab's. */
  private readonly choice = linkedSignal<MenuChoice | undefined, MenuChoice | undefined>({
    // Undefined as long as there is no definition, and also when chooseMenu does not know the
    // name.
    source: () => {
      const definition = this.definition();
      return definition && chooseMenu(definition, this.name(), this.tourName());
    },
    // Only an undefined choice falls back to the previous one. After 'tourMenu', an address ending
    // in 'note' keeps the tour menu. A known tab that the definition leaves out still yields a
    // choice, with a title and an undefined menu, and so replaces what was there.
    computation: (choice, previous) => choice ?? previous?.value,
  });

  /**
   * Undefined in two cases: before the first choice, and for a tab without a menu in the
   * definition.
   */
  protected readonly menu = computed(() => this.choice()?.menu);
  protected readonly title = computed(() => this.choice()?.title ?? NO_TITLE);
  /**
   * Follows the address itself, not the kept choice.
   */
  protected readonly isSettings = computed(() => this.name() === 'settingsMenu');

  /**
   * Undefined before the first list and false for an empty one. A single peripheral in a state
   * other than connected is enough for true.
   */
  protected readonly showPeripheralsWarning = computed(() =>
    this.peripherals()?.some(({ connectionStatus }) => connectionStatus !== ConnectionStatus.CONNECTED),
  );

  /** Decides which entries there are. */
  private readonly situation = computed(() => {
    // Joined into a string so that the signal compares by content. The state may be the same
    // object as before, yet another system state or tour id gives another string, and other
    // changes of the state give the same one.
    const state = this.state();
    return `${state?.getSystemState()} ${state?.tourId?.kezId}`;
  });
  /**
   * The situation that the page last scrolled for. It starts with the current one, so that the
   * first run of the effect does not scroll unless something has changed in between. It must stay
   * below the signal that it reads.
   */
  private scrolledFor = this.situation();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    // Registers both icons so that ion-icon can find them by name.
    addIcons({ bluetooth, warningOutline });
    // Runs again for each new situation, also while the page is hidden; the method itself decides
    // whether it can scroll now.
    effect(() => this.showNewEntries(this.situation()));
    // The toolkit does not tell a menu that a page which covered all tabs has gone.
    const size = new ResizeObserver(() => this.showNewEntries(this.situation()));
    // A hidden page has no height, so its return counts as a resize, and the callback makes up for
    // a scroll that was put off.
    size.observe(this.element);
    // Without this the observer could go on calling into a page that has been destroyed.
    inject(DestroyRef).onDestroy(() => size.disconnect());
  }

  /** Called by the toolkit each time the page is about to be shown. */
  ionViewWillEnter(): void {
    // The derived signals follow this name and not the router, so a page that is kept alive has to
    // read its address afresh.
    this.name.set(this.nameFromAddress());
    // While the parameters have not arrived the condition is not met, and the current objects stay
    // as they are.
    if (this.parameters()?.getBooleanParameter('kezmc.objectbased', false)) this.leaveObjects();
  }

  protected async goToPeripherals(): Promise<void> {
    await this.navigation.navigateForward('/feature/peripherals');
  }

  protected async startSync(): Promise<void> {
    await this.syncService.sync();
  }

  /** What comes next in the day stands at the top. A page that is hidden cannot scroll: it does so when it gets its size back. */
  private showNewEntries(situation: string): void {
    // Leaving before scrolledFor is updated keeps the change pending. If the situation goes from A
    // to B while the height is 0, scrolledFor stays A; once the height is back, the next call
    // still sees a difference and scrolls.
    if (situation === this.scrolledFor || !this.element.offsetHeight) return;
    this.scrolledFor = situation;
    // Where an element inside the content does the scrolling, it is the one to move; otherwise
    // ion-content moves its own scroll area. If neither is there, nothing happens.
    const list = this.element.querySelector('.ion-content-scroll-host');
    if (list) list.scrollTop = 0;
    else void this.element.querySelector('ion-content')?.scrollToTop();
  }

  /** Where each action names its object, none stays the current one. */
  private leaveObjects(): void {
    this.logger.log('MenuPage', 'Main Menu will enter, clear all object based states from the client state');
    // The four setters are started without waiting, so that entering the page is not held up.
    // Nobody may rely on the ids being cleared when this method returns. The tour id is not among
    // them.
    const state = this.clientStateService;
    void state.setServicejobId(undefined);
    void state.setBranchId(undefined);
    void state.setJobSectionId(undefined);
    void state.setTourStopId(undefined);
  }

  /**
   * Cuts off query and fragment, then takes what follows the last slash: '/tabs/tourMenu?x=1'
   * gives 'tourMenu'. Without a slash, lastIndexOf gives -1 and the whole path is kept; a path
   * ending in a slash gives an empty name.
   */
  private nameFromAddress(): string {
    const [path = ''] = this.router.url.split(/[?#]/);
    return path.slice(path.lastIndexOf('/') + 1);
  }
}
