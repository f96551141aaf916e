/*
 * Shows the sales rows as a table and decides how each cell behaves. The rules object maps column
 * types to kinds of cells, locks billing amounts that are calculated, and passes changes of a sale
 * on to the form field, which works out the billing amount. The component builds these rules anew
 * for each form field and chooses the rows: all of them in the user's own form, just the sold ones
 * in a referenced form.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import type { Column } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { MaterialInfoService } from '../../../../_services/materials/material-info.service';
import { toAmount } from '../../../../_util/functions/to-amount';
import { isDefinedAndNotNull, toText } from '../../../../_util/functions/values';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { RowsComponent } from '../../rows/rows.component';
import type { CellView } from '../../rows/table-rules';
import { StockRules, StockView } from '../stock/stock-rules';
import { StockRowsView } from '../stock/stock-rows-view';
import type { DrivingSalesFormField } from './driving-sales-form-field';

class DrivingSalesRules extends StockRules<DrivingSalesFormField> {
  /**
   * From the type of a column to the kind of its cell. The `as const` keeps the literal kinds,
   * which would otherwise widen to string.
   */
  protected readonly kinds = {
    checked: 'check',
    reclamation: 'toggle',
    drivingsale: 'number',
    drivingsalebilling: 'number',
    text: 'words',
    number: 'number',
    popovermaterialinfo: 'info',
  } as const;

  constructor(
    field: DrivingSalesFormField,
    view: StockView,
    private readonly info: MaterialInfoService,
  ) {
    super(field, view);
  }

  override cell(row: ControlGroup, column: Column): CellView {
    const cell = super.cell(row, column);
    // A calculated amount would be overwritten by the next change of the sale, so it cannot be
    // typed. Weighed goods and rows without a puamount stay open for input.
    if (cell.kind === 'number' && column.type === 'drivingsalebilling')
      return { ...cell, isLocked: this.field.isBillingCalculated(row) };
    // The price column has another name in a referenced form. Its text gets a decimal comma, so
    // 3.5 is shown as 3,5.
    return cell.kind === 'text' && column.name === (this.field.isRef ? 'posvalue' : 'origposvalue')
      ? { ...cell, text: toText(row.valueAt(column.name)).replace('.', ',') }
      : cell;
  }

  /** An amount that the user types stays while the sale is typed anew. */
  typed(row: ControlGroup, column: Column): void {
    // Replacing a sale of 2 by 3 can leave the cell empty for a moment, and an empty sale clears
    // the billing amount. A calculated one comes back with the next digit, one typed by hand would
    // be lost; that one waits for committed.
    if (this.field.isBillingCalculated(row)) this.committed(row, column);
  }

  committed(row: ControlGroup, { type }: Column): void {
    // Changes in other columns, the billing amount included, have no effect on further cells.
    if (type === 'drivingsale') this.field.drivingsaleChanged(row);
  }

  protected override showArticle(row: ControlGroup, event: Event): void {
    void this.view.articles.open(row, event, this.info.showMatInfoPhotoCreate());
  }
}

@Component({
  selector: 'app-driving-sales-form-field',
  template: `
    @if (shouldBeVisible()) {
      <app-field-label
        [label]="label()"
        [size]="formField().labelSize"
        [style.margin-top.px]="formField().topMargin"
      />
      <app-rows
        [rules]="rules()"
        [groups]="[{ rows: rows() }]"
        [hasHeadings]="formField().showHeader"
        [isOpen]="isOpen()"
        [showValidationErrors]="showValidationErrors()"
      />
    }
  `,
  imports: [FieldLabelComponent, RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DrivingSalesFormFieldComponent extends StockRowsView<DrivingSalesFormField> {
  /**
   * The two ids of the order item. The article's id would not tell rows apart, as one article can
   * have several order items.
   */
  protected override readonly idNames = ['oiid', 'oisid'];
  protected override readonly keepsMark = true;
  /**
   * A referenced form needs at least one row with a sale that is set; the user's own form needs
   * just a row.
   */
  protected readonly shouldBeVisible = computed(() => {
    const { rows, isRef } = this.formField();
    return isRef ? rows.some((row) => isDefinedAndNotNull(row.valueAt('drivingsale'))) : rows.length > 0;
  });
  /** Of another form only what it sold. */
  protected readonly rows = computed(() => {
    const { rows, isRef } = this.formField();
    // Drops a sale of 0 as well as an empty one.
    return isRef ? rows.filter((row) => toAmount(row.valueAt('drivingsale'))) : rows;
  });
  /**
   * Computed on first read, which is why it may use `info` although that field is initialised
   * below it.
   */
  protected readonly rules = computed(() => new DrivingSalesRules(this.formField(), this, this.info));
  private readonly info = inject(MaterialInfoService);
}
