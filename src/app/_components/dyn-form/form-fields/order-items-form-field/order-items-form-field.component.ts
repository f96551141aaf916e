/*
 * Shows the order items of a field as rows grouped by job, with optional buttons that check or
 * uncheck all of them. The field holds the rows and their values, while the computed rules and
 * groups hand them to the table. The two handlers react to input: an emptied price is put back,
 * and a doubtful weight leads to a question to the driver.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { loadedText } from '../../../../_services/texts/texts';
import { sortedByText } from '../../../../_util/functions/sorted-by-text';
import { isValueSet, toText } from '../../../../_util/functions/values';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { RowsComponent } from '../../rows/rows.component';
import type { RowGroup } from '../../rows/table-rules';
import { OrderItemRowsView } from '../order-items/order-item-rows-view';
import { OrderItemRules } from '../order-items/order-item-rules';
import type { OrderItemsFormField } from './order-items-form-field';

const TEXTS = 'COMPONENT.ORDERITEM-FORM-FIELD';

/**
 * Nothing is drawn for a field without rows. The button that unchecks is nested in the condition
 * of the one that checks, so showUncheckAllButton has no effect without showCheckAllButton, and a
 * preview has neither.
 */
@Component({
  selector: 'app-order-items-form-field',
  template: `
    @if (formField().itemRows.length) {
      <app-field-label [label]="label()" [size]="formField().labelSize" />
      <app-rows
        [rules]="rules()"
        [groups]="groups()"
        [hasHeadings]="formField().showHeader"
        [isOpen]="isOpen()"
        [showValidationErrors]="showValidationErrors()"
      />
      @if (formField().showCheckAllButton && !isPreview()) {
        <ion-button size="small" fill="outline" (click)="formField().checkAll(true)">
          {{ texts + '.CHECK-ALL' | translate }}
        </ion-button>
        @if (formField().showUncheckAllButton) {
          <ion-button size="small" fill="outline" (click)="formField().checkAll(false)">
            {{ texts + '.UNCHECK-ALL' | translate }}
          </ion-button>
        }
      }
    }
  `,
  styles: 'ion-button { margin: var(--app-space-2) var(--app-space-2) 0 0; }',
  imports: [FieldLabelComponent, IonButton, RowsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderItemsFormFieldComponent extends OrderItemRowsView<OrderItemsFormField> {
  protected readonly texts = `${TEXTS}.ADDITIONAL-BUTTONS`;
  override readonly looks = {
    deletionTexts: 'COMPONENT.ORDER-ITEMS-FORM-FIELD.DELETE-FORMULA',
    appliesWidths: true,
    showsLockedAsText: true,
    formatsValues: true,
    takesNumbersBelow: true,
    settlesComplaints: false,
  };
  /**
   * The sorting order of the first reason decides the direction for the whole list.
   */
  override readonly reasons = this.choices.reasonsOf('reclamation', (reasons) =>
    sortedByText(reasons, (reason) => toText(reason.sortingAttribute), reasons[0]?.sortingOrder),
  );
  protected readonly rules = computed(() => new OrderItemRules(this.formField(), this));
  /**
   * One group for each job, in the order of the field; without the flag the groups have no
   * heading.
   */
  protected readonly groups = computed((): RowGroup[] => {
    const field = this.formField();
    return field.rows.map((job) => ({
      heading: field.showSjobGroupHeader ? toText(job.valueAt('sjob')) : undefined,
      rows: field.rowsOf(job),
    }));
  });

  /**
   * Leaving the price empty restores the original one, while any value that is set stays.
   */
  override posvalueBlur(column: string, row: ControlGroup): void {
    if (!isValueSet(row.valueAt(column))) row.get(column)?.patch(row.valueAt('origposvalue'));
  }

  /** The user may have weighed the wrong goods. */
  override async amtbillingdlvChanged(column: string, row: ControlGroup): Promise<void> {
    const warning = this.formField().amounts.weightWarning(row, column);
    if (!warning) return;
    // The values of the warning are passed along to fill the placeholders of the text.
    const text = (name: string) =>
      loadedText(this.translate, `${TEXTS}.WEIGHTTOLERANZ-ERROR.${name}`, { ...warning });
    await this.alerts.show({
      title: await text('TITLE'),
      message: await text('MESSAGE'),
      cancel: await text('CHECKED-VALUE'),
      confirm: await text('DELETE-VALUE'),
      // Confirming is what deletes the weight, and cancelling keeps it as checked. A tap beside
      // the alert does not close it, so the driver has to decide.
      onConfirm: () => row.get(column)?.patch(null),
      backdropDismiss: false,
    });
  }
}
