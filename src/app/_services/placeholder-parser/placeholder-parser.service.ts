import type { KEZObject } from '../../_model/kez-object';
import type { MenuEntry } from '../../_model/menu-entry';

/** Resolves the placeholders that server-defined texts hold in place of fixed values. */
export abstract class PlaceholderParserService {
  /**
   * The value of a placeholder such as "#curDate" at this moment. Other texts name a property of the object, or stand
   * for themselves. A placeholder without a value gives the empty text or nothing; callers rely on which.
   */
  abstract parseValue(value: unknown, object?: KEZObject): unknown;

  /** The parameters of the entry's label by their keys. */
  abstract parseMenuParams(entry: MenuEntry): Record<string, unknown>;

  /** The attribute of an object of the working state, given as "servicejob.label"; empty when there is none. */
  abstract getObjectInfo(path: string): unknown;
}
