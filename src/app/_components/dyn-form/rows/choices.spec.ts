/*
 * Runs `Choices` against stub services that hold a few handmade objects, so that each expected
 * list can be traced back to them. Every test gets a new `Choices`, but `reasons$` and `team$` are
 * shared by the whole file and keep what a test has pushed into them: the first test leaves a
 * single reason behind.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { Employee } from '../../../_model/employee';
import { ProcessStep } from '../../../_model/process-step';
import { Reason } from '../../../_model/reason';
import { Worktype } from '../../../_model/worktype';
import { ActivityTypesService } from '../../../_services/activity-types/activity-types.service';
import { EmployeeService } from '../../../_services/employee/employee.service';
import { Control } from '../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { DynFormState, DynFormStateKeys } from '../../../_services/form-engine/dyn-form-state';
import { ProcessStepsService } from '../../../_services/process-steps/process-steps.service';
import { ReasonsService } from '../../../_services/reasons/reasons.service';
import { WorktypesService } from '../../../_services/worktypes/worktypes.service';
import { Choices, writeCompanions } from './choices';

/**
 * The code follows from the id: reason 1 has the code "10".
 */
const reason = (id: number, label: string, type = 'reclamation') =>
  Reason.fromDto({ id, label, type, code: `${id}0` });
/**
 * Without `absenttime` a work type is neither for working time nor for absences.
 */
const worktype = (id: number, shortname: string, absenttime?: boolean) =>
  Worktype.fromDto({ id, label: `Work ${id}`, shortname, absenttime });
const employee = (id: number) => Employee.fromDto({ id, label: `Employee ${id}` });

const reasons$ = new BehaviorSubject([reason(1, 'Damaged'), reason(2, 'Late', 'delay')]);
const team$ = new BehaviorSubject<Employee[] | undefined>([employee(5)]);
let choices: Choices;

// The subjects hold values from the start, which `Choices` needs: its constructor reads them
// synchronously.
beforeEach(() => {
  const provide = (token: unknown, useValue: unknown) => ({ provide: token, useValue });
  TestBed.configureTestingModule({
    providers: [
      provide(ReasonsService, {
        reasons$,
        // Looks in the current list, so a label changes with what the test pushes.
        getReasonById: ({ kezId }: { kezId: number }) => reasons$.value.find(({ id }) => id.kezId === kezId),
      }),
      provide(EmployeeService, { team$, employees$: new BehaviorSubject([employee(3), employee(4)]) }),
      provide(WorktypesService, {
        worktypes$: new BehaviorSubject([
          worktype(1, 'A', false),
          worktype(2, 'B', true),
          worktype(3, 'C', false),
          worktype(4, 'D'),
        ]),
      }),
      provide(ProcessStepsService, {
        processSteps$: new BehaviorSubject([ProcessStep.fromDto({ id: 1, label: 'x', name: 'Paint' })]),
      }),
      provide(ActivityTypesService, { activityTypes$: new BehaviorSubject([]) }),
    ],
  });
  choices = TestBed.inject(Choices);
});

const idsOf = (list: readonly { value: unknown }[]) => list.map(({ value }) => value);

it('offers the reasons of a type, as the same list until one of them changes', () => {
  const offered = choices.reasonsOf('reclamation');
  const before = offered();
  expect(before).toEqual([{ value: 1, label: 'Damaged', code: '10' }]);
  // Drops the reason of type "delay", which was not offered anyway. The filtered list is equal to
  // the one before, so the signal must keep the same object.
  reasons$.next([reason(1, 'Damaged')]);
  expect(offered()).toBe(before);
  reasons$.next([reason(1, 'Broken')]);
  expect(offered()).toMatchObject([{ label: 'Broken' }]);
  // The text "1" finds reason 1 like the number would. The unknown id 7, null and an empty text
  // give an empty label.
  expect(['1', 7, null, ''].map(choices.reasonForId)).toEqual(['Broken', '', '', '']);
});

// Work type 4 has no `absenttime` and is missing from both of the first two results. In the third,
// the short names set the order, "X" is skipped as unknown, and "B" is offered although it is for
// absences: the flag counts only when no names are given.
it.each<[string[], boolean, number[]]>([
  [[], false, [1, 3]],
  [[], true, [2]],
  [['C', 'B', 'X'], false, [3, 2]],
])('offers the work types %o, absences %s: %o', (shortnames, isAbsence, expected) => {
  expect(idsOf(choices.worktypesOf(shortnames, isAbsence)())).toEqual(expected);
});

it('offers the employees for whom the form enters times', () => {
  const state = new DynFormState();
  const offered = choices.employeesFor(() => state);
  // Nothing is set in the state yet, so everybody is offered, with the team's employee 5 first.
  expect(idsOf(offered())).toEqual([5, 3, 4]);
  // The text "4" finds employee 4 and stays a text in the choice; 9 belongs to nobody and gets the
  // substitute label.
  state.set(DynFormStateKeys.AFFECTED_EMP_IDS, ['4', 9]);
  const before = offered();
  expect(before).toEqual([
    { value: '4', label: 'Employee 4' },
    { value: 9, label: 'no emp found' },
  ]);
  // A new array with the same content must not lead to a new list.
  state.set(DynFormStateKeys.AFFECTED_EMP_IDS, ['4', 9]);
  expect(offered()).toBe(before);
  // An empty list of ids means nobody, unlike an absent one, which means everybody.
  state.set(DynFormStateKeys.AFFECTED_EMP_IDS, []);
  expect(offered()).toEqual([]);
});

// "1" matches the offered number 1. 7 is not offered, so both companions stay as they were; -1 is
// `NO_CHOICE` and empties them to null.
it.each([
  ['1', { label: 'Damaged', code: '10' }],
  [7, { label: 'before', code: 'before' }],
  [-1, { label: null, code: null }],
])('writes beside the choice %o: %o', (value, expected) => {
  const row = new ControlGroup([
    ['label', new Control<unknown>('before')],
    ['code', new Control<unknown>('before')],
  ]);
  const from = [{ value: 1, label: 'Damaged', code: '10' }];
  writeCompanions(row, { value, from }, { label: 'label', code: 'code' });
  expect(row.raw()).toEqual(expected);
  // A companion whose control is not in the row is skipped.
  expect(() => writeCompanions(row, { value, from }, { label: 'nowhere' })).not.toThrow();
});
