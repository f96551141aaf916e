import { map, Observable } from 'rxjs';
import { formatLabelString, objectResolver } from '../_util/functions/label-format';
import { isDict, isUndefinedOrNull, isValueSet, toText } from '../_util/functions/values';
import { DataListItem } from './data-list-item';
import { KEZObjectId } from './kez-object-id';
import { ColorSource, LabelFormatSettings, TextFormat } from './label-format-settings';

/** A complete server record, its members under the server's names. */
export type Databag = Record<string, unknown>;

/**
 * Base of every object that the server knows. An instance of this class itself is a reference from one record
 * to another: an id and a label, without a data bag.
 */
export class KEZObject {
  label: string;
  readonly labelFormatSettings: LabelFormatSettings | undefined;
  id: KEZObjectId;
  /** The record as received or stored, not a copy. */
  databag: Databag | undefined;

  constructor(
    kezId: number | undefined,
    secondaryId: number | undefined,
    label: string,
    objRef: string,
    labelFormatSettings?: LabelFormatSettings,
  ) {
    this.label = label;
    this.labelFormatSettings = labelFormatSettings;
    this.id = { kezId, secondaryId, objRef };
    this.databag = undefined;
  }

  /** Same type and same server id or same row id. Ids that went through a form or a request may be text. */
  static equals(id1: KEZObjectId | undefined | null, id2: KEZObjectId | undefined | null): boolean {
    if (!id1 || !id2) return !id1 && !id2;
    return (
      id1.objRef === id2.objRef &&
      (isSameNumber(id1.kezId, id2.kezId) || isSameNumber(id1.secondaryId, id2.secondaryId))
    );
  }

  /** Sorts every emitted list in place, so that its owner holds the objects in the order shown. */
  static convertToViewModel<T extends KEZObject>(
    objects: Observable<T[]>,
  ): { items: Observable<DataListItem[]> } {
    return {
      items: objects.pipe(map((list) => sortForDisplay(list).map((object) => object.toDataListItem()))),
    };
  }

  /** Whether the object exists only on this device. */
  isLocal(): boolean {
    return !this.id.kezId;
  }

  /** The one number that stands for the object: the server's id, or the row id of a local object. */
  getKezId(): number | undefined {
    return this.isLocal() ? this.id.secondaryId : this.id.kezId;
  }

  get displayLabel(): string {
    return this.render(this.labelFormatSettings?.primary) ?? this.label;
  }

  get displayColor(): string | undefined {
    return this.colorOf(this.labelFormatSettings?.primary);
  }

  get secondaryLabel(): string | undefined {
    return this.render(this.labelFormatSettings?.secondary);
  }

  get secondaryColor(): string | undefined {
    return this.colorOf(this.labelFormatSettings?.secondary);
  }

  get tertiaryLabel(): string | undefined {
    return this.render(this.labelFormatSettings?.tertiary);
  }

  get tertiaryColor(): string | undefined {
    return this.colorOf(this.labelFormatSettings?.tertiary);
  }

  get keywordsLabel(): string | undefined {
    return this.render(this.labelFormatSettings?.keywords, false);
  }

  get leftIcon(): string | undefined {
    const icon = this.labelFormatSettings?.icon;
    return icon?.dynamicIcon ? this.textFromDatabag(icon.dynamicIcon) : icon?.staticIcon;
  }

  get leftIconLibrary(): string | undefined {
    return this.labelFormatSettings?.icon?.library;
  }

  get leftIconSize(): string | undefined {
    return this.labelFormatSettings?.icon?.size;
  }

  get leftIconColor(): string | undefined {
    return this.colorOf(this.labelFormatSettings?.icon);
  }

  get groupingLabel(): string | undefined {
    const grouping = this.labelFormatSettings?.grouping;
    if (!grouping?.attribute) return undefined;
    return (grouping.prefix ?? '') + toText(this.getValueFromDatabag(grouping.attribute));
  }

  get sortingAttribute(): unknown {
    const attribute = this.labelFormatSettings?.sorting?.attribute;
    return attribute ? this.getValueFromDatabag(attribute) : this.displayLabel;
  }

  get sortingOrder(): 1 | -1 {
    const order = this.labelFormatSettings?.sorting?.order;
    return !order || order === 'ASC' ? 1 : -1;
  }

  /** Names an object to the server that has no server id yet. */
  getSecondaryKey(): string | undefined {
    return undefined;
  }

  /** The data-bag member, or the object's own property of that name when the data bag lacks it. */
  getValueFromDatabag(key: string): unknown {
    if (!this.databag) return undefined;
    const value = Object.hasOwn(this.databag, key) ? this.databag[key] : undefined;
    return value === undefined ? this.ownValue(key) : value;
  }

  setValueInDatabag(key: string, value: unknown): void {
    if (this.databag && key) this.databag[key] = value;
  }

  /** What a label shows under the key: the object's own property goes before the data bag unless it is empty. */
  getValueFromObject(key: string): unknown {
    if (key === 'id') return this.getKezId();
    const value = this.ownValue(key);
    if (isDict(value)) return value['label'] ?? '';
    return value || this.getValueFromDatabag(key);
  }

  /** The key of stored form data. Those of a tour stop belong to its jobs and ignore the additional key. */
  getDynFormDataKey(additionalDataKey?: string): string {
    return this.isTourStop()
      ? toText(this.getValueFromDatabag('sjidlist'))
      : toText(this.getKezId()) + (additionalDataKey ?? '');
  }

  /** The server files the forms of a tour stop under the stop's first branch. */
  getDynFormRemoteActionRef(): string {
    return this.isTourStop() ? 'kez/Branch' : this.id.objRef;
  }

  getDynFormRemoteActionId(): number | undefined {
    if (!this.isTourStop()) return this.id.kezId;
    const [firstBranch] = toText(this.getValueFromDatabag('branchidlist')).split('_');
    return firstBranch ? Number(firstBranch) : undefined;
  }

  /** Changes the object in memory; saving it is up to the caller. */
  updateObject(updateMap: ReadonlyMap<string, unknown> | undefined): void {
    updateMap?.forEach((value, key) => this.setValueInDatabag(key, value));
  }

  private isTourStop(): boolean {
    return this.id.objRef === 'kez/TourStop';
  }

  private ownValue(key: string): unknown {
    const value: unknown = Reflect.get(this, key);
    // A record may have a member that is called like a method.
    return typeof value === 'function' ? undefined : value;
  }

  private textFromDatabag(key: string): string | undefined {
    const value = this.getValueFromDatabag(key);
    return isUndefinedOrNull(value) ? undefined : toText(value);
  }

  private colorOf(source: ColorSource | undefined): string | undefined {
    return source?.dynamicColor ? this.textFromDatabag(source.dynamicColor) : source?.staticColor;
  }

  private render(format: TextFormat | undefined, replaceEmptyString = true): string | undefined {
    return (
      format && formatLabelString(format.value, format.databagKeys, this, objectResolver, replaceEmptyString)
    );
  }

  private toDataListItem(): DataListItem {
    return {
      id: this,
      title: this.displayLabel,
      titleTranslate: false,
      titleColor: this.displayColor,
      subtitle: this.secondaryLabel,
      subtitleTranslate: false,
      subtitleColor: this.secondaryColor,
      text: this.tertiaryLabel,
      textTranslate: false,
      textColor: this.tertiaryColor,
      leftIcon: this.leftIcon,
      leftIconLibrary: this.leftIconLibrary,
      leftIconSize: this.leftIconSize,
      leftIconColor: this.leftIconColor,
      startSlidingOptions: [],
      endSlidingOptions: [],
      rightIcon: 'chevron-forward',
      rightIconLibrary: 'ionicons',
      keywords: this.keywordsLabel,
    };
  }
}

const collator = new Intl.Collator();

/** Reads each sort key once: it may be a rendered label. */
function sortForDisplay<T extends KEZObject>(objects: T[]): T[] {
  const entries = objects.map((object) => ({
    object,
    key: toText(object.sortingAttribute),
    order: object.sortingOrder,
  }));
  entries.sort((a, b) => collator.compare(a.key, b.key) * a.order);
  entries.forEach(({ object }, index) => (objects[index] = object));
  return objects;
}

function isSameNumber(a: number | undefined, b: number | undefined): boolean {
  return isValueSet(a) && isValueSet(b) && Number(a) === Number(b);
}
