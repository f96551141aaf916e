/*
 * Lists the stops of the current tour in two segments, open and finished, and lets the driver open
 * a stop, sort the open ones or finish the tour. Any change in the services bumps one signal, upon
 * which load() reads everything afresh into a TourView. That view is held still while the app is
 * in the background or StopReordering is active. The segment and the rows derive from the view, so
 * they stand still with it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  linkedSignal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { checkmark, ellipsisHorizontal, ellipsisVertical } from 'ionicons/icons';
import { map, merge, startWith } from 'rxjs';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { SegmentsComponent } from '../../_components/segments/segments.component';
import type { DataListItem } from '../../_model/data-list-item';
import type { MenuEntry } from '../../_model/menu-entry';
import { AppState } from '../../_platform/app-state/app-state';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { ActionSheetPresenter } from '../../_services/action-sheet/action-sheet-presenter';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BadgesService } from '../../_services/badges/badges.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { MenuService } from '../../_services/menu/menu.service';
import { PlaceholderParserService } from '../../_services/placeholder-parser/placeholder-parser.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { TourService } from '../../_services/tour/tour.service';
import { TourStopsService } from '../../_services/tour-stop/tour-stops.service';
import { instantText } from '../../_services/texts/texts';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { toText } from '../../_util/functions/values';
import { MenuToolbarsComponent } from '../menu/menu-toolbars.component';
import { NoMenuComponent } from '../menu/no-menu.component';
import { isFinished, StopHolder, stopHoldersOf } from './stop-holder';
import { StopItemsService } from './stop-items.service';
import { StopReordering } from './stop-reordering';

type Segment = 'open' | 'finished';

/** The stops of the tour under way: where the driver goes next, and where they have been. */
@Component({
  selector: 'app-stop-menu',
  templateUrl: './stop-menu.page.html',
  styleUrl: './stop-menu.page.css',
  imports: [
    DataListComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonIcon,
    IonProgressBar,
    MenuToolbarsComponent,
    NoMenuComponent,
    PageHeader,
    SegmentsComponent,
    TranslatePipe,
  ],
  providers: [StopReordering],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StopMenuPage {
  private readonly actionInterpreter = inject(ActionInterpreterService);
  private readonly actionSheet = inject(ActionSheetPresenter);
  private readonly appState = inject(AppState);
  private readonly clientStateService = inject(ClientStateService);
  private readonly items = inject(StopItemsService);
  private readonly navigation = inject(NavController);
  private readonly placeholderParser = inject(PlaceholderParserService);
  private readonly servicejobsService = inject(ServicejobsService);
  private readonly tourService = inject(TourService);
  private readonly tourStopsService = inject(TourStopsService);
  private readonly translate = inject(TranslateService);
  protected readonly reordering = inject(StopReordering);

  private readonly openList = viewChild<DataListComponent>('openList');
  private readonly definition = toSignal(inject(MenuService).currentMenu$);
  protected readonly menu = computed(() => this.definition()?.stopMenu);

  private readonly appParameterService = inject(AppParameterService);
  /**
   * Only the fact that something was emitted matters, as the readers fetch their data from the
   * services themselves. Since equal is always false, the same object emitted twice counts as two
   * changes.
   */
  private readonly changes = toSignal(
    merge(
      this.clientStateService.theState,
      this.servicejobsService.servicejobs$,
      inject(BranchesService).branches$,
      this.tourService.tours$,
      this.tourStopsService.tourStops$,
      inject(BadgesService).badges$,
      this.appParameterService.appParameters$,
      this.translate.onLangChange,
    ),
    { equal: () => false },
  );
  /**
   * The emitted value is ignored and the flag read instead. startWith supplies the state at the
   * beginning, before the first change of the app.
   */
  private readonly isInFront = toSignal(
    this.appState.changes$.pipe(
      startWith(undefined),
      map(() => this.appState.isActive),
    ),
  );

  /** Stays as it is while nobody looks at it, and while the user drags its rows. */
  protected readonly view = linkedSignal<TourView | undefined, TourView>({
    // While held, the source gives undefined and load() is not called, so many changes in the
    // background cost one load on return. Coming to the front or ending the sorting changes a
    // signal read here and thus triggers that load.
    source: () => {
      this.changes();
      return this.isInFront() && !this.reordering.isActive() ? this.load() : undefined;
    },
    // Undefined from the source means keep what is there. NO_TOUR is used only when nothing has
    // been shown before, such as when the page is created in the background.
    computation: (view, previous) => view ?? previous?.value ?? NO_TOUR,
  });

  /** Whatever changes brings the driver back to what is left to do. */
  protected readonly segment = linkedSignal<TourView, string>({
    // What the user picks lasts until the view is another object. For a known tour load() makes a
    // new object each time, so the segment goes back to 'open' even if all rows are the same.
    source: () => this.view(),
    computation: () => 'open' satisfies Segment,
  });
  protected readonly segments = computed(() => {
    // Read so that the labels are translated again after a change of the language.
    this.changes();
    return (['open', 'finished'] satisfies Segment[]).map((value) => ({
      value,
      label: this.text(`PAGE.STOP-MENU.SEGMENTS.${value.toUpperCase()}`),
    }));
  });

  /**
   * The extra row goes into a new array, so the view's own list is not altered. It has no
   * StopHolder as its id and must therefore be absent while sorting, where StopReordering takes
   * the ids for holders.
   */
  protected readonly openItems = computed((): DataListItem[] => {
    const { open } = this.view();
    const isOffered = !convertStringBool(this.menu()?.params?.['hideFinishTourInList']);
    return isOffered && !this.reordering.isActive() ? [...open, this.finishTourItem] : open;
  });

  /**
   * This and the colour below are read once, when the page is created. Later changes of the
   * parameters do not reach an existing page.
   */
  protected readonly markLastReordered =
    this.appParameterService.appParameters$.value?.getBooleanParameter(
      'kezmc.view.stop-menu.mark-last-reordered-item',
      false,
    ) ?? false;
  /**
   * An empty text also falls back to 'medium', hence || and not ??.
   */
  protected readonly markColour =
    toText(
      this.appParameterService.appParameters$.value?.['kezmc.view.stop-menu.mark-last-reordered-item-color'],
    ) || 'medium';

  /**
   * The title is a key, which titleTranslate marks as such. The row can be set up here because
   * openItems reads it only later, when it is first evaluated.
   */
  private readonly finishTourItem: DataListItem = {
    title: 'PAGE.STOP-MENU.VIEW-ITEMS.TOUR-FINISH.TITLE',
    titleTranslate: true,
    leftIcon: 'truck',
    leftIconLibrary: 'fontawesome',
    leftIconSize: 'large',
    click: underIndicator(inject(LoadingService), () =>
      this.actionInterpreter.executeAction({ type: 'action', target: 'finishtour' }),
    ),
  };

  constructor() {
    addIcons({ checkmark, ellipsisHorizontal, ellipsisVertical });
    // It ends by itself, too, such as with a synchronisation.
    effect(() => {
      // Both signals are read outside untracked, so this also runs when the list appears after the
      // sorting has begun. What the list's methods read does not become a dependency.
      const list = this.openList();
      const isActive = this.reordering.isActive();
      untracked(() => (isActive ? list?.enableReorderGroup() : list?.disableReorderGroup()));
    });
  }

  /**
   * An arrow function in a field, so that it keeps its this when handed on as a callback. The id
   * is the holder that StopItemsService put into the row.
   */
  protected readonly selected = async (id: unknown): Promise<void> => {
    if (this.reordering.isActive()) return;
    const { stop } = id as StopHolder;
    // Compared by identity, which works because the id comes from a row of the same view. A
    // finished stop is not in the open list, so it gives false.
    const isFirstEntry = this.view().open[0]?.id === id;
    // Query parameters travel as text. The detail page turns objId back into a number and
    // isFirstEntry into a boolean.
    await this.navigation.navigateForward('/feature/stop-detail', {
      queryParams: { objId: stop.id.kezId, isFirstEntry, OBJREF: 'kez/TourStop' },
    });
  };

  protected async showFunctions(): Promise<void> {
    // Sorting is offered only while the driver is at no stop. The other entries come from the tour
    // menu, and only those marked for this sheet.
    const isAtStop = this.clientStateService.theState.value?.currentTourBtripStop !== undefined;
    const entries = (this.definition()?.tourMenu?.items ?? []).filter(
      ({ kind, showinalternativemenu }) => kind === 'menuitem' && showinalternativemenu,
    );
    await this.actionSheet.present({
      header: this.text('PAGE.STOP-MENU.POPOVER.HEADER'),
      buttons: [
        ...(isAtStop
          ? []
          : [
              {
                text: this.text('PAGE.STOP-MENU.POPOVER.FUNCTIONS.REORDER'),
                handler: () => this.reordering.start(),
              },
            ]),
        ...entries.map((entry) => ({
          text: this.titleOf(entry),
          handler: () => {
            if (entry.action) void this.actionInterpreter.executeAction(entry.action);
          },
        })),
        { text: this.text('PAGE.STOP-MENU.POPOVER.CLOSE'), role: 'cancel' },
      ],
    });
  }

  /** Called by the toolkit each time the page is shown. */
  ionViewWillEnter(): void {
    // The view may be unchanged when the driver returns, and then the segment does not reset by
    // itself.
    this.segment.set('open' satisfies Segment);
  }

  /** Called by the toolkit each time the page is left. */
  ionViewWillLeave(): void {
    // Ionic keeps a page alive below the one opened on top of it, so ngOnDestroy of StopReordering
    // may not run yet. Without this call the tab bar would stay disabled on the next page.
    this.reordering.stop();
  }

  /**
   * Reads plain values of the services, which are no dependencies. The source of the view must
   * therefore read changes() before it calls this.
   */
  private load(): TourView {
    const tour = this.tourService.getTourById(this.clientStateService.theState.value?.tourId);
    if (!tour) return NO_TOUR;
    const stops = stopHoldersOf(
      this.tourStopsService.getTourStopsByTourId(tour.id),
      this.servicejobsService.getServiceJobsForTourId(tour.id),
    );
    const itemsOf = (holders: StopHolder[]) => holders.map((holder) => this.items.toItem(holder));
    // isFinished splits the stops without overlap, and both parts keep the order of the visits. A
    // stop without jobs counts as finished and does not appear among the open ones.
    const open = itemsOf(stops.filter((holder) => !isFinished(holder)));
    const finished = itemsOf(stops.filter(isFinished));
    return { isLoaded: true, title: tour.shortname ?? '', open, finished };
  }

  private titleOf(entry: MenuEntry): string {
    const { label } = entry;
    // A plain text is shown as it stands, and no label gives an empty title. Otherwise the text is
    // part of a key: 'X' is looked up as 'MENU.X.TITLE' with the entry's parameters.
    if (!label || label.plaintext) return label?.text ?? '';
    const params = this.placeholderParser.parseMenuParams(entry);
    return instantText(this.translate, `MENU.${label.text}.TITLE`, params);
  }

  private text(key: string): string {
    return instantText(this.translate, key);
  }
}

interface TourView {
  /**
   * Tells a tour without stops, where it is true, from having no tour at all.
   */
  isLoaded: boolean;
  title: string;
  open: DataListItem[];
  finished: DataListItem[];
}

/**
 * One shared object, so its arrays must not be altered. Loading it twice in a row is no change to
 * the signals, which compare by identity.
 */
const NO_TOUR: TourView = { isLoaded: false, title: '', open: [], finished: [] };
