/*
 * Offers the current tour's alternative articles that are in stock, and counts scans up to the
 * available amount. Stored rows are then matched to these; one that was handed over and has since
 * left the stock is brought back from what was stored. The set of rows handed over has to be
 * filled first, because both that choice and `isPresentValue` depend on it. A field that refers to
 * another form skips all this and shows the stored rows as they are.
 */
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { soldBefore } from '../../../../_services/form-engine/sold-rows';
import type { MaterialsService } from '../../../../_services/materials/materials.service';
import type { OrderItemsService } from '../../../../_services/order-items/order-items.service';
import { toAmount } from '../../../../_util/functions/to-amount';
import { dictsIn } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { NO_CHOICE } from '../../rows/choices';
import type { ScannedArticle } from '../../rows/scanned-rows-view';
import { OrderItemRowsFormField } from '../order-items/order-item-rows-form-field';

/** The articles on the vehicle that the driver may hand over in place of ordered ones. */
export class AlternativeOrderItemsFormField extends OrderItemRowsFormField {
  /** The stored rows of what the form itself has handed over before: the stock lacks that now. */
  private handedOver: ReadonlySet<Values> = new Set();

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly clientState: ClientStateService,
    private readonly orderItems: OrderItemsService,
    materials: MaterialsService,
  ) {
    super(
      element,
      context,
      { flag: 'formpi_alternative_orderitems', amountLabel: 'verfügbar', noReason: NO_CHOICE },
      materials,
    );
  }

  override get itemRows(): readonly ControlGroup[] {
    return this.rows;
  }

  override updateValue(values: Values, _restored: boolean): void {
    const stored = dictsIn(valueIn(values, this.name));
    if (this.isRef) return this.list.replace(stored.map((row) => this.row(row)));
    this.handedOver = soldBefore(this, 'amtdlv', stored);
    // Stored rows are compared by identity, so this relies on `restoreRows` giving back the same
    // objects. Say A found its row, B was handed over but found none, and C is neither: only B is
    // added again.
    const present = new Set(this.restoreRows(this.rows, stored).values());
    const gone = stored.filter((row) => !present.has(row) && this.handedOver.has(row));
    this.list.push(...gone.map((row) => this.row(row)));
  }

  /** Never more than there are. */
  override itemWithGtinScanned(code: ScannedArticle): ControlGroup | undefined {
    const row = this.rowOf(code);
    // A row that lacks one of the two amount controls cannot be counted, nor can a code without a
    // row.
    if (!row?.get('amtord') || !row.get('amtdlv')) return undefined;
    const [available = 0, delivered = 0, weight = 0] = ['amtord', 'amtdlv', 'amtbillingdlv'].map((name) =>
      toAmount(row.valueAt(name)),
    );
    // With 3 available, a scan at 2 delivered is counted and one at 3 is refused. Amounts that
    // cannot be read are 0, so a row without stock refuses the first scan.
    if (delivered >= available) return undefined;
    this.count(row, { delivered, weight }, code);
    return row;
  }

  /** What was handed over has changed the amounts, not the position. */
  protected override isPresentValue(name: string, row: ControlGroup, stored: Values): boolean {
    // For a row handed over before, only `posidx` can still give true; for other rows the base
    // class's answer stands.
    return super.isPresentValue(name, row, stored) && (name === 'posidx' || !this.handedOver.has(stored));
  }

  /**
   * Items without an amount count as 0 and are left out. The rest are sorted by the material's
   * number as a number, so 9 comes before 10, which a comparison of texts would turn round.
   * Materials without a readable number get 0 and come before positive ones.
   */
  protected override firstRows(): ControlGroup[] {
    return this.orderItems
      .getOrderItemsByTourId(this.clientState.theState.value?.tourId)
      .filter(({ isAlternativeArticle, amtord = 0 }) => isAlternativeArticle && amtord > 0)
      .map((item) => ({
        item,
        number: toAmount(this.materials.getMaterialById(item.material?.id)?.extid) ?? 0,
      }))
      .sort((one, other) => one.number - other.number)
      .map(({ item }) => this.generateOrderItemGroup(item));
  }
}
