/*
 * Books articles added in a form as order items of the tour. For each changed row `book` either
 * corrects the item booked earlier, found by the former row's `posidx`, or has `itemOf` make a new
 * one. The changes are collected and stored together, using the submission's `within`, and the
 * rows go back with the position of their item, by which a later change finds it again.
 */
import { Injectable } from '@angular/core';
import { OrderItem } from '../../_model/order-item';
import type { Tour } from '../../_model/tour';
import { addAmounts, toAmount } from '../../_util/functions/to-amount';
import { toText } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { ClientStateService } from '../client-state/client-state.service';
import { LoggingService } from '../logging/logging.service';
import { OrderItemChanges } from '../order-items/order-item-changes';
import { OrderItemsService } from '../order-items/order-items.service';
import { TourService } from '../tour/tour.service';
import type { Submission } from './post-processor';
import { difference, Row, RowChange, RowsPostProcessor } from './rows-post-processor';
import { tourOf } from './tour-of';

/** Articles that the driver has added to the load of the tour. */
@Injectable({ providedIn: 'root' })
export class AddOrderItemsPostProcessor extends RowsPostProcessor {
  readonly name = 'formpi_addorderitem';
  protected readonly keys = ['posidx', 'matid'];

  constructor(
    private readonly logger: LoggingService,
    private readonly clientState: ClientStateService,
    private readonly tours: TourService,
    private readonly orderItems: OrderItemsService,
    private readonly appParameterService: AppParameterService,
  ) {
    super();
  }

  protected async book(
    changes: readonly RowChange[],
    submission: Submission,
  ): Promise<readonly Row[] | undefined> {
    const tour = this.tours.getTourById(tourOf(submission, this.clientState));
    if (!tour) {
      this.logger.warn('AddOrderItemsPostProcessor', '- no tour to which the articles could belong');
      // Returns no rows at all: nothing has been booked.
      return undefined;
    }
    // Only a real `true` counts; the text "true" does not.
    const isAlternative = submission.formData[`${this.name}_isalternative`] === true;
    const items = new OrderItemChanges(this.orderItems, submission.within);
    const booked = changes.flatMap((change) => {
      const { row, former } = change;
      const present = items.edit(toText(former?.['posidx']), tour.id);
      // Some of it may be sold by now.
      if (present) present.amtord = addAmounts(present.amtord, difference(change, 'amtord'));
      // A dropped row has lowered its item above and is left out of the result.
      return row ? { row, item: present ?? items.add(this.itemOf(row, tour, isAlternative)) } : [];
    });
    await items.store();
    return booked.map(({ row, item }) => ({ ...row, posidx: item.posidx }));
  }

  private itemOf(row: Row, tour: Tour, isAlternative: boolean): OrderItem {
    const label = toText(row['material']);
    const dto = {
      label,
      material: { id: toAmount(row['matid']), label },
      tour: { id: tour.id.kezId, label: tour.label },
      amtord: toAmount(row['amtord']),
      posvalue: toAmount(row['price']),
      isalternativearticle: isAlternative,
      isdrivingsale: !isAlternative,
      localStorageInfo: toText(row['localStorageInfo']) || undefined,
    };
    const labels = this.appParameterService.getFormatLabelForObject('kez/OrderItem');
    return OrderItem.fromDto(dto, undefined, undefined, labels);
  }
}
