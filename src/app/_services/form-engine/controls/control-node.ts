import { computed, signal } from '@angular/core';

export type Values = Record<string, unknown>;

/** The server names the values, so a name may be one that every object has. */
export function valueIn(values: Values, name: string): unknown {
  return Object.hasOwn(values, name) ? values[name] : undefined;
}

/** What all parts of a form's values share: their place, and whether the user may change them. */
export abstract class ControlNode {
  /** Whether everything below is filled in as the form asks for. */
  abstract readonly valid: () => boolean;

  /** Signals, since a check may run before its control has a place. */
  private readonly owner = signal<ControlNode | undefined>(undefined);
  private readonly isSwitchedOff = signal(false);

  get parent(): ControlNode | undefined {
    return this.owner();
  }

  get root(): ControlNode {
    return this.parent?.root ?? this;
  }

  /** What is disabled counts as valid. */
  get disabled(): boolean {
    return this.isSwitchedOff() || (this.parent?.disabled ?? false);
  }

  set disabled(isDisabled: boolean) {
    this.isSwitchedOff.set(isDisabled);
  }

  /** From now on both have the value of the other one, whichever is changed. */
  abstract share(other: ControlNode): void;

  /** The values as they are stored and sent, those of disabled controls included. */
  abstract raw(): unknown;

  /** Takes what fits and leaves the rest as it is. */
  abstract patch(values: unknown): void;

  /** The node at a path such as "visits.0.remark". */
  get(path: string): ControlNode | undefined {
    const child = this.child(path);
    // A name of the server may hold a dot itself.
    if (child || !path.includes('.')) return child;
    const [first = '', ...rest] = path.split('.');
    return this.child(first)?.get(rest.join('.'));
  }

  /** The value at a path; nothing when there is no such control. */
  valueAt(path: string): unknown {
    return this.get(path)?.raw();
  }

  protected child(_name: string): ControlNode | undefined {
    return undefined;
  }

  protected adopt(node: ControlNode): void {
    node.owner.set(this);
  }
}

/** One signal for all, which is asked for only at a submission and while errors are shown. */
export function allValid(nodes: () => Iterable<ControlNode>): () => boolean {
  return computed(() => {
    for (const node of nodes()) if (!node.valid()) return false;
    return true;
  });
}
