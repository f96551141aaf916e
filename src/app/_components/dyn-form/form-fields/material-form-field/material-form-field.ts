import { computed } from '@angular/core';
import type { KEZObject } from '../../../../_model/kez-object';
import type { Material } from '../../../../_model/material';
import type { Column, DefaultColumn } from '../../../../_services/form-engine/column';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import type { Check } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { ImageSource, readImageSources } from '../../../../_services/image/image-source';
import type { MaterialsService } from '../../../../_services/materials/materials.service';
import { isValueSet, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { Choice } from '../../rows/table-rules';
import { ReportedRowsFormField } from '../catalogue/reported-rows-form-field';

const COLUMNS: readonly DefaultColumn[] = [
  ['empid', 'hidden', 'MitarbeiterNr'],
  ['employee', 'readonly', 'Mitarbeiter', 'left'],
  ['duration', 'number', 'Zeit', 'right'],
  ['comment', 'text', 'Bemerkung', 'left'],
  ['worktype', 'selectworktype', 'Tätigkeit'],
];

/** The articles that were used, returned or complained about. */
export class MaterialFormField extends ReportedRowsFormField {
  readonly restrictToGroupId = this.element.attribute('restrictToGroupId');
  readonly filterType = this.element.attribute('filterType');
  readonly reasonType = toText(this.element.value('reasonType') ?? 'reclamation');
  readonly imageSources: readonly ImageSource[];
  readonly allowEdit = this.element.flag('allowEdit');
  /** Whether the search still offers an article. */
  readonly isOffered = computed((): ((material: Material) => boolean) => {
    if (this.allowDuplicateEntries) return () => true;
    const present = new Set(this.rows.map((row) => toText(row.valueAt('matid'))));
    return ({ id }) => !present.has(toText(id.kezId));
  });
  protected override readonly furtherNames = ['kezid', 'reasonlabel', 'reasoncode'];
  private readonly allowDuplicateEntries = this.element.flag('allowDuplicateEntries', true);
  private readonly prefillIds = this.element.list('prefillIds').map(Number);
  private readonly requiredPhotoReasonIds: readonly unknown[] = this.element
    .list('requiredPhotoReasonIds')
    .map(Number);
  private readonly previewHideEmptyRows = this.element.flag('previewHideEmptyRows');
  private readonly previewRowNotEmptyIf = this.element.list('previewRowNotEmptyIf');

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly materials: MaterialsService,
  ) {
    super(element, context, COLUMNS);
    this.imageSources = readImageSources(element, [ImageSource.Camera, ImageSource.CameraRoll]);
  }

  /** Those of which something is entered, as far as the definition asks. */
  get previewRows(): readonly ControlGroup[] {
    if (!this.previewHideEmptyRows) return this.rows;
    const isFilled = (value: unknown) => isValueSet(value) && value !== false;
    return this.rows.filter((row) => this.previewRowNotEmptyIf.every((name) => isFilled(row.valueAt(name))));
  }

  override isRequiredAsDependentForm(): boolean {
    return this.rows.length > 0;
  }

  protected override firstRows(): ControlGroup[] {
    return this.prefillIds.flatMap((kezId) => {
      const material = this.materials.getMaterialById({ kezId, objRef: 'kez/Material' });
      return material ? this.row(this.firstValues(material)) : [];
    });
  }

  protected override row(values: Values): ControlGroup {
    const hasReason = this.columns.some(({ type }) => type === 'selectreason');
    return super.row(hasReason ? { reasonlabel: null, reasoncode: null, ...values } : values);
  }

  protected override firstValue(column: Column, material?: KEZObject, employee?: Choice): unknown {
    const isChosen = column.type === 'selectreason' || column.type === 'photo';
    return isChosen ? null : super.firstValue(column, material, employee);
  }

  protected override checksOf(column: Column): Check[] {
    const { index, name, type, required } = column;
    if (name === 'matid' || name === 'material') return [];
    const reason = this.columns.findIndex((each) => each.type === 'selectreason');
    const dependsOnReason = type === 'photo' && reason >= 0 && reason < index;
    return [
      ...this.fieldChecks(),
      ...(required ? [notEmpty] : []),
      ...(dependsOnReason ? [this.requiredByReason] : []),
    ];
  }

  /** By the reason's code, not its id. */
  private readonly requiredByReason: Check = (control) =>
    this.requiredPhotoReasonIds.includes(control.parent?.valueAt('reasoncode'))
      ? notEmpty(control)
      : undefined;
}
