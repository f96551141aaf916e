import { signal, untracked } from '@angular/core';
import { isArray, isDict } from '../../../_util/functions/values';
import { Check, Control } from './control';
import { allValid, ControlNode, Values } from './control-node';

/** Controls by their names. */
export class ControlGroup extends ControlNode {
  readonly valid = allValid(() => this.controls().values());
  private readonly controls = signal<ReadonlyMap<string, ControlNode>>(new Map());

  constructor(controls: Iterable<readonly [string, ControlNode]> = []) {
    super();
    this.add(controls);
  }

  get names(): string[] {
    return [...this.controls().keys()];
  }

  /** A control takes the place of one of the same name, whose owner sees and changes its value from then on. */
  add(controls: Iterable<readonly [string, ControlNode]>): void {
    const all = [...untracked(this.controls), ...controls];
    const last = new Map(all);
    this.controls.set(last);
    for (const [name, control] of all) {
      this.adopt(control);
      const present = last.get(name);
      if (present && present !== control) control.share(present);
    }
  }

  override share(other: ControlNode): void {
    if (!(other instanceof ControlGroup)) return;
    for (const [name, control] of untracked(this.controls)) {
      const present = other.child(name);
      if (present) control.share(present);
    }
  }

  override raw(): Values {
    return Object.fromEntries([...this.controls()].map(([name, control]) => [name, control.raw()]));
  }

  override patch(values: unknown): void {
    if (!isDict(values)) return;
    for (const [name, control] of this.controls())
      if (Object.hasOwn(values, name)) control.patch(values[name]);
  }

  protected override child(name: string): ControlNode | undefined {
    return this.controls().get(name);
  }
}

/** Groups of the same shape, such as the rows of a table. */
export class ControlList<G extends ControlGroup = ControlGroup> extends ControlNode {
  /** The groups as one value, of which a check may ask that there are any. */
  readonly whole: Control<readonly G[]>;
  readonly valid = allValid(() => [this.whole, ...this.groups]);

  constructor(groups: readonly G[] = [], checks: readonly Check[] = []) {
    super();
    this.whole = new Control<readonly G[]>([], checks);
    this.adopt(this.whole);
    this.replace(groups);
  }

  get groups(): readonly G[] {
    return this.whole.value;
  }

  push(...groups: G[]): void {
    this.replace([...this.groups, ...groups]);
  }

  remove(index: number): void {
    this.replace(this.groups.filter((_group, position) => position !== index));
  }

  replace(groups: readonly G[]): void {
    for (const group of groups) this.adopt(group);
    this.whole.set(groups);
  }

  override share(other: ControlNode): void {
    if (!(other instanceof ControlList)) return;
    untracked(() => this.groups.forEach((group, index) => group.share(other.get(String(index)) ?? group)));
    this.whole.share(other.whole);
  }

  override raw(): Values[] {
    return this.groups.map((group) => group.raw());
  }

  /** By position. Whoever knows how to make a group adds the missing ones first. */
  override patch(values: unknown): void {
    if (isArray(values)) this.groups.forEach((group, index) => group.patch(values[index]));
  }

  protected override child(index: string): ControlNode | undefined {
    return this.groups[Number(index)];
  }
}

/** Those of a list inside a group, such as the rows of a job. */
export function groupsIn(group: ControlGroup, name: string): readonly ControlGroup[] {
  const list = group.get(name);
  return list instanceof ControlList ? (list as ControlList).groups : [];
}
