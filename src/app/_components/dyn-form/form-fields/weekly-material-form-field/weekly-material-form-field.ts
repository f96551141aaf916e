/*
 * Models a week table with a row for each article and one amount for each day. Rows come from a
 * selected article, from stored values or from a data task, and WeekFormField builds their
 * controls with the methods overridden here. A data task brings only the articles, never the
 * amounts.
 */
import type { Material } from '../../../../_model/material';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { toText } from '../../../../_util/functions/values';
import { WeekFormField } from '../week/week-form-field';

/** How much of which article was used on each day. */
export class WeeklyMaterialFormField extends WeekFormField {
  override readonly texts = 'COMPONENT.WEEKLY-MATERIAL-FORM-FIELD';
  override readonly nameControl = 'material';
  readonly cellFieldLabel = this.element.attribute('cellFieldLabel') ?? 'Stunden';
  readonly cellFieldName = this.element.attribute('cellFieldName') ?? 'amount';
  /** Only articles of this group are offered. */
  readonly restrictToGroupId = this.element.attribute('restrictToGroupId');

  addMaterial({ id: { kezId }, label, unit }: Material): void {
    // No days are given, so the new row begins with an empty amount in each column.
    this.add({ kezid: kezId, matid: kezId, material: label, matunit: unit });
  }

  override describe(row: ControlGroup): string {
    return toText(row.valueAt('material'));
  }

  /** Of a data task only into an empty table. The rows of another form are not shown. */
  protected override takesRows(): boolean {
    // The base class remembers that rows were taken: deleting them all does not let the next
    // delivery in.
    return !this.isRef && !this.rows.length && super.takesRows();
  }

  protected override ownControls(row: Values): NamedControl[] {
    return ['matid', 'material', 'matunit'].map((name) => [name, new Control(valueIn(row, name))]);
  }

  protected override day(values: Values): NamedControl[] {
    const name = this.cellFieldName;
    // An empty text or a 0 becomes null, so the input starts empty; a 5 stays 5.
    return [[name, new Control<unknown>(valueIn(values, name) || null)]];
  }

  protected override delivered(row: Values): Values {
    // Overrides the delivered days, so daysOf() makes empty ones.
    return { ...row, days: undefined };
  }
}
