import { isArray, isValueSet } from '../../../_util/functions/values';
import type { Check } from './control';

/** 0 and false count as an answer. */
export const notEmpty: Check = ({ value }) =>
  isValueSet(value) && !(isArray(value) && !value.length) ? undefined : { required: true };

export const mustBeTrue: Check = ({ value }) => (value === true ? undefined : { required: true });

/** What a condition asks for: a box must be ticked, anything else filled in. */
export const answered: Check = (control) =>
  typeof control.value === 'boolean' ? mustBeTrue(control) : notEmpty(control);
