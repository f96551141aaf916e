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
import type { Values } from '../../src/app/_services/form-engine/controls/control-node';
import type { FormSession } from '../../src/app/_services/dyn-forms/form-session';
import { FormSessions } from '../../src/app/_services/dyn-forms/form-sessions';
import { opening } from './opening.page';

@Component({
  selector: 'app-form-page',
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
class FormPage {
  readonly session = input.required<FormSession>();
}

/** Milliseconds until the first rows of a form's field are on the screen. */
export async function openForm(
  injector: EnvironmentInjector,
  field: string,
  values: Values,
): Promise<number> {
  const form = DynForm.fromDto({ id: 70, label: 'Rows', name: 'Rows', formdata: `<form>${field}</form>` });
  const object = new KEZObject(1, undefined, 'Me', 'kez/Employee');
  const session = await injector.get(FormSessions).open({ form, targetRef: 'kez/Employee', object });
  for (const each of session.fields) each.updateValue(values, true);
  return opening(injector, FormPage, [inputBinding('session', () => session)]);
}
