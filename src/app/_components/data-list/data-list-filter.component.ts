/*
 * Keeps a tick for each predefined filter and emits the values of the ticked ones after a change.
 * `boxes` starts from `filters`, and the combined states `isAll` and `isSome` follow from it.
 * `check` changes it and then emits.
 */
import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonPopover } from '@ionic/angular/ion-popover';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { filterCircleOutline } from 'ionicons/icons';
import type { PredefinedFilter } from '../../_model/data-list-item';
import { MarkupDirective } from '../../_util/markup.directive';

/** The button beside the search bar and the boxes that it opens. */
@Component({
  selector: 'app-data-list-filter',
  templateUrl: './data-list-filter.component.html',
  styleUrl: './data-list-filter.component.css',
  imports: [IonButton, IonButtons, IonCheckbox, IonIcon, IonPopover, MarkupDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DataListFilterComponent {
  readonly filters = input.required<readonly PredefinedFilter[] | undefined>();
  /** The values of the checked boxes. */
  readonly changed = output<string[]>();

  /**
   * Random for each instance, so that two lists on one page do not share an id.
   */
  protected readonly triggerId = `trigger-filter${crypto.randomUUID()}`;
  /**
   * New `filters` discard the user's ticks and start again from `preselected`. Nothing is emitted
   * then.
   */
  protected readonly boxes = linkedSignal(() =>
    (this.filters() ?? []).map((filter) => ({ filter, isChecked: filter.preselected ?? false })),
  );
  /**
   * Also true without any boxes, whereas `isSome` is false then.
   */
  protected readonly isAll = computed(() => this.boxes().every(({ isChecked }) => isChecked));
  protected readonly isSome = computed(() => this.boxes().some(({ isChecked }) => isChecked));

  constructor() {
    addIcons({ filterCircleOutline });
  }

  /**
   * Without a `filter` it sets every box. A given one is matched by object identity, so a copy
   * changes nothing.
   */
  protected check(filter: PredefinedFilter | undefined, isChecked: boolean): void {
    this.boxes.update((boxes) =>
      boxes.map((box) => (!filter || box.filter === filter ? { ...box, isChecked } : box)),
    );
    // With no box ticked this emits an empty array, not undefined.
    this.changed.emit(this.boxes().flatMap((box) => (box.isChecked ? box.filter.value : [])));
  }
}
