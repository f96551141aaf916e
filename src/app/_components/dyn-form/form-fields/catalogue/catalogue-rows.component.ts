import { ChangeDetectionStrategy, Component, computed, input, output, viewChild } from '@angular/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toText } from '../../../../_util/functions/values';
import { KEZAutoCompleteComponent } from '../../../kezauto-complete/kezauto-complete.component';
import type { Suggestion } from '../../../kezauto-complete/suggestions';
import { showAccessoryBar } from '../../parts/accessory-bar';
import { AddRowButtonComponent } from '../../parts/add-row-button.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import type { ColumnCells } from '../../rows/column-rules';
import { injectRowDeletion } from '../../rows/row-deletion';
import { RowsComponent } from '../../rows/rows.component';
import type { RowAction, TableRules } from '../../rows/table-rules';
import type { CatalogueRowsFormField } from './catalogue-rows-form-field';

/** A table with the search that adds to it, or the button where users type everything. */
@Component({
  selector: 'app-catalogue-rows',
  template: `
    @let field = this.field();
    <app-field-label [label]="field.label" [size]="field.labelSize ?? '20'" />
    <app-rows
      [rules]="rules()"
      [groups]="groups()"
      [hasHeadings]="hasHeadings()"
      [isOpen]="isOpen()"
      [showValidationErrors]="showValidationErrors()"
    />
    @if (isOpen()) {
      @if (field.manualInput) {
        <app-add-row-button (added)="picked.emit(undefined)" />
      } @else if (data(); as suggestions) {
        <app-kezauto-complete
          [data]="suggestions"
          [additionalFilterFunc]="isOffered()"
          [minQueryLength]="field.minQueryLength"
          [debounceTime]="field.debounceTime"
          [autoRefocus]="field.autoRefocus"
          [notFoundKey]="texts() + '.NOT-FOUND'"
          (selected)="picked.emit($event)"
          (onFocus)="isSearching.emit(true)"
          (onBlur)="isSearching.emit(false)"
        />
      }
    }
  `,
  styles: ':host { display: block; }',
  imports: [AddRowButtonComponent, FieldLabelComponent, KEZAutoCompleteComponent, RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CatalogueRowsComponent<T> {
  readonly field = input.required<CatalogueRowsFormField>();
  readonly rules = input.required<TableRules>();
  /** The stem of the field's texts. */
  readonly texts = input.required<string>();
  readonly isOpen = input.required<boolean>();
  readonly showValidationErrors = input(false);
  readonly hasHeadings = input(true);
  /** Those to show, if not all. */
  readonly rows = input<readonly ControlGroup[]>();
  /** What the search finds; no search without it. */
  readonly data = input<() => readonly Suggestion<T>[]>();
  readonly isOffered = input<(object: T) => boolean>();
  /** Nothing for a row that the user fills in. */
  readonly picked = output<T | undefined>();
  readonly isSearching = output<boolean>();

  protected readonly groups = computed(() => [{ rows: this.rows() ?? this.field().rows }]);
  private readonly table = viewChild.required(RowsComponent);

  constructor() {
    showAccessoryBar();
  }

  reveal(row: ControlGroup): Promise<void> {
    return this.table().reveal(row);
  }
}

/** The types that all these fields have. */
export function inputCells({ clearOnFocus }: CatalogueRowsFormField): Record<string, ColumnCells> {
  return { number: { kind: 'number', clearOnFocus }, text: { kind: 'words', clearOnFocus } };
}

/**
 * Called in a constructor.
 * @param texts the stem of the question's texts
 * @param column whose value names the row in the question
 */
export function injectBin(field: () => CatalogueRowsFormField, texts: string, column: string): RowAction {
  return injectRowDeletion()({
    title: `${texts}.DELETE-ENTRY.TITLE`,
    message: `${texts}.DELETE-ENTRY.MESSAGE`,
    description: (row) => toText(row.valueAt(column)),
    remove: (row) => field().remove(row),
  });
}
