/*
 * Shows the rows of the unload checklist, or a notice when there are none. The component builds
 * the rules for its field and hands them to the rows, which ask them for the content of the cells.
 * The rules get the reasons through a small interface, so they need no injection of their own. A
 * chosen reason goes back into the row together with its label, which lets another form show it
 * without a lookup.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Column } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { instantText } from '../../../../_services/texts/texts';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { Choices, writeCompanions } from '../../rows/choices';
import { RowsComponent } from '../../rows/rows.component';
import type { CellView, Choice } from '../../rows/table-rules';
import { StockRules, StockView } from '../stock/stock-rules';
import { StockRowsView } from '../stock/stock-rows-view';
import type { StockUnloadChecklistFormField } from './stock-unload-checklist-form-field';

/** Goes with the reason that the user chooses. */
const REASON_LABEL = 'hiddenreasonlabel';

interface Reasons {
  offered(): readonly Choice[];
  labelOf(id: unknown): string;
}

class StockUnloadChecklistRules extends StockRules<StockUnloadChecklistFormField> {
  /** Of another form the id alone would tell nobody the reason. */
  override readonly columns = this.field.columns.map((column) =>
    this.field.isRef && column.type === REASON_LABEL ? { ...column, type: 'label' } : column,
  );
  /**
   * The kind 'choice' is what cell looks for to fill in the options, whereas committed goes by the
   * column type selectreason. Both depend on this entry and the type name staying in step.
   */
  protected readonly kinds = {
    checked: 'check',
    correction: 'number',
    number: 'number',
    text: 'words',
    selectreason: 'choice',
    popovermaterialinfo: 'info',
  } as const;

  constructor(
    field: StockUnloadChecklistFormField,
    view: StockView,
    private readonly reasons: Reasons,
  ) {
    super(field, view);
  }

  override cell(row: ControlGroup, column: Column): CellView {
    const cell = super.cell(row, column);
    if (cell.kind !== 'choice') return cell;
    // An open form offers the list to choose from. A closed one shows plain text looked up by the
    // stored id, so it doesn't depend on the reasons offered at present.
    return this.view.isOpen()
      ? { ...cell, options: this.reasons.offered() }
      : { kind: 'text', text: this.reasons.labelOf(row.valueAt(column.name)) };
  }

  committed(row: ControlGroup, { name, type }: Column): void {
    if (type !== 'selectreason') return;
    // Found by type, since a form may name its columns differently. Without such a column the
    // label is undefined and the id is stored without a name.
    const label = this.field.columns.find((column) => column.type === REASON_LABEL)?.name;
    writeCompanions(row, { value: row.valueAt(name), from: this.reasons.offered() }, { label });
  }
}

@Component({
  selector: 'app-stock-unload-checklist-form-field',
  template: `
    <app-field-label [label]="label()" [size]="formField().labelSize" />
    @if (formField().rows.length) {
      <app-rows
        [rules]="rules()"
        [groups]="[{ rows: formField().rows }]"
        [isOpen]="isOpen()"
        [showValidationErrors]="showValidationErrors()"
      />
    } @else {
      <p class="app-muted">{{ 'FORM-FIELD.STOCK-UNLOAD-CHECKLIST.NO-ITEMS.LOADED' | translate }}</p>
    }
  `,
  imports: [FieldLabelComponent, RowsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockUnloadChecklistFormFieldComponent extends StockRowsView<StockUnloadChecklistFormField> {
  protected override readonly keepsMark = true;
  /**
   * Lazy, so it may use choices and translate although they are set further down: the first call
   * comes after construction. Reading rules() in an initializer above them would fail.
   */
  protected readonly rules = computed(() => {
    const reasons = this.choices.reasonsOf(this.formField().reasonType);
    const label = instantText(this.translate, 'COMPONENT.MATERIAL-ACCOUNTING-FORM-FIELD.SELECT-OPTION.NONE');
    // Stands in while there are no reasons, so that the list isn't empty. It is disabled and has
    // no value, so it can't meet the demand for a reason.
    const none: readonly Choice[] = [{ value: undefined, label, isDisabled: true }];
    return new StockUnloadChecklistRules(this.formField(), this, {
      offered: () => (reasons().length ? reasons() : none),
      labelOf: this.choices.reasonForId,
    });
  });
  private readonly choices = inject(Choices);
  private readonly translate = inject(TranslateService);
}
