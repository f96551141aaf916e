import type { KEZObject } from '../../../../_model/kez-object';
import { OrderItemType } from '../../../../_model/order-item';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import type { Column } from '../../../../_services/form-engine/column';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import type { Check } from '../../../../_services/form-engine/controls/control';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { CatalogueRowsFormField } from '../catalogue/catalogue-rows-form-field';

/** Goods that a customer gives back unannounced, typed or picked. Each row becomes an order item of the stop. */
export class UnannouncedReturnOrderItemFormField extends CatalogueRowsFormField {
  readonly restrictToGroupId = this.element.attribute('restrictToGroupId');
  /** Only goods on which there is a deposit. */
  readonly isDeposit = this.element.flag('isdeposit');
  override readonly manualInput = !this.element.flag('usematerial');
  protected override readonly furtherNames = ['kezid', 'newPosidx', 'assignedsjobid'];
  private readonly abortIfNoneAvailable = this.element.flag('abortIfNoneAvailable');

  /** What the user left goes over everything; rows of a data task come in only where there are none. */
  override updateValue(values: Values, restored: boolean): void {
    if (restored || !this.rows.length) super.updateValue(values, restored);
  }

  override shouldAbortDistribution(): boolean {
    return this.abortIfNoneAvailable && !this.isRef && !this.rows.length;
  }

  override isRequiredAsDependentForm(): boolean {
    return this.rows.length > 0;
  }

  protected override firstValue({ name }: Column, material?: KEZObject): unknown {
    return material?.getValueFromDatabag(name) ?? '';
  }

  protected override checksOf({ name }: Column): Check[] {
    return name === 'matid' || name === 'material' ? [] : [notEmpty];
  }

  protected override furtherControls(): NamedControl[] {
    const type = this.isDeposit ? OrderItemType.DEPOSIT : OrderItemType.RETURN;
    // The server's spelling.
    return handOver('formpi_unannoucedreturnorderitem', this, undefined, { type });
  }
}
