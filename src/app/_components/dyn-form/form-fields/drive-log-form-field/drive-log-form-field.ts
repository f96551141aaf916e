import { computed } from '@angular/core';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import { isArray, isDict } from '../../../../_util/functions/values';

/** What the data task brings, whatever the field is called. */
const REPLY = 'drivelog';

/** The drives, stops and breaks of a period, as the back end has them. */
export class DriveLogFormField extends RowsFormField {
  /** Instead of the names that the company gives its types of work. */
  readonly useGovernmentLabels = this.element.flag('useGovernmentLabels', true);
  readonly hideEndOfTrip = this.element.flag('hideEndOfTrip');
  readonly showKmOnTrip = this.element.flag('showKmOnTrip', true);
  readonly showPrivateKmOnTrip = this.element.flag('showPrivateKmOnTrip', true);
  readonly showPlaceInfo = this.element.flag('showPlaceInfo', true);

  readonly entries = computed(() => this.rows.map((row) => row.raw()));

  override updateValue(values: Values, _restored: boolean): void {
    const entries = valueIn(values, REPLY);
    if (isArray(entries))
      this.list.replace(entries.filter(isDict).map((entry) => this.generateDriveLogListEntryDetail(entry)));
  }

  protected override firstRows(): ControlGroup[] {
    return [];
  }

  /** "worktype" {id, label} becomes "worktypeid" and "worktypelabel". */
  private generateDriveLogListEntryDetail(entry: Values): ControlGroup {
    return new ControlGroup(
      Object.entries(entry).flatMap(([name, value]): NamedControl[] => {
        if (value !== null && typeof value !== 'object') return [[name, new Control(value || '')]];
        const parts = isDict(value) ? value : {};
        return ['id', 'label'].map((part) => [name + part, new Control(valueIn(parts, part) || '')]);
      }),
    );
  }
}
