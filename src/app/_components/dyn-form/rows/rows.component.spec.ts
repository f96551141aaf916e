/*
 * Tests the table of a field in the document: typing, tapping and revealing a row. `show` builds
 * it with one column of each kind and returns `calls`, in which the rules note what they were
 * told, in order. The tests then act on the elements and compare `calls` or the values of the
 * row's controls.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SilentLogger } from '../../../../testing/silent-logger';
import { provideTestTexts } from '../../../../testing/texts';
import { fixedColumns } from '../../../_services/form-engine/column';
import { notEmpty } from '../../../_services/form-engine/controls/checks';
import { Control } from '../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { LoggingService } from '../../../_services/logging/logging.service';
import { RowsComponent } from './rows.component';
import type { CellView, RowGroup, TableRules } from './table-rules';

const KINDS = ['text', 'number', 'words', 'info', 'button', 'check'] as const;

/**
 * Name and type of a column are both its kind, so the rules below can take the kind of a cell from
 * `type`.
 */
const columns = fixedColumns(KINDS.map((kind) => [kind, kind, kind.toUpperCase(), 'left']));

function rowOf(values: Record<string, unknown> = {}): ControlGroup {
  // Values that a test leaves out become null. Only the number has a check.
  return new ControlGroup(
    KINDS.map((kind) => [kind, new Control(values[kind] ?? null, kind === 'number' ? [notEmpty] : [])]),
  );
}

/**
 * Given inputs replace the default as a whole: a test that passes its own has to name `isOpen`
 * again if the form is to be open.
 */
async function show(groups: readonly RowGroup[], inputs: Record<string, unknown> = { isOpen: true }) {
  const calls: string[] = [];
  const note = (what: string) => (_row: ControlGroup, column: { name: string }) =>
    void calls.push(`${what} ${column.name}`);
  const rules: TableRules = {
    columns,
    kind: ({ type }) => type as CellView['kind'],
    // The row's own `check` value locks all of its cells, so a test locks them through data.
    cell: (row, { type }) => ({ kind: type as CellView['kind'], isLocked: row.valueAt('check') === true }),
    tapped: note('tapped'),
    committed: note('committed'),
  };
  TestBed.configureTestingModule({
    providers: [provideTestTexts(), { provide: LoggingService, useClass: SilentLogger }],
  });
  const fixture = TestBed.createComponent(RowsComponent, {
    bindings: Object.entries({ rules, groups, ...inputs }).map(([name, value]) =>
      inputBinding(name, () => value),
    ),
  });
  const element = fixture.nativeElement as HTMLElement;
  document.body.append(element);
  // Nothing can be queried before the first rendering is through.
  await fixture.whenStable();
  return { element, fixture, calls };
}

function enter(input: HTMLInputElement | null, text: string): void {
  if (!input) throw new Error('There is no input');
  // Setting the value by script fires no event, so both are sent as a browser would: one for the
  // typing, one for leaving the input.
  input.value = text;
  input.dispatchEvent(new Event('input'));
  input.dispatchEvent(new Event('change'));
}

it('hands over numbers, and nothing once the input is emptied', async () => {
  const row = rowOf({ number: '2,5' });
  const { element, calls } = await show([{ rows: [row] }]);
  const input = element.querySelector<HTMLInputElement>('[type=number]');
  // The input shows the comma as a point, yet showing it does not rewrite the control, which keeps
  // its text until something is typed.
  expect([input?.value, row.valueAt('number')]).toEqual(['2.5', '2,5']);
  enter(input, '12.50');
  expect(row.valueAt('number')).toBe(12.5);
  enter(input, '');
  expect(row.valueAt('number')).toBeNull();
  // `enter` sends two events each time, but only one commit may come of them.
  expect(calls).toEqual(['committed number', 'committed number']);
});

it.each([
  [true, false, ['text', 'number', 'words', 'info', 'button', 'check']],
  // What is locked can still be tapped as a part of its row, but its button does nothing.
  [true, true, ['text', 'number', 'words', 'info']],
  [false, false, ['info']],
])('tells of taps in an open form (%s) with locked cells (%s)', async (isOpen, check, expected) => {
  const { element, calls } = await show([{ rows: [rowOf({ check })] }], { isOpen });
  // Clicks what a finger would hit: the input or button in the cell, or the cell itself where it
  // holds neither.
  for (const cell of element.querySelectorAll<HTMLElement>('app-cell'))
    (cell.querySelector<HTMLElement>('input, textarea, button') ?? cell).click();
  expect(calls.filter((call) => call.startsWith('tapped'))).toEqual(expected.map((name) => `tapped ${name}`));
});

it('opens a folded group for a row that it is to reveal', async () => {
  const scrollIntoView = vi.fn();
  // Replaced on the prototype, because the row's own element does not exist until its group is
  // unfolded.
  Element.prototype.scrollIntoView = scrollIntoView;
  const isFolded = signal(true);
  const row = rowOf({ text: 'far' });
  const { element, fixture } = await show([{ heading: 'Fruit', isFolded, rows: [row] }]);
  // Shows that the row is missing at first, so that finding it later is the work of `reveal`.
  expect(element.querySelector('app-row')).toBeNull();
  await fixture.componentInstance.reveal(row);
  expect(element.querySelector('app-row')?.textContent).toContain('far');
  // Screen readers skip whatever else a table holds.
  expect(element.querySelector('h3')?.closest('[role=row]')).not.toBeNull();
  expect(scrollIntoView).toHaveBeenCalled();
});
