/*
 * Shows the weekly material field: a label, the week table and, while the field is open, a search
 * for articles. A selected article goes to the model, which adds the row. The rules made here tell
 * the table which input a day has, which unit belongs to it and how the row is named. They are
 * computed again when the field or its state changes.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Material } from '../../../../_model/material';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toText } from '../../../../_util/functions/values';
import { NLSTranslatePipe } from '../../../../_util/nls-translate.pipe';
import { KEZAutoCompleteComponent } from '../../../kezauto-complete/kezauto-complete.component';
import { FormFieldView } from '../../form-field-view';
import { showAccessoryBar } from '../../parts/accessory-bar';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { MaterialSuggestions } from '../../rows/suggestions-of';
import { cellRules, columnOf, WeekRules } from '../week/week-rules';
import { WeekTableComponent } from '../week/week-table.component';
import type { WeeklyMaterialFormField } from './weekly-material-form-field';

@Component({
  selector: 'app-weekly-material-form-field',
  template: `
    @let field = formField();
    <app-field-label [label]="label()" [size]="field.labelSize ?? '20'" />
    <app-week-table
      [field]="field"
      [rules]="rules()"
      [formGroup]="formGroup()"
      [isOpen]="isOpen()"
      [isPreview]="isPreview()"
      [showValidationErrors]="showValidationErrors()"
    />
    @if (isOpen()) {
      <app-kezauto-complete
        notFoundKey="COMPONENT.WEEKLY-MATERIAL-FORM-FIELD.NOT-FOUND"
        [data]="data"
        [minQueryLength]="field.minQueryLength"
        [debounceTime]="field.debounceTime"
        (selected)="addMaterial($event)"
      />
    }
  `,
  imports: [FieldLabelComponent, KEZAutoCompleteComponent, WeekTableComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WeeklyMaterialFormFieldComponent extends FormFieldView<WeeklyMaterialFormField> {
  private readonly texts = new NLSTranslatePipe(inject(TranslateService));

  protected readonly data = inject(MaterialSuggestions).offer(this.formField, 'translated');
  protected readonly rules = computed((): WeekRules => {
    const { cellFieldName, cellFieldLabel } = this.formField();
    // Called with the group of a day. Its parent is the `days` group, and the parent of that is
    // the row, which holds the unit. The optional steps cover a group without a row, such as the
    // empty one that dayOf() falls back to.
    const cell = cellRules((day) => {
      const row = day.parent?.parent;
      const unit = toText(row?.valueAt('matunit'));
      const kind = this.isOpen() ? 'number' : 'text';
      // Only a preview translates the unit; elsewhere it appears as stored in the row.
      return { kind, unit: this.isPreview() ? this.translated(unit, row?.valueAt('matid')) : unit };
    });
    // A single input for each day, and nothing below the name.
    return {
      blocks: [{ lines: [{ parts: [{ column: columnOf(cellFieldName, cellFieldLabel), rules: cell }] }] }],
      rowBlocks: [],
      // Translates only what is shown: the row keeps its stored name, which describe() uses.
      nameOf: (row: ControlGroup) => this.translated(row.valueAt('material'), row.valueAt('matid')),
    };
  });

  constructor() {
    super();
    showAccessoryBar();
  }

  protected addMaterial(material: Material): void {
    this.formField().addMaterial(material);
  }

  /**
   * The article's id tells the pipe whose text to translate. Where it yields nothing, the text is
   * empty.
   */
  private translated(text: unknown, materialId: unknown): string {
    return this.texts.transform(text, toText(materialId), 'kez/Material') ?? '';
  }
}
