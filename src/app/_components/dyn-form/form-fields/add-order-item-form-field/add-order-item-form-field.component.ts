/*
 * Shows the articles added to an order and feeds them from two sources, the picker inside the
 * catalogue rows and the scanner. Both hand a material and the first reason on offer to the model,
 * which makes or counts the row; the view writes no amounts itself. The child reports whether a
 * search is under way, and a scan is let through only then. How cells look and react comes from
 * the column rules, where the reason and article info columns are laid over the usual input cells.
 */
import { ChangeDetectionStrategy, Component, computed, inject, viewChild } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Material } from '../../../../_model/material';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { instantText } from '../../../../_services/texts/texts';
import { choiceCell, Choices, writeCompanions } from '../../rows/choices';
import { ColumnCells, ColumnRules } from '../../rows/column-rules';
import { MaterialInfoPopover } from '../../rows/material-info-popover';
import { ScannedArticle, ScannedRowsView } from '../../rows/scanned-rows-view';
import { MaterialSuggestions } from '../../rows/suggestions-of';
import type { TableRules } from '../../rows/table-rules';
import { CatalogueRowsComponent, injectBin, inputCells } from '../catalogue/catalogue-rows.component';
import type { AddOrderItemFormField } from './add-order-item-form-field';

const NO_REASON = 'COMPONENT.MATERIAL-ACCOUNTING-FORM-FIELD.SELECT-OPTION.NONE';

@Component({
  selector: 'app-add-order-item-form-field',
  template: `
    @if (isPreview()) {
      <div>Preview</div>
    } @else {
      <app-catalogue-rows
        texts="COMPONENT.ADD-ORDER-ITEM-FORM-FIELD"
        [style.margin-top.px]="formField().topMargin"
        [field]="formField()"
        [rules]="rules()"
        [isOpen]="isOpen()"
        [showValidationErrors]="showValidationErrors()"
        [data]="data"
        (picked)="addMaterial($event)"
        (isSearching)="isSearching = $event"
      />
    }
  `,
  imports: [CatalogueRowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddOrderItemFormFieldComponent extends ScannedRowsView<AddOrderItemFormField> {
  protected readonly table = viewChild(CatalogueRowsComponent);
  /**
   * Built anew when the columns or the state of the form change, because `cells` reads `isOpen`: a
   * form that closes swaps its reason choice for plain text.
   */
  protected readonly rules = computed((): TableRules =>
    Object.assign(new ColumnRules(this.formField().columns, this.cells(), [this.bin]), {
      look: (row: ControlGroup) => (this.wasLastScannedItem(row) ? 'scanned' : ''),
    } as const),
  );
  protected readonly data = inject(MaterialSuggestions).offer(this.formField, 'described');
  /** Only then do scanned articles belong here: elsewhere in the form they are counted as delivered. */
  protected isSearching = false;
  private readonly articles = inject(MaterialInfoPopover);
  private readonly choices = inject(Choices);
  private readonly translate = inject(TranslateService);
  private readonly bin = injectBin(this.formField, 'COMPONENT.MATERIAL-FORM-FIELD', 'material');
  /**
   * Called twice by its readers: the outer signal follows the field's reason type, the inner one
   * gives the reasons of that type.
   */
  private readonly reasons = computed(() => this.choices.reasonsOf(this.formField().reasonType));

  /**
   * A pick without a material is ignored. With no reasons on offer the second argument is
   * undefined, and the model then fills the reason columns from the material.
   */
  protected addMaterial(material: Material | undefined): void {
    if (material) this.formField().addPicked(material, this.reasons()()[0]);
  }

  /**
   * Outside a search the answer is false without asking the base class, so this scan changes no
   * row here.
   */
  protected override async customEventTriggered(
    ...scan: Parameters<ScannedRowsView<AddOrderItemFormField>['customEventTriggered']>
  ): Promise<boolean> {
    return this.isSearching && super.customEventTriggered(...scan);
  }

  /**
   * Looks only among the suggestions on offer. An article that is not one of them gives undefined
   * and no row.
   */
  protected take(article: ScannedArticle): ControlGroup | undefined {
    const found = this.data().find(({ object }) => object.isIdentifiedBy(article));
    return found && this.formField().countMaterial(found.object, this.reasons()()[0]);
  }

  protected override rowsForTexts(): readonly ControlGroup[] {
    return this.formField().rows;
  }

  private cells(): Record<string, ColumnCells> {
    const selectreason: ColumnCells = this.isOpen()
      ? {
          kind: 'choice',
          view: (row, { name }) =>
            choiceCell(this.reasons()(), row.valueAt(name), { none: instantText(this.translate, NO_REASON) }),
          // Keeps the hidden label in step with the chosen reason. The column is found by its type
          // because its name is up to the definition; without such a column `label` is undefined.
          committed: (row, { name }) => {
            const label = this.formField().columns.find(({ type }) => type === 'hiddenreasonlabel')?.name;
            writeCompanions(row, { value: row.valueAt(name), from: this.reasons()() }, { label });
          },
        }
      : {
          kind: 'text',
          view: (row, { name }) => ({ kind: 'text', text: this.choices.reasonForId(row.valueAt(name)) }),
        };
    const popovermaterialinfo: ColumnCells = {
      kind: 'info',
      view: (row) => this.articles.view(row),
      tapped: (row, _column, event) => void this.articles.open(row, event),
    };
    // The order matters: the two cells named last replace input cells of the same type.
    return { ...inputCells(this.formField()), selectreason, popovermaterialinfo };
  }
}
