import { computed, Injectable, Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { BehaviorSubject } from 'rxjs';
import type { ActivityType } from '../../../_model/activity-type';
import type { KEZObject } from '../../../_model/kez-object';
import type { KEZObjectId } from '../../../_model/kez-object-id';
import type { ProcessStep } from '../../../_model/process-step';
import type { Reason } from '../../../_model/reason';
import type { Worktype } from '../../../_model/worktype';
import { ActivityTypesService } from '../../../_services/activity-types/activity-types.service';
import { EmployeeService } from '../../../_services/employee/employee.service';
import { Control } from '../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { DynFormState, DynFormStateKeys } from '../../../_services/form-engine/dyn-form-state';
import { ProcessStepsService } from '../../../_services/process-steps/process-steps.service';
import { ReasonsService } from '../../../_services/reasons/reasons.service';
import { WorktypesService } from '../../../_services/worktypes/worktypes.service';
import { equals } from '../../../_util/functions/equals';
import { isArray, isDefinedAndNotNull, isValueSet, toText } from '../../../_util/functions/values';
import type { CellView, Choice } from './table-rules';

/** Empty for what the device does not know. */
type LabelForId = (id: unknown) => string;

/** Stands in lists for having chosen nothing. */
export const NO_CHOICE = -1;

/**
 * What the cells of rows offer. A field asks once and keeps the signal: it follows the lists of the device, and its value is
 * the same object while nothing in it has changed, since a new one has every cell drawn again.
 */
@Injectable({ providedIn: 'root' })
export class Choices {
  /** By their names, like activities. */
  readonly processSteps: Signal<readonly Choice[]>;
  readonly activityTypes: Signal<readonly Choice[]>;
  /** What a finished form shows for a choice, also when that is not offered any more. */
  readonly reasonForId: LabelForId;
  readonly worktypeForId: LabelForId;
  readonly employeeForId: LabelForId;
  readonly processstepForId: LabelForId;
  readonly activityTypeForId: LabelForId;
  private readonly reasons: Signal<readonly Reason[]>;
  private readonly worktypes: Signal<readonly Worktype[]>;
  private readonly everybody: Signal<readonly Choice[]>;

  constructor(
    reasons: ReasonsService,
    worktypes: WorktypesService,
    employees: EmployeeService,
    processSteps: ProcessStepsService,
    activityTypes: ActivityTypesService,
  ) {
    this.reasons = followed(reasons.reasons$);
    this.worktypes = followed(worktypes.worktypes$);
    const team = followed(employees.team$);
    const others = followed(employees.employees$);
    this.everybody = listOf(() => [...(team() ?? []), ...(others() ?? [])].map(byLabel));
    const steps = followed(processSteps.processSteps$);
    this.processSteps = listOf(() => steps().map(byName));
    const activities = followed(activityTypes.activityTypes$);
    this.activityTypes = listOf(() => activities().map(byName));

    this.reasonForId = labelsOf('kez/Reason', (id) => reasons.getReasonById(id));
    this.worktypeForId = labelsOf('kez/WorkType', (id) => worktypes.getWorktypeById(id));
    this.employeeForId = labelsOf('kez/Employee', (id) => employees.getEmployeeById(id));
    this.processstepForId = labelsOf('kez/ProcessStep', (id) => processSteps.getProcessStepById(id));
    this.activityTypeForId = labelsOf('kez/ActivityType', (id) => activityTypes.getActivityTypeById(id));
  }

  /** @param arrange for a field with an order of its own */
  reasonsOf(
    type: string | undefined,
    arrange: (reasons: readonly Reason[]) => readonly Reason[] = (reasons) => reasons,
  ): Signal<readonly Choice[]> {
    return listOf(() =>
      arrange(this.reasons().filter((reason) => reason.type === type)).map((reason) => ({
        ...byLabel(reason),
        code: reason.code,
      })),
    );
  }

  /** @param shortnames only these, in this order; when there are none, all for working time or all for absences */
  worktypesOf(shortnames: readonly string[], isAbsence = false): Signal<readonly Choice[]> {
    const placeOf = ({ shortname = '' }: Worktype) => shortnames.indexOf(shortname);
    return listOf(() => {
      const worktypes = this.worktypes();
      const offered = shortnames.length
        ? worktypes.filter((type) => placeOf(type) >= 0).sort((a, b) => placeOf(a) - placeOf(b))
        : worktypes.filter(({ absenttime }) => absenttime === isAbsence);
      return offered.map(byLabel);
    });
  }

  /** The team, then everybody else. In a form that enters times only those for whom it does, which may be nobody. */
  employeesFor(state: () => DynFormState): Signal<readonly Choice[]> {
    return listOf(() => {
      const everybody = this.everybody();
      const ids = state().get(DynFormStateKeys.AFFECTED_EMP_IDS);
      if (!isArray(ids)) return everybody;
      return ids.map((value) => ({ value, label: findChoice(everybody, value)?.label ?? 'no emp found' }));
    });
  }
}

/** A number and its digits are the same value. */
function findChoice(choices: readonly Choice[], value: unknown): Choice | undefined {
  return choices.find((choice) => toText(choice.value) === toText(value));
}

/** A cell that offers them, or says that there are none. */
export function choiceCell(
  options: readonly Choice[],
  value: unknown,
  { none, placeholder }: { readonly none: string; readonly placeholder?: string },
): CellView {
  if (options.length) return { kind: 'choice', options, placeholder };
  return { kind: 'choice', options: [{ value: toText(value), label: none, isDisabled: true }] };
}

/**
 * Writes what is stored beside a choice that the user has made. Both stay for a value that is not offered, and are emptied
 * for `NO_CHOICE`.
 * @param companions the names of their controls in the row
 */
export function writeCompanions(
  row: ControlGroup,
  choice: { readonly value: unknown; readonly from: readonly Choice[] },
  companions: { readonly label?: string | undefined; readonly code?: string | undefined },
): void {
  const isNone = toText(choice.value) === toText(NO_CHOICE);
  const chosen = isNone ? undefined : findChoice(choice.from, choice.value);
  if (!chosen && !isNone) return;
  const write = (name: string | undefined, value: unknown) => {
    const control = isDefinedAndNotNull(name) ? row.get(name) : undefined;
    if (control instanceof Control) control.set(value ?? null);
  };
  write(companions.label, chosen?.label);
  write(companions.code, chosen?.code);
}

function byLabel({ id, label }: KEZObject): Choice {
  return { value: id.kezId, label };
}

function byName({ id, name = '' }: ProcessStep | ActivityType): Choice {
  return { value: id.kezId, label: name };
}

function labelsOf(objRef: string, find: (id: KEZObjectId) => KEZObject | undefined): LabelForId {
  return (id) => (isValueSet(id) ? (find({ kezId: Number(toText(id)), objRef })?.label ?? '') : '');
}

/** For as long as the app runs. */
function followed<T>(published: BehaviorSubject<T>): Signal<T> {
  return toSignal(published, { requireSync: true, manualCleanup: true });
}

function listOf(make: () => readonly Choice[]): Signal<readonly Choice[]> {
  return computed(make, { equal: equals });
}
