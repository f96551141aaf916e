import type { Signal } from '@angular/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { choiceCell, Choices } from '../../rows/choices';
import type { CellView, Choice } from '../../rows/table-rules';

/** The types of columns for which the user chooses something, with that for the text of the choice. */
export const LABEL_OF: Readonly<Record<string, string>> = {
  selectworktype: 'hiddenworktypelabel',
  selectprocessstep: 'hiddenprocesssteplabel',
  selectactivitytype: 'hiddenactivitytypelabel',
};

/** What is offered for the work of employees, by the types of columns. */
export class WorkChoices {
  private readonly lists: ReadonlyMap<string, Signal<readonly Choice[]>>;

  /** @param more lists for types that only one field has */
  constructor(
    element: XmlElement,
    private readonly choices: Choices,
    isAbsence: boolean,
    more: Readonly<Record<string, Signal<readonly Choice[]>>> = {},
  ) {
    const shortnames =
      element.value('worktypesFilterList') === '' ? [''] : element.list('worktypesFilterList');
    this.lists = new Map([
      ['selectworktype', choices.worktypesOf(shortnames, isAbsence)],
      ['selectprocessstep', choices.processSteps],
      ['selectactivitytype', choices.activityTypes],
      ...Object.entries(more),
    ]);
  }

  of(type: string): readonly Choice[] {
    return this.lists.get(type)?.() ?? [];
  }

  /** What a new row holds in a column of this type: the first choice, its text, or nothing. */
  firstFor(type: string): unknown {
    const chooser = Object.keys(LABEL_OF).find((each) => each === type || LABEL_OF[each] === type);
    const [first] = chooser ? this.of(chooser) : [];
    return (chooser === type ? first?.value : first?.label) ?? '';
  }

  /** @param noChoice stands alone in an empty list */
  cell(type: string, value: unknown, isOpen: boolean, noChoice: string): CellView {
    if (!isOpen) return { kind: 'text', text: this.labelOf(type, value) };
    return choiceCell(this.of(type), value, { none: noChoice });
  }

  /** Also of what is not offered any more. */
  private labelOf(type: string, value: unknown): string {
    if (type === 'selectprocessstep') return this.choices.processstepForId(value);
    return type === 'selectactivitytype'
      ? this.choices.activityTypeForId(value)
      : this.choices.worktypeForId(value);
  }
}

/** Whose row it is, and for which work: stands in the question before it goes. */
export function describeWork(row: ControlGroup): string {
  const further = ['worktype', 'processstep', 'activitytype'].filter((name) => row.get(name));
  return ['employee', ...further].map((name) => toText(row.valueAt(name))).join(' - ');
}
