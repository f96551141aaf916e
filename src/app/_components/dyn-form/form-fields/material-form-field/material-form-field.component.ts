import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Column } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { instantText } from '../../../../_services/texts/texts';
import { toText } from '../../../../_util/functions/values';
import { NLSTranslatePipe } from '../../../../_util/nls-translate.pipe';
import { choiceCell, writeCompanions } from '../../rows/choices';
import type { ColumnCells } from '../../rows/column-rules';
import { PhotoCells } from '../../rows/photo-cells';
import { MaterialSuggestions } from '../../rows/suggestions-of';
import type { CellView } from '../../rows/table-rules';
import { CatalogueRowsComponent, injectBin } from '../catalogue/catalogue-rows.component';
import { ReportedRowsView } from '../catalogue/reported-rows-view';
import type { MaterialFormField } from './material-form-field';

const TEXTS = 'COMPONENT.MATERIAL-FORM-FIELD';

@Component({
  selector: 'app-material-form-field',
  template: `
    @if (!isPreview() || formField().previewRows.length) {
      <app-catalogue-rows
        [field]="formField()"
        [rules]="rules()"
        [rows]="isPreview() ? formField().previewRows : undefined"
        [texts]="texts"
        [hasHeadings]="(!isPreview() || formField().showPreviewHeader) && formField().rows.length > 0"
        [isOpen]="isOpen()"
        [showValidationErrors]="showValidationErrors()"
        [data]="data"
        [isOffered]="formField().isOffered()"
        (picked)="addPicked($event)"
      />
      @if (formField().isRef && !formField().rows.length) {
        <small>{{ texts + '.NO-REF-DATA' | translate }}</small>
      }
    }
  `,
  imports: [CatalogueRowsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialFormFieldComponent extends ReportedRowsView<MaterialFormField> {
  protected readonly texts = TEXTS;
  protected readonly noEmployee = 'COMPONENT.MATERIAL-ACCOUNTING-FORM-FIELD.SELECT-OPTION.NONE';
  protected readonly bin = injectBin(this.formField, TEXTS, 'name');
  protected override readonly others: ColumnCells = {
    kind: 'text',
    view: (row, { name }) => ({
      kind: 'text',
      text: this.serverTexts.transform(row.valueAt(name), toText(row.valueAt('kezid')), 'kez/Material'),
    }),
  };
  protected readonly data = inject(MaterialSuggestions).offer(this.formField, 'sorted', (material) => {
    const { filterType } = this.formField();
    const only = { onlyinternal: false, onlyexternal: true }[filterType ?? ''];
    return only === undefined || only === material.isExternal;
  });
  private readonly serverTexts = new NLSTranslatePipe(this.translate);
  private readonly photos = new PhotoCells();
  private readonly reasons = computed(() => this.choices.reasonsOf(this.formField().reasonType));
  /** In the user's language; what is stored is not. */
  private readonly offeredReasons = computed(() =>
    this.reasons()().map((reason) => ({ ...reason, label: this.reasonText(reason.label, reason.value) })),
  );

  protected override cells(): Record<string, ColumnCells> {
    const photo: ColumnCells = {
      kind: 'photo',
      view: (row, column) => ({
        ...this.photoOf(row, column),
        isLocked: !row.valueAt(column.name) && row.valueAt('checked') === true,
      }),
      tapped: (row, { name }) => {
        const control = row.get(name);
        if (control instanceof Control) void this.photos.tapped(control, this.formField());
      },
    };
    const selectreason: ColumnCells = {
      kind: 'choice',
      view: (row, { name }) =>
        choiceCell(this.offeredReasons(), row.valueAt(name), {
          none: instantText(this.translate, `${TEXTS}.SELECT-OPTION.NONE`),
          placeholder: instantText(this.translate, `${TEXTS}.SELECT-OPTION.PLACEHOLDER`),
        }),
      committed: (row, { name }) => {
        const choice = { value: row.valueAt(name), from: this.reasons()() };
        writeCompanions(row, choice, { label: 'reasonlabel', code: 'reasoncode' });
      },
    };
    return { ...super.cells(), ...(this.isOpen() && { photo, selectreason }) };
  }

  protected override readOuts(): Record<string, ColumnCells> {
    return {
      ...super.readOuts(),
      photo: {
        kind: 'photo',
        view: (row, column) =>
          row.valueAt(column.name) ? this.photoOf(row, column) : { kind: 'text', text: '' },
      },
      selectreason: {
        kind: 'text',
        view: (row, { name }) => {
          const id = row.valueAt(name);
          return { kind: 'text', text: this.reasonText(this.choices.reasonForId(id), id) };
        },
      },
    };
  }

  private photoOf(row: ControlGroup, { name }: Column): CellView {
    return this.photos.view(row.valueAt(name));
  }

  private reasonText(label: string, id: unknown): string {
    return this.serverTexts.transform(label, toText(id), 'kez/Reason') ?? '';
  }
}
