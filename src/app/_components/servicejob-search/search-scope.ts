import { signal } from '@angular/core';

/** Which kinds of objects a search asks for. Branches are searched by their types: none of them is no branch. */
export class SearchScope {
  readonly servicejobs = signal(true);
  readonly branches = signal(false);
  readonly branchTypes = signal<ReadonlySet<number>>(new Set());

  /** All types follow the branches. */
  setBranches(isOn: boolean, types: readonly number[]): void {
    this.branches.set(isOn);
    this.branchTypes.set(new Set(isOn ? types : []));
  }

  setBranchType(type: number, isOn: boolean): void {
    const types = new Set(this.branchTypes());
    if (isOn) types.add(type);
    else types.delete(type);
    this.branchTypes.set(types);
    this.branches.set(types.size > 0);
  }
}
