import { convertStringBool } from '../_util/functions/convert-string-bool';
import { isValueSet, toText } from '../_util/functions/values';
import { APP_PARAMETER_DEFAULTS } from './app-parameter-defaults';

/** The settings with which the server steers the app, each under its key, such as "kezmc.objectbased". */
export class AppParameter {
  [key: string]: unknown;

  /** Every member of the record replaces the built-in default, also one that is null. */
  constructor(record?: object) {
    Object.assign(this, APP_PARAMETER_DEFAULTS, record);
  }

  /** The default is the caller's, not the built-in one. */
  getBooleanParameter(key: string, defaultValue = false): boolean {
    return convertStringBool(this[key], defaultValue);
  }

  /** Nothing for an absent or empty value, and for one that is no number. */
  getNumberParameter(key: string): number | undefined {
    const value = this[key];
    const number = isValueSet(value) ? Number(toText(value)) : NaN;
    return Number.isNaN(number) ? undefined : number;
  }
}
