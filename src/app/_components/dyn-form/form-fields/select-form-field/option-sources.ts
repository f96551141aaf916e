/*
 * Turns the lists that the device's services hold, or fixed codes with translated texts, into the
 * options of a select field. A definition names a source; its function reads the current value of
 * a service's subject without subscribing, so the options reflect the moment of the call. Sources
 * with a filter use one of two helpers: passing keeps the order of the list and leaves sorting to
 * byLabel, while inOrderOf takes over the order of the filter.
 */
import {
  DEFICIENCYTICKET_CODES,
  DEFICIENCYTICKET_DEFAULT_PRIORITIES,
  DEFICIENCYTICKET_STATUS,
} from '../../../../_model/deficiency-ticket';
import type { KEZObject } from '../../../../_model/kez-object';
import type { BranchesService } from '../../../../_services/branches/branches.service';
import type { CarsService } from '../../../../_services/cars/cars.service';
import type { EmployeeService } from '../../../../_services/employee/employee.service';
import type { ReasonsService } from '../../../../_services/reasons/reasons.service';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import type { WorktypesService } from '../../../../_services/worktypes/worktypes.service';
import { toAmount } from '../../../../_util/functions/to-amount';
import { sortedByText } from '../../../../_util/functions/sorted-by-text';
import { toText } from '../../../../_util/functions/values';
import type { FieldOption } from '../../../../_services/form-engine/choice-form-field';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

export interface OptionServices {
  worktypes: WorktypesService;
  reasons: ReasonsService;
  employees: EmployeeService;
  branches: BranchesService;
  servicejobs: ServicejobsService;
  cars: CarsService;
  translate: FieldContext['translate'];
}

/** The entries of the definition's filter. Absent: everything passes. */
type Filter = readonly string[] | undefined;

/**
 * A source without a second parameter ignores the filter, so an optionListFilter on 'cars' or
 * 'team' has no effect.
 */
type OptionSource = (services: OptionServices, filter: Filter) => FieldOption[];

const CODES = 'COMPONENT.SELECT-FORM-FIELD.DEFICIENCYTICKET_CODES.';
/**
 * The status itself is a number such as 10, so the key ends in the name that
 * DEFICIENCYTICKET_STATUS gives for it; the codes above are appended as they are.
 */
const STATUS = 'COMPONENT.SELECT-FORM-FIELD.DEFICIENCYTICKET_STATUS.';
const PRIORITY = 'OBJECT.DEFICIENCYTICKET.PRIORITY.';

/** The lists of the device from which a select field may offer, as definitions name them. */
export const OPTION_SOURCES: ReadonlyMap<string, OptionSource> = new Map<string, OptionSource>([
  [
    'teamplannedworktypes',
    ({ worktypes }) =>
      worktypes.worktypes$.value
        .filter(({ isteamplanningenabled }) => isteamplanningenabled)
        .map(({ shortname, label }) => option(shortname, label)),
  ],
  [
    'worktypes',
    ({ worktypes }, filter) =>
      inOrderOf(filter, worktypes.worktypes$.value, ({ shortname }) => shortname).map(
        ({ shortname, label }) => option(shortname, label),
      ),
  ],
  [
    'reasonlist',
    ({ reasons }, filter) =>
      inOrderOf(filter?.map(Number), reasons.reasons$.value, ({ code }) => toAmount(code)).map(
        ({ code, label }) => option(code, label),
      ),
  ],
  [
    'branches',
    ({ branches }, filter) =>
      byLabel(passing(filter, branches.branches$.value, ({ branchType }) => branchType?.getKezId())),
  ],
  [
    'servicejobs',
    ({ servicejobs }, filter) =>
      byLabel(passing(filter, servicejobs.servicejobs$.value, ({ status }) => status)),
  ],
  [
    'deficiencycodes',
    ({ translate }) =>
      [
        DEFICIENCYTICKET_CODES.COMPLAINT,
        DEFICIENCYTICKET_CODES.DEFECT,
        DEFICIENCYTICKET_CODES.NOTE,
        DEFICIENCYTICKET_CODES.TASK,
      ].map((code) => option(code, translate.instant(CODES + code))),
  ],
  [
    'deficiencystatus',
    ({ translate }) =>
      [
        DEFICIENCYTICKET_STATUS.STATUS_OPEN,
        DEFICIENCYTICKET_STATUS.STATUS_IN_PROGRESS,
        DEFICIENCYTICKET_STATUS.STATUS_IN_REVIEW,
        DEFICIENCYTICKET_STATUS.STATUS_FINISHED,
      ].map((status) => option(status, translate.instant(STATUS + DEFICIENCYTICKET_STATUS[status]))),
  ],
  [
    'deficiencypriority',
    ({ translate }) => [
      option(DEFICIENCYTICKET_DEFAULT_PRIORITIES.PRIORITY_LOW, translate.instant(PRIORITY + 'LOW')),
      option(DEFICIENCYTICKET_DEFAULT_PRIORITIES.PRIORITY_MEDIUM, translate.instant(PRIORITY + 'MEDIUM')),
      option(DEFICIENCYTICKET_DEFAULT_PRIORITIES.PRIORITY_HIGH, translate.instant(PRIORITY + 'HIGH')),
    ],
  ],
  ['employees', ({ employees }) => people(allOf(employees))],
  [
    'otheremployees',
    ({ employees }) => {
      // Compared by number, as the user may be another object than the one in the lists. While me$
      // has no value, nobody with a number is left out.
      const me = employees.me$.value?.getKezId();
      return people(allOf(employees).filter((employee) => employee.getKezId() !== me));
    },
  ],
  [
    'team',
    ({ employees }) => {
      const team = employees.team$.value ?? [];
      // The list itself: whoever else shows the team shows it in this order from now on.
      team.splice(0, team.length, ...sortedByText(team, ({ label }) => label));
      return people(team);
    },
  ],
  ['cars', ({ cars }) => cars.cars$.value.map(displayed)],
  ['maincars', ({ cars }) => cars.cars$.value.filter(({ isTrailer }) => !isTrailer).map(displayed)],
  ['trailercars', ({ cars }) => cars.cars$.value.filter(({ isTrailer }) => isTrailer).map(displayed)],
]);

/**
 * Keeps the value's type: a reason with code '6' offers the text '6', one with code 5 the number
 * 5. Whoever compares option values strictly has to match the type, too.
 */
function option(value: unknown, label: unknown): FieldOption {
  return { value, label: toText(label) };
}

function displayed(object: KEZObject): FieldOption {
  return option(object.getKezId(), object.displayLabel);
}

function byLabel(objects: readonly KEZObject[]): FieldOption[] {
  return sortedByText(objects.map(displayed), ({ label }) => label);
}

/**
 * Takes label, unlike displayed with its displayLabel, and sorts the new options, so the list
 * passed in keeps its order.
 */
function people(employees: readonly KEZObject[]): FieldOption[] {
  const options = employees.map((employee) => option(employee.getKezId(), employee.label));
  return sortedByText(options, ({ label }) => label);
}

function allOf({ team$, employees$ }: EmployeeService) {
  return [...(team$.value ?? []), ...(employees$.value ?? [])];
}

/** Those whose number the filter names. */
function passing<T>(filter: Filter, objects: readonly T[], keyOf: (object: T) => unknown): readonly T[] {
  if (!filter) return objects;
  // The entries become numbers, so ' 3' and '3' are the same key and an empty entry is 0. The keys
  // of the objects are not converted: a branch without branchType has undefined and passes no
  // filter.
  const keys = new Set<unknown>(filter.map(Number));
  return objects.filter((object) => keys.has(keyOf(object)));
}

/** Those whose key the filter names, in its order. */
function inOrderOf<T>(
  filter: readonly unknown[] | undefined,
  objects: readonly T[],
  keyOf: (object: T) => unknown,
): readonly T[] {
  if (!filter) return objects;
  // The Set drops repeated entries: 'B,A,B, A' leaves 'B', 'A' and ' A', and the last finds
  // nothing because === sees the blank. For reasons the entries arrive as numbers, so ' 5 ' finds
  // 5, while 'x' becomes NaN, which equals nothing. Objects that share a key all come, in the
  // order of the list.
  return [...new Set(filter)].flatMap((key) => objects.filter((object) => keyOf(object) === key));
}
