import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { OnScreenKeyboard } from '../../../../_platform/keyboard/on-screen-keyboard';
import { AlertService } from '../../../../_services/alert/alert.service';
import { LoggingService } from '../../../../_services/logging/logging.service';
import { loadedText } from '../../../../_services/texts/texts';
import { isValueSet } from '../../../../_util/functions/values';
import { KezIcon } from '../../../kez-icon/kez-icon.component';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { FormFieldView } from '../../form-field-view';
import { FieldLabelComponent } from '../../parts/field-label.component';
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

  private readonly translate = inject(TranslateService);
  private readonly alertService = inject(AlertService);

  constructor() {
    super();
    const logger = inject(LoggingService);
    inject(OnScreenKeyboard)
      .showAccessoryBar()
      .catch((error: unknown) => logger.warn('TableFormFieldComponent', '- no bar at the keyboard', error));
  }

  protected async delete(row: ControlGroup): Promise<void> {
    const title = await loadedText(this.translate, `${QUESTION}.TITLE`);
    const message = await loadedText(this.translate, `${QUESTION}.MESSAGE`);
    await this.alertService.showAlert(title, undefined, message, title, () =>
      this.formField().deleteRow(this.formField().rows.indexOf(row)),
    );
  }

  private showPreviewRow(row: ControlGroup): boolean {
    return this.formField().columns.every(
      ({ name, requiredForPreview }) => !requiredForPreview || isValueSet(row.valueAt(name)),
    );
  }
}
