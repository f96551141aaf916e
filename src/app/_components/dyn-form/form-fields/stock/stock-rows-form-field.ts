import { signal } from '@angular/core';
import type { Column } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import type { ScannedArticle } from '../../rows/scanned-rows-view';

/** Goods in the vehicle, of which the user says something row by row. */
export abstract class StockRowsFormField extends RowsFormField {
  abstract readonly columns: readonly Column[];
  abstract readonly showHeader: boolean;
  /** The last column of which a tap checks the row. */
  abstract readonly multipleFieldsForCheck: number;
  readonly lightColorForCheckedRows: boolean = false;
  readonly disableForCheckedRows: boolean = false;
  readonly lastScannedItemId = signal<unknown>(undefined);

  /** Counts an article and gives its row. Nothing when no row wants it. */
  abstract itemWithGtinScanned(article: ScannedArticle): ControlGroup | undefined;
}
