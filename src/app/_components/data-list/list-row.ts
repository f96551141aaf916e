import type { DataListGroup, DataListItem } from '../../_model/data-list-item';
import { isDict, toText } from '../../_util/functions/values';

export type TranslateKey = (key: string) => string;

/** The texts that a row was made from. Screens change their items in place, so they are compared with them. */
type Source = readonly [unknown, unknown, unknown, unknown, unknown];

const sourceOf = (item: DataListItem): Source => [
  item.title,
  item.subtitle,
  item.text,
  item.note,
  item.keywords,
];

/** What the list keeps of an item for as long as the item is shown, also when the screen hands it over anew. */
export class ListRow {
  private static count = 0;

  /** Stays with the object that the row stands for. */
  readonly key = ListRow.count++;
  title = '';
  subtitle = '';
  text = '';
  private source: Source;
  private lowerCase: string | undefined;
  /** By which new items find their rows again; worked out when such come. */
  identity: string | undefined;

  constructor(
    public item: DataListItem,
    public group: DataListGroup,
    translate: TranslateKey,
  ) {
    this.source = sourceOf(item);
    this.translate(translate);
  }

  update(item: DataListItem, group: DataListGroup, translate: TranslateKey): void {
    const isSame = this.hasTextsOf(item) && !isTranslated(item);
    this.item = item;
    this.group = group;
    if (isSame) return;
    this.source = sourceOf(item);
    this.translate(translate);
  }

  private translate(translate: TranslateKey): void {
    const { title, titleTranslate, subtitle, subtitleTranslate, text, textTranslate } = this.item;
    this.title = toText(title && titleTranslate ? translate(title) : title);
    this.subtitle = toText(subtitle && subtitleTranslate ? translate(subtitle) : subtitle);
    this.text = toText(text && textTranslate ? translate(text) : text);
    this.lowerCase = undefined;
  }

  hasTextsOf(item: DataListItem): boolean {
    const { source } = this;
    return (
      source[0] === item.title &&
      source[1] === item.subtitle &&
      source[2] === item.text &&
      source[3] === item.note &&
      source[4] === item.keywords
    );
  }

  /** `term` in lower case. */
  matches(term: string): boolean {
    if (!term || this.item.alwaysShowInFilter) return true;
    return this.prepareSearch().includes(term);
  }

  get isReadyForSearch(): boolean {
    return this.lowerCase !== undefined;
  }

  prepareSearch(): string {
    return (this.lowerCase ??= this.searchable.toLocaleLowerCase());
  }

  containsOneOf(values: readonly string[]): boolean {
    const { searchable } = this;
    return values.some((value) => searchable.includes(value));
  }

  /** No search term has a line break, so none is found across two lines. */
  private get searchable(): string {
    return `${this.title}\n${this.subtitle}\n${this.text}\n${this.item.keywords ?? ''}`;
  }
}

/** All rows, in the order of the screen and in the one that the user gave them by dragging. */
export interface Rows {
  base: readonly ListRow[];
  ordered: readonly ListRow[];
}

export const NO_ROWS: Rows = { base: [], ordered: [] };

/**
 * Makes rows of new items. Rows of known objects are kept, so that they stay in their place on the screen; a dragged
 * order lasts until a text changes.
 */
export function arrange(groups: readonly DataListGroup[], before: Rows, translate: TranslateKey): Rows {
  const isSameTexts = hasSameTexts(groups, before.base);
  const known = knownRows(before.base);
  const keys = new Map<string, number>();
  const base: ListRow[] = [];
  for (const group of groups)
    for (const item of group.items) {
      // Most lists are only ever opened: then nobody needs to know which object is which.
      const identity = known && uniqueKey(item, keys);
      const row = identity === undefined ? undefined : known?.get(identity);
      if (row) row.update(item, group, translate);
      const placed = row ?? new ListRow(item, group, translate);
      placed.identity = identity;
      base.push(placed);
    }
  if (!isSameTexts) return { base, ordered: base };
  // The items may stand for other objects than before, whose places they take.
  const places = new Map(before.base.map((row, index) => [row, index]));
  return { base, ordered: before.ordered.flatMap((row) => base[places.get(row) ?? -1] ?? []) };
}

function knownRows(rows: readonly ListRow[]): ReadonlyMap<string, ListRow> | undefined {
  if (!rows.length) return undefined;
  const keys = new Map<string, number>();
  return new Map(rows.map((row) => [(row.identity ??= uniqueKey(row.item, keys)), row]));
}

/** Whether the screen has changed its groups in place since the rows were made. */
export function isUpToDate(groups: readonly DataListGroup[], { base }: Rows): boolean {
  let index = 0;
  for (const group of groups)
    for (const item of group.items) {
      const row = base[index++];
      if (row?.item !== item || !row.hasTextsOf(item)) return false;
    }
  return index === base.length;
}

function hasSameTexts(groups: readonly DataListGroup[], base: readonly ListRow[]): boolean {
  let index = 0;
  for (const group of groups)
    for (const item of group.items) {
      const row = base[index++];
      if (!row?.hasTextsOf(item) || row.group.title !== group.title) return false;
    }
  return index === base.length;
}

function isTranslated({ titleTranslate, subtitleTranslate, textTranslate }: DataListItem): boolean {
  return !!(titleTranslate || subtitleTranslate || textTranslate);
}

function uniqueKey({ id, title }: DataListItem, keys: Map<string, number>): string {
  const key = keyOf(id) ?? toText(title);
  const count = keys.get(key) ?? 0;
  keys.set(key, count + 1);
  return count ? `${key}#${count}` : key;
}

/** Lists are built anew from new objects all the time: the same server object has the same key. */
function keyOf(id: unknown): string | undefined {
  if (!isDict(id)) return id === undefined || id === null ? undefined : toText(id);
  const { kezId, secondaryId, objRef } = isDict(id['id']) ? id['id'] : id;
  return kezId || secondaryId ? `${toText(objRef)}/${toText(kezId)}/${toText(secondaryId)}` : undefined;
}
