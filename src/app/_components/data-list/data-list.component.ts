import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  DoCheck,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { injectVirtualizer } from '@tanstack/angular-virtual';
import { addIcons } from 'ionicons';
import { reorderTwoOutline } from 'ionicons/icons';
import { merge } from 'rxjs';
import {
  DataListGroup,
  DataListHandler,
  DataListItem,
  PredefinedFilter,
  SlidingOption,
} from '../../_model/data-list-item';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { instantText } from '../../_services/texts/texts';
import { MarkupDirective } from '../../_util/markup.directive';
import { toText } from '../../_util/functions/values';
import { KezIcon } from '../kez-icon/kez-icon.component';
import { DataListFilterComponent } from './data-list-filter.component';
import { IdleSteps } from './idle-steps';
import { arrange, isUpToDate, ListRow, NO_ROWS, Rows } from './list-row';
import { RowHeight, RowHeights } from './row-heights';
import { PlacedRow, takePlaces, VisibleRow } from './row-places';
import { RowDrag } from './row-drag';
import { RowSwipe } from './row-swipe';

const THIRD_LINE_COLOUR = 'kezmc.component.datalist.third-row-font-color';
const ESTIMATED_HEIGHT = 72;
/** Rows beyond each end of the screen: few while a list opens or answers a letter, then more with each picture. */
const MARGIN = { first: 1, step: 3, most: 8 };
/** So many texts are made ready for the search between two pictures. */
const TEXTS_A_STEP = 500;

/**
 * The list of every screen: hand it rows, hear what was chosen. Draws only the rows in view. It scrolls itself, so an
 * `ion-content` around it needs `[scrollY]="false"`; what stands inside of it comes after the last row.
 */
@Component({
  selector: 'app-data-list',
  templateUrl: './data-list.component.html',
  styleUrl: './data-list.component.css',
  imports: [
    DataListFilterComponent,
    IonIcon,
    IonSearchbar,
    IonToolbar,
    KezIcon,
    MarkupDirective,
    NgTemplateOutlet,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.fixed-height]': 'useFixedHeight()' },
})
export class DataListComponent implements DoCheck {
  readonly items = input<readonly DataListItem[] | null>();
  /** In place of `items`. */
  readonly groupedItems = input<readonly DataListGroup[] | null>();
  readonly header = input<string>();
  readonly placeholder = input<string>();
  readonly placeholderTranslate = input(false, { transform: booleanAttribute });
  readonly search = input(false, { transform: booleanAttribute });
  readonly predefinedFilters = input<readonly PredefinedFilter[]>();
  readonly slidingOptions = input<ReadonlyMap<string, SlidingOption>>();
  readonly onClick = input<DataListHandler>();
  readonly onLeftIconClick = input<DataListHandler>();
  readonly onRightIconClick = input<DataListHandler>();
  readonly onRightSecondaryIconClick = input<DataListHandler>();
  readonly useFixedHeight = input(false, { transform: booleanAttribute });
  readonly markLastReorderedItem = input(false, { transform: booleanAttribute });
  readonly markLastReorederdItemColor = input('medium');
  /** The ids of the shown rows in their new order. */
  readonly reordered = output<unknown[]>();

  private readonly translate = inject(TranslateService);
  private readonly textsChange = toSignal(
    merge(this.translate.onLangChange, this.translate.onTranslationChange),
  );

  protected readonly term = signal('');
  protected readonly activeFilters = linkedSignal(() =>
    this.predefinedFilters()?.flatMap(({ preselected, value }) => (preselected ? value : [])),
  );
  protected readonly isReordering = signal(false);
  private readonly lastMoved = signal<ListRow | undefined>(undefined);
  protected readonly thirdLineColour =
    toText(inject(AppParameterService).appParameters$.value?.[THIRD_LINE_COLOUR]) || 'medium';

  private readonly groups = computed((): readonly DataListGroup[] => {
    const items = this.items();
    return this.groupedItems() ?? (items ? [{ items: [...items] }] : []);
  });
  /** Counts what the screen changes inside of the objects that it has handed over. */
  private readonly changesInPlace = signal(0);
  /** For everything but the texts, which is drawn as it is. */
  private readonly refreshes = signal(0);

  private readonly rows = linkedSignal<readonly DataListGroup[], Rows>({
    source: () => {
      this.changesInPlace();
      this.textsChange();
      return this.groups();
    },
    computation: (groups, previous) => arrange(groups, previous?.value ?? NO_ROWS, this.translateKey),
    // A change in place leaves the same groups.
    equal: () => false,
  });

  protected readonly isEmpty = computed(() => !this.rows().base.length);
  protected readonly shown = computed(() => {
    const term = this.term();
    const filters = this.activeFilters();
    const { ordered } = this.rows();
    if (!term && !filters) return ordered;
    return ordered.filter((row) => row.matches(term) && (!filters || row.containsOneOf(filters)));
  });

  private readonly scroller = viewChild<ElementRef<HTMLElement>>('scroller');
  private readonly rowElements = viewChildren<ElementRef<HTMLElement>>('rowElement');
  /** What comes after the first picture: starts anew with the first rows, which a screen may still have to load. */
  private readonly margin = linkedSignal({ source: this.isEmpty, computation: () => MARGIN.first });
  /** Of the first rows: the nearer it is to the others, the less the list has to move when they come into view. */
  private readonly usualHeight = linkedSignal<boolean, number | undefined>({
    source: this.isEmpty,
    computation: () => undefined,
  });
  private readonly completion = new IdleSteps(() => this.complete());
  private swipe: RowSwipe | undefined;

  private readonly virtualizer = injectVirtualizer<HTMLElement, HTMLElement>(() => {
    const rows = this.shown();
    const usualHeight = this.usualHeight() ?? ESTIMATED_HEIGHT;
    return {
      scrollElement: this.scroller(),
      count: rows.length,
      estimateSize: () => usualHeight,
      // Made anew with the rows: heights are remembered under what it gives.
      getItemKey: (index) => rows[index]?.key ?? index,
      overscan: this.margin(),
    };
  });

  protected readonly visible = linkedSignal<PlacedRow[], VisibleRow[]>({
    source: () => {
      const rows = this.shown();
      return this.virtualizer.getVirtualItems().flatMap(({ index }) => {
        const row = rows[index];
        return row ? { row, index, heading: this.headingOf(rows, index) } : [];
      });
    },
    computation: (rows, previous) => takePlaces(rows, previous?.value ?? [], this.margin() > MARGIN.first),
  });
  protected readonly spaceBefore = computed(() => this.virtualizer.getVirtualItems()[0]?.start ?? 0);
  protected readonly spaceAfter = computed(
    () => this.virtualizer.getTotalSize() - (this.virtualizer.getVirtualItems().at(-1)?.end ?? 0),
  );

  constructor() {
    addIcons({ reorderTwoOutline });
    const heights = new RowHeights((rows) => this.takeHeights(rows));
    inject(DestroyRef).onDestroy(() => heights.disconnect());
    const shownIn = new WeakMap<HTMLElement, ListRow>();
    afterRenderEffect(() => {
      const rows = this.visible();
      this.rowElements().forEach(({ nativeElement }, position) => {
        const row = rows[position]?.row;
        if (!row || shownIn.get(nativeElement) === row) return;
        shownIn.set(nativeElement, row);
        heights.observe(nativeElement);
        this.swipe?.reset(nativeElement);
      });
    });
    afterRenderEffect(() => {
      const list = this.scroller()?.nativeElement;
      this.swipe =
        list && new RowSwipe(list, () => this.margin.update((margin) => Math.max(margin, MARGIN.first + 1)));
      if (list)
        new RowDrag(list, {
          move: (from, to) => this.moveRow(from, to),
          end: () => this.reordered.emit(this.shown().map(({ item }) => item.id)),
        });
    });
    effect(() => {
      if (!this.isEmpty()) this.completion.restart();
    });
    inject(DestroyRef).onDestroy(() => this.completion.stop());
  }

  ngDoCheck(): void {
    this.refreshes.update((count) => count + 1);
    if (!isUpToDate(this.groups(), untracked(this.rows))) this.changesInPlace.update((count) => count + 1);
  }

  enableReorderGroup(): void {
    this.isReordering.set(!this.isEmpty());
  }

  /** The rows go back to where the screen has put them: it draws a new order when it has stored one. */
  disableReorderGroup(): void {
    this.isReordering.set(false);
    this.lastMoved.set(undefined);
    this.rows.update(({ base }) => ({ base, ordered: base }));
  }

  externalSearch(term: string): void {
    this.searchWithTerm(term);
  }

  protected searchWithTerm(term: string | null | undefined): void {
    this.margin.set(MARGIN.first);
    this.completion.restart();
    this.swipe?.close();
    this.term.set((term ?? '').toLocaleLowerCase());
    this.scroller()?.nativeElement.scrollTo({ top: 0 });
  }

  protected handlerOf({ item }: ListRow): DataListHandler | undefined {
    return item.click ?? this.onClick();
  }

  protected run(handler: DataListHandler | undefined, { item }: ListRow, event?: Event): void {
    if (!handler) return;
    event?.stopPropagation();
    // What fails reaches the app-wide error handler.
    void handler(item.id);
  }

  protected optionsOf(keys: readonly string[] | undefined): SlidingOption[] {
    const options = this.slidingOptions();
    return options && keys?.length ? [...keys].sort().flatMap((key) => options.get(key) ?? []) : [];
  }

  /** Screens also change their items in place: each look at the list draws them as they are now. */
  protected itemOf(row: ListRow): DataListItem {
    this.refreshes();
    return row.item;
  }

  protected rightIconsOf(item: DataListItem) {
    const icons = [];
    if (item.rightSecondaryIcon) {
      icons.push({
        name: item.rightSecondaryIcon,
        library: item.rightSecondaryIconLibrary,
        size: item.rightSecondaryIconSize,
        color: item.rightSecondaryIconColor,
        hexValue: item.rightSecondaryIconColorHex,
        click: item.rightSecondaryIconClick ?? this.onRightSecondaryIconClick(),
        label: undefined,
        isArrow: false,
      });
    }
    if (item.rightIcon) {
      icons.push({
        name: item.rightIcon,
        library: item.rightIconLibrary,
        size: item.rightIconSize,
        color: item.rightIconColor,
        hexValue: item.rightIconColorHex,
        click: item.rightIconClick ?? this.onRightIconClick(),
        label: item.rightIconLabel,
        // It only says that the row can be tapped, so it may give way to the texts.
        isArrow: item.rightIcon.endsWith('-forward'),
      });
    }
    return icons;
  }

  protected runOption(option: SlidingOption, row: ListRow): void {
    this.swipe?.close();
    this.run(option.onClick, row);
  }

  protected backgroundOf(row: ListRow): string | undefined {
    if (this.markLastReorderedItem() && this.lastMoved())
      return row === this.lastMoved() ? this.markLastReorederdItemColor() : undefined;
    return row.item.background;
  }

  protected colour(name: string | undefined): string | undefined {
    return name && `var(--ion-color-${name})`;
  }

  protected contrast(name: string | undefined): string | undefined {
    return name && `var(--ion-color-${name}-contrast)`;
  }

  /** With the arrow keys on its handle a row is moved without dragging. */
  protected moveWithKey(event: Event, from: number, by: 1 | -1): void {
    event.preventDefault();
    const to = from + by;
    if (to < 0 || to >= this.shown().length) return;
    this.moveRow(from, to);
    this.reordered.emit(this.shown().map(({ item }) => item.id));
  }

  private moveRow(from: number, to: number): void {
    const shown = this.shown();
    const row = shown[from];
    const target = shown[to];
    if (!row || !target || row === target) return;
    this.lastMoved.set(row);
    this.rows.update(({ base, ordered }) => {
      const others = ordered.filter((other) => other !== row);
      others.splice(others.indexOf(target) + (to > from ? 1 : 0), 0, row);
      return { base, ordered: others };
    });
  }

  private headingOf(rows: readonly ListRow[], index: number): DataListGroup | undefined {
    const group = rows[index]?.group;
    return group?.title && group !== rows[index - 1]?.group ? group : undefined;
  }

  private takeHeights(rows: readonly RowHeight[]): void {
    for (const { index, height } of rows) this.virtualizer.resizeItem(index, height);
    const sum = rows.reduce((total, { height }) => total + height, 0);
    if (sum && !this.usualHeight()) this.usualHeight.set(Math.round(sum / rows.length));
  }

  /** Draws the rows and options that nobody sees yet, then gets ready for the first letter of a search. */
  private complete(): boolean {
    if (this.margin() < MARGIN.most) {
      this.margin.update((margin) => Math.min(margin + MARGIN.step, MARGIN.most));
      return true;
    }
    if (!this.search()) return false;
    const rows = this.rows().base.filter((row) => !row.isReadyForSearch);
    for (const row of rows.slice(0, TEXTS_A_STEP)) row.prepareSearch();
    return rows.length > TEXTS_A_STEP;
  }

  private readonly translateKey = (key: string): string => instantText(this.translate, key);
}
