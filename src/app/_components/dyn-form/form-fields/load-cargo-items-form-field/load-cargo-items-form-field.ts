import type { CargoItemType } from '../../../../_model/cargo-item-type';
import type { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import type { XmlElement } from '../../../../_util/functions/xml-element';

const COLUMNS: readonly DefaultColumn[] = [
  ['id', 'hidden', 'KEZId', 'right'],
  ['extid', 'label', 'ArtNr.', 'right'],
  ['label', 'label', 'Bezeichnuzng', 'left'],
  ['amtloaded', 'amtloaded', 'eingeladen'],
  ['unit', 'label', 'Einheit', 'left'],
  ['itemvalue', 'label', 'Preis', 'right'],
  ['taxcode', 'label', 'MwSt.', 'right'],
];

/** How many load carriers of each kind go onto the tour. */
export class LoadCargoItemsFormField extends RowsFormField {
  readonly columns = readColumns(this.element, COLUMNS);
  readonly inputs = ['amtloaded'];
  readonly showHeader = this.element.flag('showHeader', true);

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly types: CargoItemTypesService,
  ) {
    super(element, context);
  }

  protected override firstRows(): ControlGroup[] {
    return this.types.cargoItemTypes$.value.map((type) => this.generateCargoItemTypeGroup(type));
  }

  protected override furtherControls(): NamedControl[] {
    return handOver('formpi_loadcargoitems', this);
  }

  private generateCargoItemTypeGroup(cargoItemType: CargoItemType): ControlGroup {
    return new ControlGroup([
      ['kezid', new Control(cargoItemType.id.kezId)],
      ...this.columns.map(({ name, type }): NamedControl => [
        name,
        new Control<unknown>(type === 'amtloaded' ? null : (cargoItemType.getValueFromDatabag(name) ?? null)),
      ]),
    ]);
  }
}
