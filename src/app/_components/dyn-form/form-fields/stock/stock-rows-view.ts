/*
 * Connects a field of stock goods with the scanning view it extends. An article handed to the view
 * goes on to the field, which counts it and gives back its row, or nothing; the view itself keeps
 * no counts.
 */
import { Directive, inject, viewChild } from '@angular/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { MaterialInfoPopover } from '../../rows/material-info-popover';
import { RowsComponent } from '../../rows/rows.component';
import { ScannedArticle, ScannedRowsView } from '../../rows/scanned-rows-view';
import type { StockRowsFormField } from './stock-rows-form-field';

/** Base of the views that show goods in the vehicle. */
@Directive()
export abstract class StockRowsView<F extends StockRowsFormField> extends ScannedRowsView<F> {
  readonly articles = inject(MaterialInfoPopover);
  protected readonly table = viewChild(RowsComponent);

  protected take(article: ScannedArticle): ControlGroup | undefined {
    return this.formField().itemWithGtinScanned(article);
  }
}
