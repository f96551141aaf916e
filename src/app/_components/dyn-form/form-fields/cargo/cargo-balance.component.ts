/*
 * Draws the label, a button for returning everything as delivered where the layout asks for it,
 * and then either the table of load carriers or a text saying that there are none. The field and
 * its open state come from the view input, the rows from the groups input. Computed signals turn
 * these into the column rules and the groups that the table takes, while the button writes
 * straight into the rows of the field.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toText } from '../../../../_util/functions/values';
import type { ViewOf } from '../../form-field-view';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { ColumnRules } from '../../rows/column-rules';
import { RowsComponent } from '../../rows/rows.component';
import type { RowGroup } from '../../rows/table-rules';
import type { CargoBalanceFormField } from './cargo-balance-form-field';

const TEXTS = 'COMPONENT.CARGOITEM-FORM-FIELD';

@Component({
  selector: 'app-cargo-balance',
  template: `
    @let field = this.field();
    <app-field-label [label]="field.label" [size]="field.labelSize" />
    @if (field.returnAsDelivered) {
      <ion-button
        expand="block"
        fill="outline"
        [disabled]="!view().isOpen() || !field.cargoRows.length"
        (click)="field.returnAsDelived()"
      >
        {{ texts + '.ACTION.RETURNASDELIVERED' | translate }}
      </ion-button>
    }
    @if (field.cargoRows.length) {
      <app-rows
        [rules]="rules()"
        [groups]="shown()"
        [hasHeadings]="field.showHeader"
        [isOpen]="view().isOpen()"
        [showValidationErrors]="view().showValidationErrors()"
      />
    } @else {
      <span class="app-muted">{{ texts + (field.isRef ? '.NO-REF-DATA' : '.NO-ROWS') | translate }}</span>
    }
  `,
  imports: [FieldLabelComponent, IonButton, RowsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CargoBalanceComponent {
  readonly view = input.required<ViewOf<CargoBalanceFormField>>();
  readonly groups = input.required<readonly RowGroup[]>();

  protected readonly texts = TEXTS;
  protected readonly field = computed(() => this.view().formField());
  protected readonly rules = computed(() => {
    const { columns, rowHeaderName, isRef, clearOnFocus, readOnly } = this.field();
    const input = { clearOnFocus, isLocked: readOnly };
    // The heading column is left out because its text already stands above the row. With isRef no
    // rule is given for number and text columns; otherwise a read-only field locks both kinds.
    return new ColumnRules(
      columns.filter(({ name }) => name !== rowHeaderName),
      isRef ? {} : { number: { kind: 'number', ...input }, text: { kind: 'words', ...input } },
    );
  });
  /** With a row's own heading it stands alone in its group. */
  protected readonly shown = computed((): readonly RowGroup[] => {
    const { rowHeaderName } = this.field();
    // A rowHeaderName that is missing or names none of the columns leaves the groups as they came.
    if (!this.field().columns.some(({ name }) => name === rowHeaderName)) return this.groups();
    const headed = (row: ControlGroup) => ({
      heading: toText(row.valueAt(rowHeaderName ?? '')),
      rows: [row],
    });
    // A group's own heading comes first as a group without rows. A group "Bread" with two rows
    // thus becomes three groups: "Bread" with no rows, then each row under its own heading.
    return this.groups().flatMap(({ heading, rows }) => [
      ...(heading === undefined ? [] : [{ heading, rows: [] }]),
      ...rows.map(headed),
    ]);
  });
}
