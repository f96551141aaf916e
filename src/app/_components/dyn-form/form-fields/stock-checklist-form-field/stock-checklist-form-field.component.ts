/*
 * Shows the articles in foldable groups, with a toggle that hides the ticked ones. The toggle
 * writes into the field's filterControl; from that, the rows, their validity and the fold states,
 * groups derives what the table gets, so a tick or a change of the filter needs no further call.
 * An effect also reports corrections to the state of the whole form.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { DynFormStateKeys } from '../../../../_services/form-engine/dyn-form-state';
import { instantText } from '../../../../_services/texts/texts';
import { toText } from '../../../../_util/functions/values';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { RowsComponent } from '../../rows/rows.component';
import type { RowGroup } from '../../rows/table-rules';
import { StockRowsView } from '../stock/stock-rows-view';
import type { StockChecklistFormField } from './stock-checklist-form-field';
import { StockChecklistRules } from './stock-checklist-rules';

const TEXTS = 'COMPONENT.STOCK-CHECKLIST-FORM-FIELD';

@Component({
  selector: 'app-stock-checklist-form-field',
  template: `
    <app-field-label [label]="label()" [size]="formField().labelSize" />
    <ion-toggle [checked]="isFiltered()" (ionChange)="formField().filterControl.set($event.detail.checked)">
      {{ texts + '.FILTER-CHECKED-LABEL' | translate }}
    </ion-toggle>
    <app-rows
      [rules]="rules()"
      [groups]="groups()"
      [hasHeadings]="formField().showHeader"
      [isOpen]="isOpen()"
      [showValidationErrors]="showValidationErrors()"
    />
  `,
  styles: `
    ion-toggle {
      width: 100%;
      min-height: var(--app-touch-size);
    }
  `,
  imports: [FieldLabelComponent, IonToggle, RowsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockChecklistFormFieldComponent extends StockRowsView<StockChecklistFormField> {
  protected readonly texts = TEXTS;
  protected readonly rules = computed(() => new StockChecklistRules(this.formField(), this));
  protected readonly isFiltered = computed(() => this.formField().filterControl.value === true);
  protected readonly groups = computed((): RowGroup[] =>
    this.folds().flatMap(({ group, isFolded }) => {
      const rows = this.formField().itemsOf(group);
      const shown = this.isFiltered() ? rows.filter((row) => row.valueAt('checked') === false) : rows;
      // Judged by the whole group, also by rows that the filter hides.
      const isFaulty = this.showValidationErrors() && !group.valid();
      // With the filter on, a group whose articles are all ticked disappears with its heading;
      // with the filter off, even an empty group stays.
      return shown.length || !this.isFiltered()
        ? {
            heading: toText(group.valueAt('groupName')),
            problem: isFaulty ? instantText(this.translate, `${TEXTS}.GROUP-HEADER.HASERRORS`) : undefined,
            rows: shown,
            isFolded,
          }
        : [];
    }),
  );
  /**
   * Kept apart from groups, which is computed anew after a tick: signals made there would put the
   * groups back to their first state. New ones come only with another field or other rows.
   */
  private readonly folds = computed(() => {
    const { rows, openGroups } = this.formField();
    return rows.map((group) => ({ group, isFolded: signal(!openGroups) }));
  });
  private readonly translate = inject(TranslateService);

  constructor() {
    super();
    // Follows the entries: a first correction sets the state to true, even a 0, and emptying the
    // last one sets it to false again.
    effect(() => this.dynFormState().set(DynFormStateKeys.NEEDS_SIGNATURE, this.formField().hasCorrection));
  }

  /**
   * The top rows of this field are groups, so the articles within them are passed on instead.
   */
  protected override rowsForTexts(): readonly ControlGroup[] {
    return this.formField().itemRows;
  }
}
