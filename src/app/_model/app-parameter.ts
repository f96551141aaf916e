import { convertStringBool } from '../_util/functions/convert-string-bool';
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
}
