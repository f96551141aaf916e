import { fromJson } from '../../../_util/functions/from-json';
import { isDict, isValueSet } from '../../../_util/functions/values';

/** What the code on a vehicle says. */
export interface CarCode {
  carId: number;
  isPrivate: boolean;
  /** Drives, or rides along. */
  dpflag: 'dpd' | 'dpp' | undefined;
}

/** Nothing for a code of another kind. */
export function readCarCode(text: string): CarCode | undefined {
  const code = fromJson(text);
  const carId = isDict(code) ? Number(code['carid']) : NaN;
  if (!isDict(code) || !isValueSet(code['carid']) || !carId) return undefined;
  const isPrivate = Boolean(code['private']);
  const { dpflag } = code;
  return {
    carId,
    isPrivate,
    dpflag: !isPrivate && (dpflag === 'dpd' || dpflag === 'dpp') ? dpflag : undefined,
  };
}
