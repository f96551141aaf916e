import { Injectable } from '@angular/core';
import { isArray, isDict } from '../../_util/functions/values';
import { CargoItemsService } from '../cargo-items/cargo-items.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { flaggedValue, FORMPI_CARGOITEMS, PostProcessor, Submission } from './post-processor';

/** Books how many load carriers stay open and how many came back. */
@Injectable({ providedIn: 'root' })
export class CargoItemsFormFieldPostProcessor implements PostProcessor {
  readonly name: string = FORMPI_CARGOITEMS;

  constructor(
    private readonly logger: LoggingService,
    private readonly cargoItems: CargoItemsService,
  ) {}

  async postProcess(submission: Submission): Promise<RemoteActionDataValue[]> {
    for (const row of this.rowsIn(flaggedValue(submission, this.name)))
      if (isDict(row)) await this.book(row, submission.within);
    return [];
  }

  protected rowsIn(value: unknown): unknown[] {
    return isArray(value) ? value : [];
  }

  private async book(row: Record<string, unknown>, within: DbTarget): Promise<void> {
    const id = { kezId: Number(row['id']), objRef: 'kez/CargoItem' };
    const item = this.cargoItems.getCargoItemById(id)?.copy();
    if (!item) {
      this.logger.warn('CargoItemsFormFieldPostProcessor', '- the cargo item is not on the device', id.kezId);
      return;
    }
    item.amtreturn = Number(row['amtreturn'] ?? row['returnamt'] ?? 0);
    item.amtopen = Number(row['newamtopen'] ?? 0);
    await this.cargoItems.updateCargoItem(item, within);
  }
}
