import { signal, WritableSignal } from '@angular/core';

export enum DynFormStateKeys {
  /** The ids of the employees for whom times are entered: other fields offer only these. */
  AFFECTED_EMP_IDS = 'affectedEmpIds',
  /** The stock that was counted differs: the form then asks for a signature. */
  NEEDS_SIGNATURE = 'dsk_needsSignature',
}

/** What the fields of a form tell each other besides their values. */
export class DynFormState {
  private readonly values = new Map<DynFormStateKeys, WritableSignal<unknown>>();

  get(key: DynFormStateKeys): unknown {
    return this.at(key)();
  }

  set(key: DynFormStateKeys, value: unknown): void {
    this.at(key).set(value);
  }

  /** What is set, by its keys. */
  all(): ReadonlyMap<DynFormStateKeys, unknown> {
    const entries = Object.values(DynFormStateKeys).map((key) => [key, this.get(key)] as const);
    return new Map(entries.filter(([, value]) => value !== undefined));
  }

  takeOver(values: ReadonlyMap<DynFormStateKeys, unknown>): void {
    for (const [key, value] of values) this.set(key, value);
  }

  private at(key: DynFormStateKeys): WritableSignal<unknown> {
    let value = this.values.get(key);
    if (!value) this.values.set(key, (value = signal<unknown>(undefined)));
    return value;
  }
}
