/*
 * Offers employees through an autocomplete and emits the one chosen. The template takes its
 * settings and the stem of its text key from the field, and the candidates come from the two lists
 * that the employee service holds. Nothing is kept here, so the parent decides what becomes of the
 * choice.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { Employee } from '../../../../_model/employee';
import { EmployeeService } from '../../../../_services/employee/employee.service';
import type { SearchableAbstractFormField } from '../../../../_services/form-engine/searchable-abstract-form-field';
import { KEZAutoCompleteComponent } from '../../../kezauto-complete/kezauto-complete.component';
import { suggestionsOf } from '../../rows/suggestions-of';

interface Searching extends SearchableAbstractFormField {
  readonly minQueryLength: number;
  readonly debounceTime: number;
  readonly autoRefocus?: boolean;
  /** The stem of the field's texts. */
  readonly texts: string;
}

/** Finds employees for new rows: the team first, then everybody else. */
@Component({
  selector: 'app-employee-search',
  template: `
    @let field = this.field();
    <app-kezauto-complete
      addIcon="person-add-outline"
      [data]="data"
      [minQueryLength]="field.minQueryLength"
      [debounceTime]="field.debounceTime"
      [autoRefocus]="field.autoRefocus ?? false"
      [notFoundKey]="field.texts + '.NOT-FOUND'"
      (selected)="selected.emit($event)"
    />
  `,
  imports: [KEZAutoCompleteComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmployeeSearchComponent {
  readonly field = input.required<Searching>();
  readonly selected = output<Employee>();

  private readonly employees = inject(EmployeeService);

  /**
   * An arrow function, so it keeps its this when handed to the autocomplete. Each call reads the
   * lists anew, and one that is still null counts as empty. With a team [A] and employees [B, C],
   * suggestionsOf gets [A, B, C].
   */
  protected readonly data = () => {
    const { team$, employees$ } = this.employees;
    return suggestionsOf([...(team$.value ?? []), ...(employees$.value ?? [])], this.field());
  };
}
