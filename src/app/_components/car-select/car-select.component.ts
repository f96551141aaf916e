/*
 * Turns the current cars into sorted rows and emits the tapped one as `car`. Each row carries its
 * `Car` object as id, which the list hands back to `pick`, so nothing has to be looked up.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Car } from '../../_model/car';
import type { DataListItem } from '../../_model/data-list-item';
import { CarsService } from '../../_services/cars/cars.service';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { DataListComponent } from '../data-list/data-list.component';

/** All vehicles, of which the user picks one. */
@Component({
  selector: 'app-car-select-component',
  template: `<app-data-list search [items]="rows()" [onClick]="pick" />`,
  styles: ':host { display: block; height: 100%; }',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CarSelectComponent {
  readonly car = output<Car>();

  /**
   * `requireSync` throws if `cars$` does not emit on subscription; in return `rows` never has to
   * handle undefined.
   */
  private readonly cars = toSignal(inject(CarsService).cars$, { requireSync: true });
  protected readonly rows = computed(() => {
    const rows = this.cars().map((car): DataListItem => ({
      id: car,
      title: car.displayLabel,
      subtitle: car.secondaryLabel,
      text: car.tertiaryLabel,
      leftIcon: 'car',
    }));
    return sortedByText(rows, ({ title }) => title);
  });

  protected readonly pick = (car: unknown): void => {
    // A plain object with the same fields would not pass: the id must be a `Car` instance.
    if (car instanceof Car) this.car.emit(car);
  };
}
