/*
 * Draws the separator as one div whose margins, height and colour are read from the field; an
 * invisible one keeps only its margins.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { FormFieldView } from '../../form-field-view';
import { SeparatorFormField } from './separator-form-field';

@Component({
  selector: 'app-separator-form-field',
  template: `
    <div
      [style.margin-top.px]="formField().space.above * scale()"
      [style.margin-bottom.px]="formField().space.below * scale()"
      [style.height.px]="formField().visible ? 3 : 0"
      [style.background]="formField().visible ? 'var(--ion-color-' + formField().color + ')' : undefined"
    ></div>
  `,
  // Margins must not run into those of the neighbours.
  styles: ':host { display: flow-root; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeparatorFormFieldComponent extends FormFieldView<SeparatorFormField> {
  /**
   * A preview takes a quarter of the margins, so 16 px become 4; the bar itself stays 3 px high.
   */
  protected readonly scale = computed(() => (this.isPreview() ? 0.25 : 1));
}
