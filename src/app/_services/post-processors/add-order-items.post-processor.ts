import { Injectable } from '@angular/core';
import { OrderItem } from '../../_model/order-item';
import { toAmount } from '../../_util/functions/to-amount';
import { toText } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { ClientStateService } from '../client-state/client-state.service';
import { LoggingService } from '../logging/logging.service';
import { OrderItemsService } from '../order-items/order-items.service';
import { TourService } from '../tour/tour.service';
import type { Submission } from './post-processor';
import { Row, RowsPostProcessor } from './rows-post-processor';

/** Articles that the driver has added to the load of the tour. */
@Injectable({ providedIn: 'root' })
export class AddOrderItemsPostProcessor extends RowsPostProcessor {
  readonly name = 'formpi_addorderitem';

  constructor(
    private readonly logger: LoggingService,
    private readonly clientState: ClientStateService,
    private readonly tours: TourService,
    private readonly orderItems: OrderItemsService,
    private readonly appParameterService: AppParameterService,
  ) {
    super();
  }

  protected async book(rows: readonly Row[], submission: Submission): Promise<readonly Row[] | undefined> {
    const tour = this.tours.getTourById(this.clientState.theState.value?.tourId);
    if (!tour) {
      this.logger.warn('AddOrderItemsPostProcessor', '- no tour to which the articles could belong');
      return undefined;
    }
    const isAlternative = submission.formData[`${this.name}_isalternative`] === true;
    const labels = this.appParameterService.getFormatLabelForObject('kez/OrderItem');
    const booked: Row[] = [];
    for (const row of rows) {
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
      const item = OrderItem.fromDto(dto, undefined, undefined, labels);
      const { posidx } = await this.orderItems.updateOrCreateOrderItem(item, submission.within);
      booked.push({ ...row, posidx });
    }
    return booked;
  }
}
