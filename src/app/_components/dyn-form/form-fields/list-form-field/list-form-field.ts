/*
 * Fills a form field with a list that is looked up from the services and not typed in by the user.
 * The attribute optionListSource picks the source, the entries found are wrapped into the shape
 * that is submitted, and that becomes the value of the control. The options getter unwraps the
 * same value for display, so what is shown is what is sent. Stored lists replace the looked-up one
 * until editing starts, which looks everything up again.
 */
import type { BranchesService } from '../../../../_services/branches/branches.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { EmployeeService } from '../../../../_services/employee/employee.service';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { dictsIn, isArray, isDict, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

interface ListEntry {
  title: string;
  text?: string | undefined;
}

/** Shows and sends what the device knows, such as who is in the team. */
export class ListFormField extends AbstractFormField {
  /**
   * Two values are known, 'currentteam' and 'tourbranchlist'; with anything else, or without the
   * attribute, the list is empty.
   */
  private readonly optionListSource: string | undefined;

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly clientStateService: ClientStateService,
    private readonly servicejobsService: ServicejobsService,
    private readonly branchesService: BranchesService,
    private readonly employeeService: EmployeeService,
  ) {
    super(element, context);
    this.optionListSource = element.attribute('optionListSource');
  }

  /**
   * The list is looked up once, at this moment. Later changes of the team or the tour do not reach
   * the control until startEditing.
   */
  override generateFormControl(): NamedControl[] {
    this.control = new Control<unknown>(this.loadOptionList(), this.generateValidators());
    return this.getFormControls();
  }

  /** The entries as texts. */
  get options(): { title: string; text: string }[] {
    // Reads the control and not the services, so a restored list is shown as it was stored. A
    // missing text comes out as ''.
    return dictsIn(this.control?.value).map((entry) => ({
      title: textIn(entry, 'title'),
      text: textIn(entry, 'text'),
    }));
  }

  /** What was submitted stays; a form that is still filled in tells how things are now. */
  override updateValue(values: Values): void {
    // Only an array made up of objects is taken, since options could not unwrap anything else. An
    // empty array passes as well and empties the list.
    const stored = valueIn(values, this.name);
    if (isArray(stored) && stored.every(isDict)) this.control?.set(stored);
  }

  /**
   * Overwrites what updateValue has put in.
   */
  override startEditing(): void {
    this.control?.set(this.loadOptionList());
  }

  /**
   * Each member is wrapped as { value: ... }, which textIn undoes. Title 'North' with text
   * 'Harbour' gets the label 'North - Harbour'; without a text the member is left out and the
   * label is just 'North'.
   */
  private loadOptionList(): Values[] {
    return this.loadEntries().map(({ title, text }) => ({
      title: { value: title },
      ...(text && { text: { value: text } }),
      label: { value: text ? `${title} - ${text}` : title },
    }));
  }

  private loadEntries(): ListEntry[] {
    if (this.optionListSource === 'currentteam')
      return (this.employeeService.team$.value ?? []).map(({ displayLabel }) => ({ title: displayLabel }));
    return this.optionListSource === 'tourbranchlist' ? this.loadBranchesOfTour() : [];
  }

  /** In the order of the jobs. */
  private loadBranchesOfTour(): ListEntry[] {
    // Without a current tour there are no jobs to go through, so the list is empty.
    const tour = this.clientStateService.theState.value?.tourId;
    if (!tour) return [];
    const branches = this.servicejobsService
      .getServiceJobsForTourId(tour)
      .map(({ leadingBranch }) => this.branchesService.getBranchById(leadingBranch?.id));
    // The set drops repeated branches and keeps the order of their first appearance: jobs at A, B,
    // A and one without a known branch give A, B.
    return [...new Set(branches)].flatMap((branch) =>
      branch ? { title: branch.displayLabel, text: branch.location.displayLabel } : [],
    );
  }
}

/**
 * Gives '' when the member is missing or is not wrapped in an object.
 */
function textIn(entry: Values, name: string): string {
  const member = valueIn(entry, name);
  return isDict(member) ? toText(member['value']) : '';
}
