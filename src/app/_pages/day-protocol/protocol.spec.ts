/*
 * Checks the functions behind the day protocol: which actions are listed and in what order, which
 * employees a row names, and what a logged description leaves out. Times are set relative to the
 * start of today, so the tests do not depend on the date they run on.
 */
import { addDays, startOfToday } from 'date-fns';
import { Employee } from '../../_model/employee';
import { RemoteAction } from '../../_model/remote-action';
import { crewOf, describeAction, protocolOf, shownInProtocol } from './protocol';

const TODAY = startOfToday();
/**
 * The time in milliseconds: at(9, 7) is nine o'clock seven days ago. setHours changes the copy
 * made by addDays, so TODAY stays as it is.
 */
const at = (hour: number, daysAgo = 0) => addDays(TODAY, -daysAgo).setHours(hour);
const action = (endpoint: string, rawRequestTimestamp: number, more: Partial<RemoteAction> = {}) =>
  new RemoteAction({ endpoint, rawRequestTimestamp, ...more });
/**
 * Marks an action as sent; without it an action counts as waiting.
 */
const SENT = { executionTimestamp: at(12) };

it('lists what waits of any day and what was sent of today, the oldest first', () => {
  const waiting = [
    action('now', at(11)),
    action('last week', at(9, 7)),
    action('position', at(8), { hideInDayProtocol: true }),
  ];
  const sent = [
    action('sent late', at(23, 1), SENT),
    action('morning', at(7), SENT),
    action('corrected to today', at(23, 1), { ...SENT, data: { edtTs: at(8) } }),
    action('corrected to yesterday', at(6), { ...SENT, data: { edtTs: at(20, 1) } }),
    action('not corrected', at(9), { ...SENT, data: { edtTs: 0 } }),
  ];
  // A corrected time in edtTs replaces the time of the request, both for the day and for the
  // order: "corrected to today" counts as eight o'clock today, "corrected to yesterday" drops out
  // although it was requested today. An edtTs of 0 is no correction, so "not corrected" stays at
  // nine.
  expect(protocolOf(shownInProtocol(waiting), shownInProtocol(sent)).map(({ endpoint }) => endpoint)).toEqual(
    ['last week', 'morning', 'corrected to today', 'not corrected', 'now'],
  );
  expect(shownInProtocol(undefined)).toEqual([]);
});

// Ann is the user, so "1" alone says nothing new, but she is named beside Bob. The unknown 99
// yields an empty label, which leaves the comma in ", Bob".
it.each([
  { emps: undefined, expected: undefined },
  { emps: '', expected: undefined },
  { emps: '1', expected: undefined },
  { emps: '2', expected: 'Bob' },
  { emps: '1;2', expected: 'Ann, Bob' },
  { emps: '99', expected: undefined },
  { emps: '99;2', expected: ', Bob' },
])('tells of the employees "$emps": $expected', ({ emps, expected }) => {
  const employees = ['Ann', 'Bob'].map((label, index) =>
    Employee.fromDto({ id: index + 1, label, appusername: label.toLowerCase() }),
  );
  const find = (id: number) => employees.find((employee) => employee.id.kezId === id);
  expect(crewOf(action('sow', at(7), { data: { emps } }), 'ann', find)).toBe(expected);
});

it('describes an action for the log without secrets and pictures', () => {
  // The action key has S2 in its middle, so leaking it would be noticed like the token id itself.
  const secrets = { image: 'S1', tokenid: 'S2', regId: 'S3', actionkey: 'annaS2170' };
  // The same secrets appear at the top and inside options, to cover nested data as well.
  const description = describeAction(
    action('dynform', at(7), { data: { ...secrets, dynformid: 30, options: { ...secrets, km: 12 } } }),
  );
  expect(description).toContain('"dynformid":30');
  expect(description).toContain('"km":12');
  expect(description).not.toMatch(/S[123]/);
});
