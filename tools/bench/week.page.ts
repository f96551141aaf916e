import {
  ChangeDetectionStrategy,
  Component,
  type EnvironmentInjector,
  inputBinding,
  input,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AbstractFormFieldComponent } from '../../src/app/_components/dyn-form/abstract-form-field.component';
import { DynForm } from '../../src/app/_model/dyn-form';
import { KEZObject } from '../../src/app/_model/kez-object';
import type { FormSession } from '../../src/app/_services/dyn-forms/form-session';
import { FormSessions } from '../../src/app/_services/dyn-forms/form-sessions';
import { whenReady } from './goods.page';
import { opening } from './opening.page';

const DAYS = ['mo', 'di', 'mi', 'do', 'fr', 'sa', 'so'];
const FIELD = `<field type="manualweeklytimeaccountings" name="sysarweek" colNames="${DAYS.join()}" colLabels="${DAYS.join()}"
  cellFieldNames="hours,breaks,bonus,remark" cellFieldTypes="number,number,number,text"
  cellFieldLabels="Hours,Breaks,Bonus,Remark" />`;

@Component({
  selector: 'app-week-page',
  template: `
    <ion-content>
      <div class="app-column app-form">
        @for (field of session().fields; track field) {
          <app-abstract-form-field
            [formField]="field"
            [formGroup]="session().group"
            [dynFormState]="session().state"
          />
        }
      </div>
    </ion-content>
  `,
  styles: ':host { display: block; height: 100vh; }',
  imports: [AbstractFormFieldComponent, IonContent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class WeekPage {
  readonly session = input.required<FormSession>();
}

/** Milliseconds until the first employees of a week are on the screen. */
export async function openWeek(injector: EnvironmentInjector, employees: number): Promise<number> {
  await whenReady(injector);
  const form = DynForm.fromDto({ id: 70, label: 'Week', name: 'Week', formdata: `<form>${FIELD}</form>` });
  const object = new KEZObject(1, undefined, 'Me', 'kez/Employee');
  const session = await injector.get(FormSessions).open({ form, targetRef: 'kez/Employee', object });
  const rows = Array.from({ length: employees }, (_, index) => ({
    kezid: index + 1,
    empid: index + 1,
    employee: `Employee ${index + 1}`,
    days: Object.fromEntries(DAYS.map((day) => [day, { hours: 8, breaks: 1, remark: '' }])),
  }));
  for (const field of session.fields) field.updateValue({ sysarweek: rows }, true);
  return opening(injector, WeekPage, [inputBinding('session', () => session)]);
}
