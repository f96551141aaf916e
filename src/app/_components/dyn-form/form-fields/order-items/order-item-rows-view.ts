import { Directive, inject, Signal, viewChild } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../../../../_services/alert/alert.service';
import type { Column } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { instantText } from '../../../../_services/texts/texts';
import type { CellView, Choice } from '../../rows/table-rules';
import { checkByTap } from '../../rows/checked-rows';
import { Choices, writeCompanions } from '../../rows/choices';
import { FormulaRules } from '../../rows/formula-rules';
import { MaterialInfoPopover } from '../../rows/material-info-popover';
import { MomentCells } from '../../rows/moment-cells';
import { PhotoCells } from '../../rows/photo-cells';
import { RowsComponent } from '../../rows/rows.component';
import { ScannedArticle, ScannedRowsView } from '../../rows/scanned-rows-view';
import type { OrderItemRowsFormField } from './order-item-rows-form-field';

/** What the fields for goods do and show in different ways. */
export interface OrderItemLooks {
  /** Where the texts of the question stand that precedes the deletion of a formula. */
  readonly deletionTexts: string;
  /** The columns are as wide as the definition says. */
  readonly appliesWidths: boolean;
  /** What the user may not change is a text, not a locked input. */
  readonly showsLockedAsText: boolean;
  /** Dates are picked and written as such, and amounts of other forms have a decimal comma. */
  readonly formatsValues: boolean;
  /** Complaints take numbers, too. */
  readonly takesNumbersBelow: boolean;
  /** The complaint of a checked row is settled, whatever the definition says of the row's inputs. */
  readonly settlesComplaints: boolean;
}

/** What the rules of the tables ask and tell their view. */
export type OrderItemActions = Omit<OrderItemRowsView<OrderItemRowsFormField>, 'formField'>;

/** Base of the views of fields for goods. */
@Directive()
export abstract class OrderItemRowsView<F extends OrderItemRowsFormField> extends ScannedRowsView<F> {
  abstract readonly looks: OrderItemLooks;
  abstract readonly reasons: Signal<readonly Choice[]>;
  readonly articles = inject(MaterialInfoPopover);
  readonly moments = inject(MomentCells);
  readonly photos = new PhotoCells();
  protected readonly choices = inject(Choices);
  readonly reasonForId = this.choices.reasonForId;
  protected override readonly idNames = ['oiid', 'oisid'];
  protected readonly table = viewChild(RowsComponent);
  protected readonly alerts = inject(AlertService);
  protected readonly translate = inject(TranslateService);

  /** For goods sold by weight. */
  createFormulaRules(): FormulaRules {
    const result = 'amtbillingdlv';
    const calculate = (row: ControlGroup, isFinished: boolean) => {
      this.formField().amounts.formularChanged(row, isFinished);
      if (isFinished) void this.amtbillingdlvChanged(result, row);
    };
    const { deletionTexts } = this.looks;
    return new FormulaRules({ result, deletionTexts, calculate }, this.alerts, this.translate);
  }

  /** What a complaint offers as its reason. */
  reasonChoice(): CellView {
    const reasons = this.reasons();
    const none = [{ value: undefined, label: this.selectOption('NONE'), isDisabled: true }];
    const placeholder = this.selectOption('PLACEHOLDER');
    return { kind: 'choice', placeholder, options: reasons.length ? reasons : none };
  }

  protected selectOption(name: 'PLACEHOLDER' | 'NONE'): string {
    return this.text(`COMPONENT.ORDERITEM-FORM-FIELD.SELECT-OPTION.${name}`);
  }

  text(key: string): string {
    return instantText(this.translate, key);
  }

  columnsOf<C extends Column>(columns: readonly C[]): readonly C[] {
    return this.looks.appliesWidths ? columns : columns.map((column) => ({ ...column, width: undefined }));
  }

  /** Whether the inputs of a row are locked since it is checked. */
  isSettled(row: ControlGroup): boolean {
    return this.formField().disableForCheckedRows && row.valueAt('checked') === true;
  }

  clickedOnCell(column: Column, row: ControlGroup): void {
    if (this.isOpen()) checkByTap(row, column, this.formField().multipleFieldsForCheck);
  }

  /** A typed price replaces the reduction. */
  posvalueFocus(row: ControlGroup): void {
    row.get('posvaluereduction')?.patch(null);
  }

  /** The user has left the price. */
  posvalueBlur(_column: string, _row: ControlGroup): void {
    return;
  }

  /** The user has left the weight, or the formula that gives it. */
  amtbillingdlvChanged(_column: string, _row: ControlGroup): void {
    return;
  }

  toggleFormular(row: ControlGroup): void {
    const isShown = row.get('showformular');
    isShown?.patch(isShown.raw() !== true);
  }

  async photoTapped(column: string, row: ControlGroup): Promise<void> {
    const photo = row.get(column);
    if (photo instanceof Control) await this.photos.tapped(photo, this.formField());
  }

  async updateOrderItemDate(column: string, row: ControlGroup): Promise<void> {
    const date = row.get(column);
    if (date instanceof Control) await this.moments.pick(date, { presentation: 'date', isTimestamp: true });
  }

  onReasonChange(column: string, row: ControlGroup): void {
    const choice = { value: row.valueAt(column), from: this.reasons() };
    writeCompanions(row, choice, { label: 'reasonlabel', code: 'reasoncode' });
  }

  protected take(article: ScannedArticle): ControlGroup | undefined {
    return this.formField().itemWithGtinScanned(article);
  }
}
