import { computed, linkedSignal, signal, untracked, WritableSignal } from '@angular/core';
import { ControlNode } from './control-node';

export interface ControlErrors {
  required?: true;
  [error: string]: unknown;
}

/** Only reads: it runs again when one of the values that it has read changes. */
export type Check = (control: Control) => ControlErrors | undefined;

/** One value of a form. Whoever reads it in a `computed` follows it. */
export class Control<T = unknown> extends ControlNode {
  readonly errors = computed(() => (this.disabled ? undefined : this.check()));
  readonly valid = computed(() => !this.errors());

  private readonly content: WritableSignal<T | Formula<T> | Control<T>>;

  constructor(
    value: T,
    private readonly checks: readonly Check[] = [],
  ) {
    super();
    this.content = signal<T | Formula<T> | Control<T>>(value);
  }

  get value(): T {
    const content = this.content();
    if (content instanceof Control) return content.value;
    return content instanceof Formula ? content.result() : content;
  }

  set(value: T): void {
    const content = untracked(this.content);
    if (content instanceof Control) content.set(value);
    else if (content instanceof Formula) content.result.set(value);
    else this.content.set(value);
  }

  /**
   * Takes the result of the rule whenever a value that it reads changes. What is set in between stays until then. A rule
   * that fails, or that needs its own result, gives nothing.
   * @param keepsValue also the present value stays until then
   */
  follow(rule: () => T | undefined, keepsValue = false): void {
    const content = untracked(this.content);
    if (content instanceof Control) return content.follow(rule, keepsValue);
    const present = untracked(() => this.value);
    this.content.set(new Formula<T>(rule, keepsValue ? { value: present } : undefined));
  }

  override share(other: ControlNode): void {
    if (other instanceof Control && other !== this) this.content.set(other as Control<T>);
  }

  override raw(): T {
    return this.value;
  }

  override patch(value: unknown): void {
    this.set(value as T);
  }

  private check(): ControlErrors | undefined {
    let errors: ControlErrors | undefined;
    for (const check of this.checks) {
      const found = check(this);
      if (found) errors = { ...errors, ...found };
    }
    return errors;
  }
}

class Formula<T> {
  readonly result: WritableSignal<T>;

  constructor(rule: () => T | undefined, kept: { value: T } | undefined) {
    let initial = kept;
    this.result = linkedSignal<T | undefined, T>({
      source: () => attempt(rule),
      computation: (result) => {
        const { value } = initial ?? { value: result as T };
        initial = undefined;
        return value;
      },
    });
    // Reads the operands once, so that the next computation is the first change.
    untracked(this.result);
  }
}

function attempt<T>(rule: () => T): T | undefined {
  try {
    return rule();
  } catch {
    return undefined;
  }
}
