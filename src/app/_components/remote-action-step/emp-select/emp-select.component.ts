import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import type { Employee } from '../../../_model/employee';
import { EmployeeService } from '../../../_services/employee/employee.service';
import type { RemoteActionDataValue } from '../../../_services/remote-action-builder/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

/** To which members of the crew it applies. */
@Component({
  selector: 'app-emp-select',
  template: `
    <app-step-form [step]="this">
      <ion-checkbox labelPlacement="end" justify="start" (ionChange)="allChanged($event.detail.checked)">
        {{ 'COMPONENT.EMP-SELECT.ALL' | translate }}
      </ion-checkbox>
      @for (employee of team(); track employee.id.kezId) {
        <ion-checkbox
          labelPlacement="end"
          justify="start"
          [checked]="ticked().has(employee.id.kezId)"
          (ionChange)="tick(employee, $event.detail.checked)"
        >
          {{ employee.label }}
        </ion-checkbox>
      }
    </app-step-form>
  `,
  imports: [IonCheckbox, StepFormComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmpSelectComponent extends RemoteActionStepComponent {
  protected readonly team = toSignal(inject(EmployeeService).team$);
  protected readonly ticked = signal<ReadonlySet<number | undefined>>(new Set());

  protected allChanged(isTicked: boolean): void {
    this.ticked.set(new Set(isTicked ? this.team()?.map(({ id }) => id.kezId) : []));
  }

  protected tick({ id }: Employee, isTicked: boolean): void {
    const ticked = new Set(this.ticked());
    if (isTicked) ticked.add(id.kezId);
    else ticked.delete(id.kezId);
    this.ticked.set(ticked);
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const members = this.team()?.filter(({ id }) => this.ticked().has(id.kezId)) ?? [];
    return [{ key: 'emps', value: members.map(({ id }) => id.kezId).join(';') }];
  }
}
