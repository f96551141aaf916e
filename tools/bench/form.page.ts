/*
 * Measures how long a form takes to appear and how long a picture of it takes. openForm builds a
 * form around a single field, opens a session for it, fills in the values and lets opening mount
 * the page component; drawForm then works on the form that this left in the document, so it has to
 * come second. Both sides share one FormTables object, which lets drawForm switch the tables of a
 * page that is already mounted.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type EnvironmentInjector,
  inputBinding,
  input,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AbstractFormFieldComponent } from '../../src/app/_components/dyn-form/abstract-form-field.component';
import { FormTables } from '../../src/app/_components/dyn-form/rows/form-tables';
import { DynForm } from '../../src/app/_model/dyn-form';
import { KEZObject } from '../../src/app/_model/kez-object';
import type { Values } from '../../src/app/_services/form-engine/controls/control-node';
import type { FormSession } from '../../src/app/_services/dyn-forms/form-session';
import { FormSessions } from '../../src/app/_services/dyn-forms/form-sessions';
import { ImageService } from '../../src/app/_services/image/image.service';
import { timed } from './measures.page';
import { nextFrame, opening } from './opening.page';

const tables = new FormTables();

@Component({
  selector: 'app-form-page',
  template: `
    <ion-content>
      <div class="app-column app-form" [class.whole]="tables.areWhole()">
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
  providers: [{ provide: FormTables, useValue: tables }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class FormPage {
  protected readonly tables = tables;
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
  // Filled in before the page is mounted, so that this work stays out of the measured time.
  for (const each of session.fields) each.updateValue(values, true);
  // Each of the repeated mounts in opening gets the same session: only the component is built
  // anew.
  return opening(injector, FormPage, [inputBinding('session', () => session)]);
}

/** Milliseconds for the picture that goes with the open form. */
export async function drawForm(injector: EnvironmentInjector): Promise<number> {
  const form = document.querySelector<HTMLElement>('.app-form');
  if (!form) throw new Error('No form is open');
  const picture = await timed(async () => {
    tables.areWhole.set(true);
    // The signal takes effect when Angular renders, so the picture waits a frame for the whole
    // tables.
    await nextFrame();
    if (!(await injector.get(ImageService).getImageOfContainer(form))) throw new Error('There is no picture');
  });
  // The object outlives the page, so the next form would otherwise start with whole tables.
  tables.areWhole.set(false);
  return picture;
}
