/*
 * Turns an object and its field masks into rows ready for display. Names are gathered from the
 * object, filtered and sorted by their masks, and then each value becomes a text, a translation
 * key or a date.
 */
import { formatDate } from '@angular/common';
import type { FieldMask, FieldMasks } from '../../_model/field-mask';
import type { KEZObject } from '../../_model/kez-object';
import type { LoggingService } from '../../_services/logging/logging.service';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { isDict, isValueSet, toText } from '../../_util/functions/values';

const NO_VALUE = 'KEZOBJECT.LABELS.EMPTY';
const SCHEMES: Partial<Record<string, string>> = { ISMAIL: 'mailto:', ISPHONE: 'tel:' };

export interface DetailRow {
  labelKey: string;
  /** May hold markup of the server. */
  text: string;
  /** The text is the key of a translation. */
  isKey: boolean;
  /** Writes a mail or makes a call. */
  link?: string | undefined;
  opensMap: boolean;
}

/** The attributes that the masks show of an object, in their order. One that the object lacks has no row. */
export function detailRows(
  object: KEZObject,
  objRef: string,
  masks: FieldMasks,
  logger: Pick<LoggingService, 'warn'>,
): DetailRow[] {
  // A name found in both the databag and the object counts once.
  const names = new Set([...Object.keys(object.databag ?? {}), ...Object.keys(object)]);
  const shown = [...names].flatMap((name) => {
    const mask = Object.hasOwn(masks, name) ? masks[name] : undefined;
    return mask && convertStringBool(mask.visible) ? { name, mask, order: Number(mask.order ?? 0) } : [];
  });
  // The sort is stable, so names of equal order stay as they were gathered.
  shown.sort((a, b) => a.order - b.order);
  return shown.map(({ name, mask }) => {
    // The mask is found by the attribute's own name, but the value may be read under another one.
    const { text, isKey } = textOf(object.getValueFromDatabag(mask.appremapping || name), mask, logger);
    const scheme = SCHEMES[mask.customaction ?? ''];
    return {
      labelKey: `OBJECTS.${objRef}.${mask.labelremapping || name}`,
      text,
      isKey,
      link: scheme && !isKey ? scheme + text : undefined,
      opensMap: mask.customaction === 'OPENSMAP',
    };
  });
}

function textOf(
  value: unknown,
  mask: FieldMask,
  logger: Pick<LoggingService, 'warn'>,
): { text: string; isKey: boolean } {
  // A nested object is shown by its label: { id: 2, label: 'Basel' } gives "Basel".
  const text = toText(isDict(value) ? value['label'] : value);
  if (!isValueSet(text)) return { text: NO_VALUE, isKey: true };
  if (convertStringBool(mask.needstranslation)) return { text, isKey: true };
  return { text: convertStringBool(mask.istimestamp) ? dayOf(value, logger) : text, isKey: false };
}

function dayOf(value: unknown, logger: Pick<LoggingService, 'warn'>): string {
  try {
    return formatDate(typeof value === 'number' ? value : toText(value), 'dd.MM.yyyy', 'en');
  } catch (error) {
    // One unreadable date costs only its own text; the other rows are still shown.
    logger.warn('ObjectDetailComponent', 'error converting timestamp', error);
    return 'error';
  }
}
