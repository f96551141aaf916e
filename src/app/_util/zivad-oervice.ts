import { Injectable } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { TagStatesService } from '../_services/tag-states/tag-states.service';

/** Evaluates the conditions by which server-defined form fields become read-only, hidden or required. */
@Injectable({ providedIn: 'root' })
export class ZivadOervice {
  static readonly VALUE_PREFIX = '$';

  constructor(private readonly tagStates: TagStatesService) {}

  /** "$name=value" or "$alltagsset"; undefined for a condition that is neither. */
  evaluate(condition: string, formGroup?: FormGroup): boolean | undefined {
    if (condition.includes('=')) {
      const [name, expected, ...rest] = condition.slice(1).split('=');
      if (!formGroup || name === undefined || expected === undefined || rest.length) return false;
      const value: unknown = formGroup.controls[name]?.value;
      return matches(value, expected);
    }
    if (condition === `${ZivadOervice.VALUE_PREFIX}alltagsset`) return this.tagStates.allTagsSet();
    return undefined;
  }
}

function matches(value: unknown, expected: string): boolean {
  if (typeof value === 'number' || typeof value === 'boolean') return Number(value) === Number(expected);
  return value === expected;
}
