/*
 * Shows today's planned crew and car and asks the user to confirm them or call them incorrect. The
 * plan is read at construction, and `getDataValues` reports from the same objects that the view
 * shows. The answer passes from the radio group through `confirmationChanged` into a signal, and
 * as long as that is undefined the confirm button is disabled.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { TranslatePipe } from '@ngx-translate/core';
import { EmpJobMappingsService } from '../../../_services/emp-job-mapping/emp-job-mappings.service';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { MarkupDirective } from '../../../_util/markup.directive';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

/** Whether the crew and the vehicle are those that are planned for today. */
@Component({
  selector: 'app-team-confirmation',
  template: `
    <app-step-form [step]="this" [disabled]="teamconfirmation() === undefined">
      <h2>{{ 'COMPONENT.TEAM-CONFIRMATION.TEAM' | translate }}</h2>
      <ul>
        @for (employee of teamMembers; track employee.id.kezId) {
          <li [appMarkup]="employee.displayLabel"></li>
        }
      </ul>
      <h2>{{ 'COMPONENT.TEAM-CONFIRMATION.CAR' | translate }}</h2>
      <p [appMarkup]="car?.displayLabel"></p>
      <ion-radio-group (ionChange)="confirmationChanged($event.detail.value)">
        <ion-radio value="confirm" labelPlacement="end" justify="start">
          {{ 'COMPONENT.TEAM-CONFIRMATION.CONFIRM' | translate }}
        </ion-radio>
        <ion-radio value="incorrect" labelPlacement="end" justify="start">
          {{ 'COMPONENT.TEAM-CONFIRMATION.INCORRECT' | translate }}
        </ion-radio>
      </ion-radio-group>
    </app-step-form>
  `,
  styles: `
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
  `,
  imports: [IonRadio, IonRadioGroup, MarkupDirective, StepFormComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TeamConfirmationComponent extends RemoteActionStepComponent {
  private readonly plans = inject(EmpJobMappingsService);
  /**
   * Held for the life of the screen: a second read in `getDataValues` could return a plan that the
   * user never saw.
   */
  protected readonly teamMembers = this.plans.getTodaysPlannedEmployees();
  /**
   * May be absent; the paragraph then gets no label and the reported car is undefined.
   */
  protected readonly car = this.plans.getTodaysPlannedCar();
  /**
   * Has three states: undefined before an answer, then true or false. Starting at false would
   * enable the button with nothing chosen.
   */
  protected readonly teamconfirmation = signal<boolean | undefined>(undefined);

  protected confirmationChanged(value: unknown): void {
    this.logger.log('TeamConfirmationComponent', '- confirmation changed:', value);
    // 'confirm' gives true; 'incorrect', like anything else, gives false.
    this.teamconfirmation.set(value === 'confirm');
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    // The planned ids go out with either answer, so a false one still says which crew and car it
    // is about. With nobody planned the first list is empty.
    return [
      { key: 'teamconfirmationemployees', value: this.teamMembers.map((employee) => employee.getKezId()) },
      { key: 'teamconfirmationcar', value: this.car?.getKezId() },
      { key: 'teamconfirmation', value: this.teamconfirmation() },
    ];
  }
}
