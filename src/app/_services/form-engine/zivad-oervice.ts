import { Injectable } from '@angular/core';
import { TagStatesService } from '../tag-states/tag-states.service';
import { isArray, toText } from '../../_util/functions/values';

interface FormValues {
  /** Nothing when the form has no such control. */
  valueAt(path: string): unknown;
}

/** Evaluates the conditions by which server-defined form fields become read-only, hidden or required. */
@Injectable({ providedIn: 'root' })
export class ZivadOervice {
  static readonly VALUE_PREFIX = '$';

  constructor(private readonly tagStates: TagStatesService) {}

  /** "$name=value" or "$alltagsset"; undefined for a condition that is neither. */
  evaluate(condition: string, form?: FormValues): boolean | undefined {
    if (condition.includes('=')) {
      const [path, expected, ...rest] = condition.slice(1).split('=');
      if (!form || path === undefined || expected === undefined || rest.length) return false;
      return matches(form.valueAt(path), expected);
    }
    if (condition === `${ZivadOervice.VALUE_PREFIX}alltagsset`) return this.tagStates.allTagsSet();
    return undefined;
  }
}

function matches(value: unknown, expected: string): boolean {
  if (typeof value === 'number' || typeof value === 'boolean') return Number(value) === Number(expected);
  return isArray(value) ? toText(value) === expected : value === expected;
}
