import { Injectable } from '@angular/core';
import type { FieldType } from '../form-engine/field-type';
import { FIELD_TYPES } from './field-types';

/** The field types that forms have needed so far. */
@Injectable({ providedIn: 'root' })
export class FieldTypes {
  private readonly loaded = new Map<string, FieldType>();

  async load(names: Iterable<string>): Promise<void> {
    await Promise.all([...new Set(names)].map((name) => this.loadOne(name)));
  }

  /** Nothing for a type that does not exist, or was not loaded. */
  get(name: string): FieldType | undefined {
    return this.loaded.get(name);
  }

  private async loadOne(name: string): Promise<void> {
    const load = this.loaded.has(name) ? undefined : FIELD_TYPES.get(name);
    if (load) this.loaded.set(name, (await load()).fieldType);
  }
}
