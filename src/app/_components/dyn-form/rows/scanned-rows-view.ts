import { Directive, ElementRef, inject, Signal, WritableSignal } from '@angular/core';
import { BarcodeApplicationIdentifier } from '../../../_services/barcode-parser/barcode-info';
import type { KEZEvent } from '../../../_services/event/kez-event';
import type { AbstractFormField } from '../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { ScanActionParamKeys } from '../../../_services/form-engine/scan-config';
import { isValueSet, toText } from '../../../_util/functions/values';
import { ScanAction, ScanConfigAwareFormFieldComponent } from '../scan-config-aware-form-field.component';

/** Of a field whose rows take codes. */
export interface ScannedRows {
  /** Names the row that took the last code, as long as no other code came. Outlives the view. */
  readonly lastScannedItemId: WritableSignal<unknown>;
}

/** An article that was scanned. */
export interface ScannedArticle {
  /** Without leading zeros. */
  gtin: string;
  syscode: string;
  /** The net weight, when the code tells it. */
  kilos: number | undefined;
}

type Scan = Parameters<ScanAction>;

/** Base of the views whose rows count articles and take further texts by scanning. */
@Directive()
export abstract class ScannedRowsView<
  F extends AbstractFormField & ScannedRows,
> extends ScanConfigAwareFormFieldComponent<F> {
  /** The controls that hold a row's id, the most telling one first. */
  protected readonly idNames: readonly string[] = ['matid'];
  /** The row scanned last keeps its mark when no row wants an article. */
  protected readonly keepsMark: boolean = false;
  protected abstract readonly table: Signal<{ reveal(row: ControlGroup): Promise<void> } | undefined>;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Gives the row that took the article. */
  protected abstract take(article: ScannedArticle): ControlGroup | undefined;

  /** Those into which a scan may write a text after their article was scanned. */
  protected rowsForTexts(): readonly ControlGroup[] {
    return [];
  }

  /** Also when something covers the form, such as the summary that a customer signs, it must not change. */
  override async processEvent(event: KEZEvent): Promise<boolean> {
    return this.isOpen() && !this.element.closest('[aria-hidden=true]') && super.processEvent(event);
  }

  wasLastScannedItem(row: ControlGroup): boolean {
    const id = this.formField().lastScannedItemId();
    return isValueSet(id) && this.idNames.some((name) => toText(row.valueAt(name)) === toText(id));
  }

  protected async customEventTriggered(...[, { elements, syscode }]: Scan): Promise<boolean> {
    const read = (wanted: BarcodeApplicationIdentifier) =>
      this.barcodeParser.getBarcodeElementForAI(elements, wanted)?.value;
    const gtin = read(BarcodeApplicationIdentifier.GTIN);
    const kilos = read(BarcodeApplicationIdentifier.NET_WEIGHT);
    const row =
      gtin === undefined
        ? undefined
        : this.take({ gtin: gtin.replace(/^0+/, ''), syscode, kilos: kilos ? Number(kilos) : undefined });
    if (row) {
      const ids = this.idNames.map((name) => row.valueAt(name));
      this.formField().lastScannedItemId.set(ids.find(isValueSet));
      void this.table()?.reveal(row);
    } else if (gtin === undefined || !this.keepsMark) this.forget();
    return row !== undefined;
  }

  protected async updateEventTriggered(...[text, , config]: Scan): Promise<boolean> {
    return this.write(config, () => text);
  }

  protected async appendEventTriggered(...[text, , config]: Scan): Promise<boolean> {
    return this.write(config, (present) => toText(present) + text);
  }

  protected async notifyProcessedEventByOtherListenerTriggerd(): Promise<void> {
    this.forget();
  }

  private write({ actionParams }: Scan[2], change: (present: unknown) => string): boolean {
    const name = actionParams?.get(ScanActionParamKeys.FIELDNAME);
    const control = this.rowsForTexts()
      .find((row) => this.wasLastScannedItem(row))
      ?.get(name ?? '');
    if (!(control instanceof Control)) return false;
    control.set(change(control.value));
    return true;
  }

  private forget(): void {
    this.formField().lastScannedItemId.set(undefined);
  }
}
