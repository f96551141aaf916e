import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { isValueSet } from '../../../../_util/functions/values';
import { KezIcon } from '../../../kez-icon/kez-icon.component';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { FormFieldView } from '../../form-field-view';
import { showAccessoryBar } from '../../parts/accessory-bar';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { injectRowDeletion } from '../../rows/row-deletion';
import { RowTableComponent } from '../../rows/row-table.component';
import { TableFormField } from './table-form-field';

const QUESTION = 'COMPONENT.TABLE-FORM-FIELD.DELETE-ENTRY';

@Component({
  selector: 'app-table-form-field',
  templateUrl: './table-form-field.component.html',
  imports: [FieldLabelComponent, IonButton, KezIcon, RowTableComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TableFormFieldComponent extends FormFieldView<TableFormField> {
  protected override readonly isInvalid = computed(
    () => this.showValidationErrors() && !this.formField().tableControl.valid(),
  );
  protected readonly rows = computed(() => {
    const { rows } = this.formField();
    return this.isPreview() ? rows.filter((row) => this.showPreviewRow(row)) : rows;
  });
  protected readonly canDeleteRow = computed(() => {
    const { rows, rowTemplate } = this.formField();
    return !this.isReadOnly() && rowTemplate !== undefined && rows.length > rowTemplate.minElements;
  });
  protected readonly canNotAdd = computed(() => {
    const { rows, rowTemplate } = this.formField();
    return this.isReadOnly() || !rowTemplate || rows.length >= rowTemplate.maxElements;
  });

  private readonly askToDelete = injectRowDeletion();

  constructor() {
    super();
    showAccessoryBar();
  }

  protected async delete(row: ControlGroup): Promise<void> {
    await this.askToDelete({
      title: `${QUESTION}.TITLE`,
      message: `${QUESTION}.MESSAGE`,
      remove: () => this.formField().deleteRow(this.formField().rows.indexOf(row)),
    });
  }

  private showPreviewRow(row: ControlGroup): boolean {
    return this.formField().columns.every(
      ({ name, requiredForPreview }) => !requiredForPreview || isValueSet(row.valueAt(name)),
    );
  }
}
