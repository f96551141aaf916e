/*
 * Renders one control per field description and writes what is typed back into the shared job.
 * Typing replaces the model at once, while the committed event follows with the control's change
 * event, so a parent that reacts to it reads a job that already holds the text. The branch field
 * takes no typing; a press on it just asks the parent to open a selection.
 */
import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDown } from 'ionicons/icons';
import { toText } from '../../_util/functions/values';
import { FieldButtonComponent } from '../dyn-form/parts/field-button.component';
import type { EnteredServicejob, JobField } from './job-fields';

/** The fields in which the user describes a new job. */
@Component({
  selector: 'app-job-fields',
  template: `
    <div class="app-column app-form">
      @for (field of fields(); track field.identifier) {
        @let label = 'COMPONENT.SERVICEJOB-CREATE.' + field.label | translate;
        @if (field.control === 'lines') {
          <ion-textarea
            labelPlacement="stacked"
            [autoGrow]="true"
            [label]="label"
            [value]="textOf(field)"
            (ionInput)="enter(field, $event.detail.value)"
            (ionChange)="committed.emit()"
          />
        } @else if (field.control === 'branch') {
          <app-field-button
            [label]="label"
            [value]="textOf(field)"
            [icon]="chevronDown"
            (opened)="openBranchSelect.emit()"
          />
        } @else {
          <ion-input
            labelPlacement="stacked"
            [label]="label"
            [type]="field.control === 'number' ? 'number' : 'text'"
            [inputmode]="field.control === 'number' ? 'numeric' : 'text'"
            [readonly]="field.control === 'result'"
            [value]="textOf(field)"
            (ionInput)="enter(field, $event.detail.value)"
            (ionChange)="committed.emit()"
          />
        }
      }
    </div>
  `,
  imports: [FieldButtonComponent, IonInput, IonTextarea, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobFieldsComponent {
  readonly fields = input.required<readonly JobField[]>();
  readonly dto = model.required<EnteredServicejob>();
  /** The user has left a field that was changed. */
  readonly committed = output<void>();
  readonly openBranchSelect = output<void>();

  /**
   * The template can reach members of the class but not imports, so the icon needs one.
   */
  protected readonly chevronDown = chevronDown;

  protected textOf({ key }: JobField): string {
    return toText(this.dto()[key]);
  }

  protected enter({ key, control }: JobField, entered: unknown): void {
    const text = toText(entered);
    const value = control === 'number' ? Number(text) : text;
    // The text decides, not the value: '0' is kept as 0, while an emptied number field becomes
    // undefined instead of the 0 that Number('') would give. A new object is made so that the
    // signal notices the change.
    this.dto.update((dto) => ({ ...dto, [key]: text ? value : undefined }));
  }
}
