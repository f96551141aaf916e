/*
 * Draws the repetitions of a group and decides which of them are unfolded, for both forms of the
 * group. What it shows is derived from the field through signals, while the model itself adds,
 * removes and restores. In the second form an effect also hands the form's shared state down to
 * each repetition; nothing here carries it back up.
 */
import { ChangeDetectionStrategy, Component, computed, effect, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { add, chevronDown, chevronUp, remove } from 'ionicons/icons';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { LegacyDynamicElementsLabelPipe } from '../../../../_util/legacy-dynamic-elements-label.pipe';
import { AbstractFormFieldComponent } from '../../abstract-form-field.component';
import { drawStepwise } from '../../draw-stepwise';
import { FormFieldView } from '../../form-field-view';
import { DynamicElementsFormField } from './dynamic-elements-form-field';
import type { Repetition } from './repetition';
import { TextSizeDirective } from '../../parts/text-size.directive';

/** Serves both forms of the repeating group. */
@Component({
  selector: 'app-dynamic-elements-form-field',
  templateUrl: './dynamic-elements-form-field.component.html',
  styleUrl: './dynamic-elements-form-field.component.css',
  imports: [
    AbstractFormFieldComponent,
    FormLabelPipe,
    IonButton,
    IonIcon,
    LegacyDynamicElementsLabelPipe,
    TextSizeDirective,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DynamicElementsFormFieldComponent extends FormFieldView<DynamicElementsFormField> {
  protected readonly repetitions = drawStepwise(computed(() => this.formField().repetitions));
  /**
   * In the preview the first form cannot be folded, so everything in it is open there; the second
   * form can.
   */
  protected readonly isCollapsible = computed(() => {
    const { collapsible, isSecondForm } = this.formField();
    return collapsible && (isSecondForm || !this.isPreview());
  });

  constructor() {
    super();
    addIcons({ add, chevronDown, chevronUp, remove });
    // A repetition that is added later begins without it.
    effect(() => {
      // The only tracked read, so the effect runs again when the shared state changes, not when
      // the field or its repetitions do.
      const shared = this.dynFormState().all();
      const field = untracked(this.formField);
      if (field.isSecondForm)
        untracked(() => field.repetitions.forEach(({ state }) => state.takeOver(shared)));
    });
  }

  /**
   * The first form creates its repetitions with `collapsed` set to true, so the flag must not
   * count where nothing can be unfolded.
   */
  protected isUnfolded({ collapsed }: Repetition): boolean {
    return !this.isCollapsible() || !collapsed.value;
  }

  /** What lacks an answer may be folded away. */
  protected isIncomplete(repetition: Repetition): boolean {
    return this.showValidationErrors() && !repetition.valid();
  }

  /**
   * In a collapsible second form this control is one of the repetition's values, so folding
   * changes what is stored.
   */
  protected toggleGroup({ collapsed }: Repetition): void {
    collapsed.set(!collapsed.value);
  }
}
