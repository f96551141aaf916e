/*
 * Writes the amounts from a submitted form's load carrier rows into the device's cargo items. A
 * row finds its item by id or, without one, by job and type among candidates that are sorted out
 * once before the loop. The found item is copied, gets its returned and open amounts, and is
 * stored with the submission's own transaction. Rows run one after the other, since each match by
 * job and type uses up a candidate.
 */
import { Injectable } from '@angular/core';
import type { CargoItem } from '../../_model/cargo-item';
import { groupBy } from '../../_util/functions/group-by';
import { toAmount } from '../../_util/functions/to-amount';
import { dictsIn, toText } from '../../_util/functions/values';
import { CargoItemsService } from '../cargo-items/cargo-items.service';
import { LoggingService } from '../logging/logging.service';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { flaggedValue, FORMPI_CARGOITEMS, PostProcessor, Submission } from './post-processor';
import type { Row } from './rows-post-processor';

/** Books how many load carriers stay open and how many came back. */
@Injectable({ providedIn: 'root' })
export class CargoItemsFormFieldPostProcessor implements PostProcessor {
  readonly name: string = FORMPI_CARGOITEMS;

  constructor(
    private readonly logger: LoggingService,
    private readonly cargoItems: CargoItemsService,
  ) {}

  async postProcess({ formData, within }: Submission): Promise<RemoteActionDataValue[]> {
    const rows = this.rowsOf(flaggedValue(formData, this.name));
    const unnamed = this.unnamedBy(rows);
    for (const row of rows) {
      const id = toAmount(row['id']);
      // Taking the candidate out of its list gives two rows with the same job and type two
      // different items.
      const listed = id ? { kezId: id, objRef: 'kez/CargoItem' } : unnamed.get(placeOf(row))?.shift()?.id;
      const item = this.cargoItems.getCargoItemById(listed, within)?.copy();
      if (!item) {
        this.logger.warn('CargoItemsFormFieldPostProcessor', '- the cargo item is not on the device', row);
        continue;
      }
      // An amtreturn of 0 still wins over returnamt, which counts only when the first is null or
      // missing.
      item.amtreturn = toAmount(row['amtreturn'] ?? row['returnamt']) ?? 0;
      item.amtopen = toAmount(row['newamtopen']) ?? 0;
      await this.cargoItems.updateCargoItem(item, within);
    }
    return [];
  }

  protected rowsOf(value: unknown): Row[] {
    return dictsIn(value);
  }

  /**
   * A row without an id stands for an item that the device made, and names it by its job and its type. The back end may
   * have numbered it since the form was opened.
   */
  private unnamedBy(rows: readonly Row[]): Map<string, CargoItem[]> {
    const ids = new Set(rows.map((row) => toAmount(row['id'])));
    const items = this.cargoItems.cargoItems$.value.filter(({ servicejob }) => servicejob);
    // Items that the device made come first, so they are used up before numbered ones that no row
    // names.
    const candidates = [
      ...items.filter((item) => item.isLocal()),
      ...items.filter((item) => !item.isLocal() && !ids.has(item.id.kezId)),
    ];
    return groupBy(candidates, ({ servicejob, extId }) =>
      placeOf({ jobid: servicejob?.getKezId(), extid: extId }),
    );
  }
}

function placeOf(row: Row): string {
  return `${toText(row['jobid'])} ${toText(row['extid'])}`;
}
