import type { CargoItem } from '../../../../_model/cargo-item';
import { KEZObject } from '../../../../_model/kez-object';
import { TourStop } from '../../../../_model/tour-stop';
import type { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { fixedColumns } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { FORMPI_CARGOITEMS } from '../../../../_services/post-processors/post-processor';
import { ownTour } from '../../../../_services/post-processors/tour-of';
import type { TourStopsService } from '../../../../_services/tour-stop/tour-stops.service';
import { groupBy } from '../../../../_util/functions/group-by';
import { addAmounts, toAmount } from '../../../../_util/functions/to-amount';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import {
  BalanceColumns,
  CargoBalanceFormField,
  NAMES_OF_ITEM,
  typeOf,
} from '../cargo/cargo-balance-form-field';

const RETURN = 'returnamt';
const COUNTED = 'returnamtchecked';

const OF_TOUR: BalanceColumns = {
  columns: fixedColumns([
    ['cargoItemType', 'readonly', 'Bezeichnung', 'left'],
    ['amtdlv', 'readonly', 'Geladen', 'right'],
    [RETURN, 'readonly', 'Retour soll', 'right'],
    [COUNTED, 'number', 'Retour ist', 'right'],
    ['returnloss', 'returnloss', 'Retour Diff.', 'right'],
  ]),
  rowHeaderName: 'cargoItemType',
  returnAsDelivered: false,
};
const OF_STOP: BalanceColumns = {
  columns: fixedColumns([
    ['cargoItemType', 'readonly', 'Bezeichnung', 'left'],
    ['amtopen', 'readonly', 'Saldo', 'right'],
    ['amtdlv', 'readonly', 'Geliefert', 'right'],
    [RETURN, 'number', 'Retour', 'right', true],
    ['newamtopen', 'newamtopen', 'neuer Saldo', 'right'],
  ]),
  rowHeaderName: 'cargoItemType',
  returnAsDelivered: true,
};

/** One row for each type of load carrier, with the sums of all its items. */
export class CargoItemsFormField extends CargoBalanceFormField {
  constructor(
    element: XmlElement,
    context: FieldContext,
    clientState: ClientStateService,
    cargoItems: CargoItemsService,
    private readonly tourStops: TourStopsService,
  ) {
    super(
      element,
      context,
      {
        flag: FORMPI_CARGOITEMS,
        returnColumns: ['amtreturn', RETURN],
        returned: RETURN,
        counted: COUNTED,
      },
      clientState,
      cargoItems,
      element.value('tableMode') === 'true' ? (isTour) => (isTour ? OF_TOUR : OF_STOP) : undefined,
    );
  }

  override get cargoRows(): readonly ControlGroup[] {
    return this.rows;
  }

  protected override restore(stored: readonly Values[], isLeft: boolean): void {
    // Any other form is the same one at all stops or on all tours, and must not carry a count to the next.
    const isOwn = this.tourModus
      ? KEZObject.equals(ownTour(this.object), this.tourId)
      : this.object instanceof TourStop;
    const { servicejobIds } = this.tourStops.getTourStopById(this.tourStopId) ?? {};
    const atStop = new Set(servicejobIds?.map(({ kezId }) => kezId));
    // A row has the id of its first item, which is another one when the jobs of the stop or the items change.
    const present = groupBy(this.rows, (row) => typeOf(row.raw()));
    const renamed = stored.map((values) => {
      const type = typeOf(values);
      const [row, other] = present.get(type) ?? [];
      if (!type || !row || other || !(isOwn || atStop.has(toAmount(values['jobid'])))) return values;
      return { ...values, ...Object.fromEntries(NAMES_OF_ITEM.map((name) => [name, row.valueAt(name)])) };
    });
    this.restoreRows(this.rows, renamed, isLeft);
  }

  protected override firstRows(): ControlGroup[] {
    const items = this.tourModus
      ? this.cargoItems.getAllCargoItemsOnTour(this.tourId)
      : this.cargoItems.getAllCargoItemsForServiceJobs(
          this.context.stopJobs?.due.map(({ id }) => id) ??
            this.tourStops.getTourStopById(this.tourStopId)?.servicejobIds,
        );
    // One without a type is a row of its own.
    const groups = groupBy(items, (item) => item.cargoItemType?.id.kezId ?? item);
    return [...groups.values()].flatMap(([first, ...others]) =>
      first ? [this.generateCargoItemGroup(sumOf(first, others))] : [],
    );
  }
}

/** With the amounts as the device knows them, which are those of the data bag. */
function sumOf(first: CargoItem, others: readonly CargoItem[]): CargoItem {
  const sum = first.copy();
  for (const name of ['amtdlv', 'amtopen', 'amtreturn'] as const) {
    const [amount, ...more] = [first, ...others].map((item) => toAmount(item.getValueFromDatabag(name)));
    sum[name] = more.length ? addAmounts(amount, ...more) : amount;
    // Where a column finds a sum of 0.
    sum.setValueInDatabag(name, sum[name]);
  }
  return sum;
}
