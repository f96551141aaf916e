/*
 * Shows the rows of an employee field with its label and error, and offers a way to add rows while
 * the form is open. An employee comes from the search or, with `allAccountingsAsMe`, is the user;
 * both ways end in the field's `addEmployee`. Rows are drawn by the general table, which gets its
 * rules and row actions from here. The model keeps the rows, and this component holds no copy of
 * them.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Employee } from '../../../../_model/employee';
import { EmployeeService } from '../../../../_services/employee/employee.service';
import { instantText } from '../../../../_services/texts/texts';
import type { ViewOf } from '../../form-field-view';
import { showAccessoryBar } from '../../parts/accessory-bar';
import { AddRowButtonComponent } from '../../parts/add-row-button.component';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { MomentCells } from '../../rows/moment-cells';
import { injectRowDeletion } from '../../rows/row-deletion';
import { RowsComponent } from '../../rows/rows.component';
import { EmployeeRowRules } from './employee-row-rules';
import type { EmployeeRowsFormField } from './employee-rows-form-field';
import { EmployeeSearchComponent } from './employee-search.component';

@Component({
  selector: 'app-employee-rows',
  template: `
    @let field = this.field();
    <app-field-label [label]="field.label" [size]="field.labelSize ?? '20'" [isInvalid]="isInvalid()" />
    <app-rows
      [rules]="rules()"
      [groups]="[{ rows: field.rows }]"
      [isOpen]="view().isOpen()"
      [showValidationErrors]="view().showValidationErrors()"
    />
    @if (view().isOpen()) {
      @if (field.allAccountingsAsMe) {
        <app-add-row-button (added)="addMeEmployee()" />
      } @else {
        <app-employee-search [field]="field" (selected)="addEmployee($event)" />
      }
    }
    <app-field-error [isShown]="isInvalid()" />
  `,
  imports: [
    AddRowButtonComponent,
    EmployeeSearchComponent,
    FieldErrorComponent,
    FieldLabelComponent,
    RowsComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmployeeRowsComponent {
  /**
   * The surrounding view passes itself in, which is where the field, the open state and the wish
   * to show errors come from.
   */
  readonly view = input.required<ViewOf<EmployeeRowsFormField>>();

  private readonly employees = inject(EmployeeService);
  private readonly translate = inject(TranslateService);
  private readonly moments = inject(MomentCells);
  /**
   * Injected once as a function; `rules` then calls it with the texts and callbacks of the current
   * field.
   */
  private readonly deletion = injectRowDeletion();

  protected readonly field = computed(() => this.view().formField());
  /**
   * A field without a control does not count as invalid, hence the comparison with false. One
   * invalid row is enough to mark the whole field.
   */
  protected readonly isInvalid = computed(
    () =>
      this.view().showValidationErrors() &&
      (this.field().control?.valid() === false || this.field().rows.some((row) => !row.valid())),
  );
  /**
   * Built anew when the field or the open state changes, since the rules take both as fixed
   * values.
   */
  protected readonly rules = computed(() => {
    const field = this.field();
    // `copy` is bound because the table calls it without the field.
    const copy = {
      icon: 'copy-outline',
      color: 'medium',
      name: 'COMPONENT.TABLE-FORM-FIELD.COPY',
      run: field.copy.bind(field),
    };
    // The texts hang on the field's stem, so each type of field asks in its own words, and
    // `describe` says which row is meant.
    const bin = this.deletion({
      title: `${field.texts}.DELETE-ENTRY.TITLE`,
      message: `${field.texts}.DELETE-ENTRY.MESSAGE`,
      description: (row) => field.describe(row),
      remove: (row) => field.remove(row),
    });
    const noChoice = instantText(this.translate, `${field.texts}.SELECT-OPTION.NONE`);
    // The order is that of the buttons in a row: copying first, deleting last.
    const actions = field.allowCopy ? [copy, bin] : [bin];
    return new EmployeeRowRules(field, this.view().isOpen(), actions, this.moments, noChoice);
  });

  constructor() {
    showAccessoryBar();
  }

  protected addEmployee(employee: Employee): void {
    this.field().addEmployee(employee);
  }

  protected addMeEmployee(): void {
    // Read at the moment of the tap. As long as the user's employee is not known, the tap adds
    // nothing.
    const me = this.employees.me$.value;
    if (me) this.addEmployee(me);
  }
}
