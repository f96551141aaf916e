import { convertStringBool } from '../_util/functions/convert-string-bool';
import { isUndefinedOrNull } from '../_util/functions/values';
import { DEFAULT_MASK_DEFINITIONS } from './default-mask-definitions';
import { FieldMask, FieldMasks } from './field-mask';

/** The server's masks: by the id of a view ("servicejobdetail"), then by field. */
export type MaskDefinitionData = Readonly<Record<string, FieldMasks>>;

/** The older names by which the server's masks may call an attribute. */
const JOB_ATTRIBUTES: ReadonlyMap<string, string> = new Map([
  ['label', 'name'],
  ['mail', 'validmail'],
  ['phonenumber', 'validphonenumber'],
  ['address', 'location'],
  ['equipment-extid', 'equipmentextid'],
  ['equipment-name', 'equipmentname'],
  ['equipment-side', 'equipmentinstallationsite'],
  ['equipment-type', 'equipmenttype'],
]);
const BRANCH_ATTRIBUTES: ReadonlyMap<string, string> = new Map([
  ['label', 'name'],
  ['address', 'location'],
  ['web', 'inetaddress'],
  ['phonenumber', 'phone'],
  ['contactperson', 'defaultperson'],
  ['contactpersonphonenumber', 'defaultpersonprimaryphone'],
  ['contactpersonmobilenumber', 'defaultpersonmobile'],
  ['contactpersonmail', 'defaultpersonemail'],
  ['contactpersonfax', 'defaultpersonfax'],
]);

/** Tells the views which fields to show, in which order and with which action. */
export class MaskDefinition {
  constructor(readonly data: MaskDefinitionData | undefined) {}

  /**
   * All fields of a view by attribute name. The server's mask decides which there are; the built-in one
   * completes their settings, and stands alone where the server has none.
   */
  getFieldMasks(maskid: string, objRef?: string, subtype?: string): FieldMasks | undefined {
    const defaults = findMask(DEFAULT_MASK_DEFINITIONS, maskid, subtype);
    const serverMask = findMask(this.data, maskid, subtype);
    if (!serverMask) return defaults;
    return Object.fromEntries(
      Object.entries(serverMask).map(([fieldIdentifier, mask]) => {
        const attribute = MaskDefinition.legacyMaskDefinitionToObjectAttributeMapper(objRef, fieldIdentifier);
        return [attribute, complete(mask, defaults?.[attribute])];
      }),
    );
  }

  /** Every field is visible where the server defines no mask, and only the named ones where it does. */
  isFieldIdentifierVisible(
    maskid: string,
    fieldIdentifier: string,
    objRef?: string,
    subtype?: string,
  ): boolean {
    const mask = this.findFieldMask(maskid, fieldIdentifier, objRef, subtype);
    return !mask || convertStringBool(mask.visible);
  }

  getFieldIdentifierOrder(
    maskid: string,
    fieldIdentifier: string,
    objRef?: string,
    subtype?: string,
  ): number | undefined {
    const mask = this.findFieldMask(maskid, fieldIdentifier, objRef, subtype);
    return isUndefinedOrNull(mask?.visible) ? undefined : mask?.order;
  }

  /** As the server set it, without the built-in settings: empty for a field that the server's mask lacks. */
  getFieldMask(maskid: string, fieldIdentifier: string, objRef?: string): FieldMask | undefined {
    const attribute = MaskDefinition.legacyMaskDefinitionToObjectAttributeMapper(objRef, fieldIdentifier);
    const mask = this.data?.[maskid];
    return mask && (mask[attribute] ?? {});
  }

  /** The fields of a view that are visible, in the order of the server. */
  arrange<T extends { identifier: string }>(maskid: string, fields: readonly T[], objRef?: string): T[] {
    const orderOf = ({ identifier }: T) =>
      Number(this.getFieldIdentifierOrder(maskid, identifier, objRef) ?? 0);
    return fields
      .filter(({ identifier }) => this.isFieldIdentifierVisible(maskid, identifier, objRef))
      .sort((a, b) => orderOf(a) - orderOf(b));
  }

  static legacyMaskDefinitionToObjectAttributeMapper(
    objRef: string | undefined,
    fieldIdentifier: string,
  ): string {
    switch (objRef) {
      case 'kez/ServiceJob':
        return MaskDefinition.legacyServiceJobMaskDefinitionToObjectAttributeMapper(fieldIdentifier);
      case 'kez/Branch':
        return MaskDefinition.legacyBranchMaskDefinitionToObjectAttributeMapper(fieldIdentifier);
      default:
        return fieldIdentifier;
    }
  }

  static legacyServiceJobMaskDefinitionToObjectAttributeMapper(fieldIdentifier: string): string {
    return JOB_ATTRIBUTES.get(fieldIdentifier) ?? fieldIdentifier;
  }

  static legacyBranchMaskDefinitionToObjectAttributeMapper(fieldIdentifier: string): string {
    return BRANCH_ATTRIBUTES.get(fieldIdentifier) ?? fieldIdentifier;
  }

  private findFieldMask(
    maskid: string,
    fieldIdentifier: string,
    objRef?: string,
    subtype?: string,
  ): FieldMask | undefined {
    return (
      (subtype ? this.getFieldMask(`${maskid}_${subtype}`, fieldIdentifier, objRef) : undefined) ??
      this.getFieldMask(maskid, fieldIdentifier, objRef)
    );
  }
}

function findMask(
  masks: MaskDefinitionData | undefined,
  maskid: string,
  subtype: string | undefined,
): FieldMasks | undefined {
  return (subtype ? masks?.[`${maskid}_${subtype}`] : undefined) ?? masks?.[maskid];
}

/** Into a copy: the lookups of single fields must go on seeing what the server set. */
function complete(mask: FieldMask, defaults: FieldMask = {}): FieldMask {
  return {
    ...mask,
    order: mask.order ?? defaults.order,
    appremapping: defaults.appremapping ?? mask.appremapping,
    labelremapping: defaults.labelremapping ?? mask.labelremapping,
    customaction: mask.customaction || defaults.customaction,
    needstranslation: defaults.needstranslation ?? mask.needstranslation,
    istimestamp: defaults.istimestamp ?? mask.istimestamp,
  };
}
