/*
 * Keeps one row for each added article, filled from the material, the chosen reason and the fixed
 * texts of the columns. A picked material becomes a row by way of `firstValues`, `firstValue` and
 * `row`, while a scanned one first looks for a row to count up. Stored values are taken only into
 * an empty list. Whether the articles are alternatives is written into the rows and also handed
 * over for the field as a whole.
 */
import { signal } from '@angular/core';
import type { KEZObject } from '../../../../_model/kez-object';
import type { Material } from '../../../../_model/material';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Column, DefaultColumn, plainTextOf } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { toAmount } from '../../../../_util/functions/to-amount';
import { toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { Choice } from '../../rows/table-rules';
import { CatalogueRowsFormField } from '../catalogue/catalogue-rows-form-field';

/**
 * `countMaterial` finds its row by `matid` and counts in `amtord`, so scans rely on these two
 * names.
 */
const COLUMNS: readonly DefaultColumn[] = [
  ['matid', 'hidden', 'ArtikelNr'],
  ['material', 'readonly', 'Artikel', 'left'],
  ['amtord', 'number', 'Menge', 'right'],
  ['price', 'number', 'Preis', 'right'],
];

/** Articles that a customer takes beside those ordered. Each row becomes an order item of the tour. */
export class AddOrderItemFormField extends CatalogueRowsFormField {
  readonly restrictToGroupId = this.element.attribute('restrictToGroupId');
  readonly reasonType = this.element.attribute('reasonType') ?? 'orderitemmanipulation';
  readonly lastScannedItemId = signal<unknown>(undefined);
  protected override readonly furtherNames = ['kezid', 'posidx'];
  private readonly isAlternativeArticle = this.element.flag('isAlternativeArticle');

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context, COLUMNS);
  }

  /** Gives the row that has one more of the article now. */
  countMaterial(material: Material, reason: Choice | undefined): ControlGroup | undefined {
    // Ids are compared as text, so a number and a string with the same digits match. Of several
    // rows for one article the last is counted.
    const present = this.rows.findLast((row) => toText(row.valueAt('matid')) === toText(material.id.kezId));
    // Adds a row only if none is present. The first scan sets 1, the next ones make it 2 and 3; an
    // amount that cannot be read counts as 0 and becomes 1. A present row without an amount
    // control gives undefined.
    const amount = (present ?? this.addPicked(material, reason)).get('amtord');
    if (!present) amount?.patch(1);
    else if (amount) amount.patch((toAmount(amount.raw()) ?? 0) + 1);
    else return undefined;
    // A new row is read from the end of the list, which relies on `addPicked` appending it.
    return present ?? this.rows.at(-1);
  }

  /** Rows are taken once, and never beside a default. */
  override updateValue(values: Values, restored: boolean): void {
    if (!this.defValue && !this.rows.length) super.updateValue(values, restored);
  }

  protected override firstValues(material?: KEZObject, reason?: Choice): Values {
    // The base class's values come last and win if they hold the same name.
    return { isalternativearticle: this.isAlternativeArticle, ...super.firstValues(material, reason) };
  }

  /**
   * Without a reason, the two reason columns are looked up in the material by name like the
   * others; without a material that gives undefined.
   */
  protected override firstValue({ name, type }: Column, material?: KEZObject, reason?: Choice): unknown {
    if (reason && type === 'selectreason') return reason.value;
    if (reason && type === 'hiddenreasonlabel') return reason.label;
    return material?.getValueFromDatabag(name);
  }

  /**
   * The columns' own texts are spread last, so they replace stored values of the same name. Only
   * undefined is left out; an empty text still replaces.
   */
  protected override row(values: Values): ControlGroup {
    const texts = this.columns.flatMap((column) => {
      const text = plainTextOf(column);
      return text === undefined ? [] : [[column.name, text] as const];
    });
    return super.row({ ...values, ...Object.fromEntries(texts) });
  }

  protected override furtherControls(): NamedControl[] {
    return handOver('formpi_addorderitem', this, undefined, { isalternative: this.isAlternativeArticle });
  }
}
