/*
 * Lets the user tick members of the crew, one by one or all at once, and reports their ids as one
 * text. The ticks live in a set of ids that the checkboxes read and both handlers replace.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import type { Employee } from '../../../_model/employee';
import { EmployeeService } from '../../../_services/employee/employee.service';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { CheckboxComponent } from '../../checkbox/checkbox.component';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

/** To which members of the crew it applies. */
@Component({
  selector: 'app-emp-select',
  template: `
    <app-step-form [step]="this">
      <app-checkbox (checkedChange)="allChanged($event)">
        {{ 'COMPONENT.EMP-SELECT.ALL' | translate }}
      </app-checkbox>
      @for (employee of team(); track employee.id.kezId) {
        <app-checkbox [checked]="ticked().has(employee.id.kezId)" (checkedChange)="tick(employee, $event)">
          {{ employee.label }}
        </app-checkbox>
      }
    </app-step-form>
  `,
  imports: [CheckboxComponent, StepFormComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmpSelectComponent extends RemoteActionStepComponent {
  /**
   * Undefined until the team stream has emitted; the methods treat that as an empty team.
   */
  protected readonly team = toSignal(inject(EmployeeService).team$);
  protected readonly ticked = signal<ReadonlySet<number | undefined>>(new Set());

  protected allChanged(isTicked: boolean): void {
    // Ticking takes the team as it is now, so someone who joins later is not ticked. Unticking
    // clears the individual ticks as well.
    this.ticked.set(new Set(isTicked ? this.team()?.map(({ id }) => id.kezId) : []));
  }

  protected tick({ id }: Employee, isTicked: boolean): void {
    // Works on a copy because a signal compares by identity: changing the same set and setting it
    // again would not update the checkboxes.
    const ticked = new Set(this.ticked());
    if (isTicked) ticked.add(id.kezId);
    else ticked.delete(id.kezId);
    this.ticked.set(ticked);
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    // Goes through the team rather than the ticks, so the ids come in team order and those no
    // longer in the team are left out. Ticked members 3 and 8 give '3;8'.
    const members = this.team()?.filter(({ id }) => this.ticked().has(id.kezId)) ?? [];
    return [{ key: 'emps', value: members.map(({ id }) => id.kezId).join(';') }];
  }
}
