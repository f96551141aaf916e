/*
 * Arranges the visible entries of a menu in rows for a grid; filtering, texts, badges and taps
 * come from the base class.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { KezIcon } from '../../../../_components/kez-icon/kez-icon.component';
import { LongPressGestureDirective } from '../../../../_util/long-press-gesture.directive';
import { MarkupDirective } from '../../../../_util/markup.directive';
import { GenericComponent } from '../generic/generic.component';
import { rowsOfThree } from './rows-of-three';

/** A menu as a grid of icons. */
@Component({
  selector: 'app-homescreen',
  templateUrl: './homescreen.component.html',
  styleUrl: './homescreen.component.css',
  imports: [IonBadge, KezIcon, LongPressGestureDirective, MarkupDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomescreenComponent extends GenericComponent {
  /**
   * Cut from the filtered list, so that a hidden entry leaves no gap: of five entries with the
   * second hidden, the rows hold the first, third and fourth, then the fifth.
   */
  protected readonly rows = computed(() => rowsOfThree(this.shownItems()));
}
