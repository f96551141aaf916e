/*
 * Turns the unfinished tours into entries of a searchable list and emits the one that is picked.
 * The entries derive from two signals, the tours and the app parameters, so a change in either
 * rebuilds them. A pick can be refused with an alert instead, in which case nothing is emitted.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import type { DataListItem } from '../../_model/data-list-item';
import { Tour, TourStatus } from '../../_model/tour';
import { AlertService } from '../../_services/alert/alert.service';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { loadedText } from '../../_services/texts/texts';
import { TourService } from '../../_services/tour/tour.service';
import { DataListComponent } from '../data-list/data-list.component';

/** Offers the tours that are not finished. */
@Component({
  selector: 'app-tour-select',
  template: `
    <app-data-list
      search
      [items]="items()"
      [onClick]="choose"
      placeholder="COMPONENTS.TOUR-SELECT.PLACEHOLDER"
      placeholderTranslate
    />
  `,
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TourSelectComponent {
  readonly tour = output<Tour>();

  private readonly alertService = inject(AlertService);
  private readonly translate = inject(TranslateService);
  /**
   * Undefined until the parameters first arrive; multi-tour mode counts as off until then.
   */
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);
  /**
   * `requireSync` makes `toSignal` throw unless the stream has a value at once, so the signal
   * never holds undefined.
   */
  private readonly tours = toSignal(inject(TourService).tours$, { requireSync: true });

  /** A driver may be on several tours at once, except for quick ones. */
  private readonly isMultiTourMode = computed(
    () => this.parameters()?.getBooleanParameter('kezmc.tourmode.multitourmode', false) ?? false,
  );
  /**
   * `filter` makes a new array, so sorting in place leaves the service's own list alone. A tour
   * without a status counts as created. One without a planned start sorts as 0: starts of 300,
   * none and 100 come out as none, 100, 300.
   */
  private readonly openTours = computed(() =>
    this.tours()
      .filter(({ status = TourStatus.STATUS_CREATED }) => status < TourStatus.STATUS_FINISHED)
      .sort((a, b) => (a.plannedstarttstamp ?? 0) - (b.plannedstarttstamp ?? 0)),
  );
  protected readonly items = computed(() => this.openTours().map((tour) => this.toItem(tour)));

  /**
   * An arrow function, since the template hands it over as a value and `this` must survive that.
   * The id it receives is the whole tour, as `toItem` puts it there.
   */
  protected readonly choose = async (id: unknown): Promise<void> => {
    const tour = id as Tour;
    const isRefused =
      this.isMultiTourMode() && tour.isQuickTour && this.openTours().some(({ takenover }) => takenover);
    if (!isRefused) return this.tour.emit(tour);
    await this.alertService.show({
      title: '',
      message: await loadedText(
        this.translate,
        'COMPONENTS.TOUR-SELECT.ERROR.CANNOT-START-QUICKTOUR.MESSAGE',
      ),
      cancel: await loadedText(this.translate, 'COMMON.ERROR.CONFIRM'),
    });
  };

  private toItem(tour: Tour): DataListItem {
    // In this mode the third row tells whether the tour is taken over, as a translation key with
    // its own colour; otherwise it is plain text.
    const isMulti = this.isMultiTourMode();
    return {
      id: tour,
      title: tour.displayLabel,
      subtitle: tour.secondaryLabel,
      text: isMulti ? tour.takenOverStatusTranslationKey : tour.tertiaryLabel,
      textTranslate: isMulti,
      textColor: isMulti ? tour.takenOverStatusColor : undefined,
      leftIcon: 'truck',
      leftIconLibrary: 'fontawesome',
      leftIconSize: 'large',
      rightIcon: 'chevron-forward',
    };
  }
}
