/*
 * Draws a text bar for each toolbar passed in and refreshes the texts when data on the device may
 * have changed. A merged stream of parameter, client state, job, branch, tour, stop, item and
 * stock changes, plus a tick on a new day, becomes a signal that the computed bars read. That
 * signal serves as a trigger, not as a source of data: the texts come from the content service,
 * which writes them into the toolbar objects.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { startOfToday } from 'date-fns';
import { distinctUntilChanged, interval, map, merge } from 'rxjs';
import { TextBarComponent } from '../../_components/text-bar/text-bar.component';
import type { MenuToolbar, MenuToolbarPosition } from '../../_model/menu-toolbar';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { CargoItemsService } from '../../_services/cargo-items/cargo-items.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { OrderItemsService } from '../../_services/order-items/order-items.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { StockService } from '../../_services/stock/stock.service';
import { TourService } from '../../_services/tour/tour.service';
import { TourStopsService } from '../../_services/tour-stop/tour-stops.service';
import { ToolbarContentService } from './toolbar-content.service';

/** The app stays open overnight. A timer up to midnight would sleep as long as the phone. */
const LOOK_AT_DAY_EVERY = 60_000;

const POSITIONS: readonly MenuToolbarPosition[] = ['start', 'center', 'end'];

/** The bars that the server defines for a menu. What they tell follows the data on the device. */
@Component({
  selector: 'app-menu-toolbars',
  template: `
    @for (bar of bars(); track $index) {
      <app-text-bar [color]="bar.color" [start]="bar.start" [center]="bar.center" [end]="bar.end" />
    }
  `,
  imports: [TextBarComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuToolbarsComponent {
  readonly toolbars = input<readonly MenuToolbar[]>([]);

  private readonly contents = inject(ToolbarContentService);
  /**
   * Equality is switched off so that each emission counts, even one that delivers the same object
   * again after a change in place. The timer looks once a minute but passes on only a new start of
   * day; its first tick passes too, as there is nothing yet to compare it with.
   */
  private readonly changes = toSignal(
    merge(
      inject(AppParameterService).appParameters$,
      inject(ClientStateService).theState,
      inject(ServicejobsService).servicejobs$,
      inject(BranchesService).branches$,
      inject(TourService).tours$,
      inject(TourStopsService).tourStops$,
      inject(OrderItemsService).orderItems$,
      inject(CargoItemsService).cargoItems$,
      inject(StockService).stockCorrections$,
      interval(LOOK_AT_DAY_EVERY).pipe(
        map(() => startOfToday().getTime()),
        distinctUntilChanged(),
      ),
    ),
    { equal: () => false },
  );

  /**
   * The service writes viewLabel into the slots of the input's own objects, so the labels are read
   * only after the loop has filled all positions. A toolbar without a slot gives undefined there.
   */
  protected readonly bars = computed(() => {
    // The value is dropped on purpose: reading it registers the dependency, without which the bars
    // would not follow the merged streams.
    this.changes();
    return this.toolbars().map((toolbar) => {
      for (const position of POSITIONS) this.contents.populateToolbarContent(toolbar, position);
      return {
        color: this.contents.getToolbarColor(toolbar),
        start: toolbar.start?.viewLabel,
        center: toolbar.center?.viewLabel,
        end: toolbar.end?.viewLabel,
      };
    });
  });
}
