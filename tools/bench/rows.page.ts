import {
  ApplicationRef,
  ChangeDetectionStrategy,
  Component,
  createComponent,
  type EnvironmentInjector,
  signal,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { FormTables } from '../../src/app/_components/dyn-form/rows/form-tables';
import { RowsComponent } from '../../src/app/_components/dyn-form/rows/rows.component';
import type { CellView, RowGroup, TableRules } from '../../src/app/_components/dyn-form/rows/table-rules';
import type { Column } from '../../src/app/_services/form-engine/column';
import { notEmpty } from '../../src/app/_services/form-engine/controls/checks';
import { Control } from '../../src/app/_services/form-engine/controls/control';
import { ControlGroup } from '../../src/app/_services/form-engine/controls/control-group';
import { median } from './measures.page';

const COLUMNS = [
  ['checked', 'OK', 'center', 'check'],
  ['extid', 'No.', 'right', 'text'],
  ['name', 'Article', 'left', 'text'],
  ['amtord', 'Ordered', 'right', 'text'],
  ['amtdlv', 'Delivered', 'right', 'number'],
  ['amtbillingdlv', 'Billed', 'right', 'number'],
  ['posvalue', 'Price', 'right', 'number'],
  ['reclamation', 'Recl.', 'center', 'toggle'],
  ['note', 'Remark', 'left', 'words'],
  ['showformular', 'fx', 'center', 'button'],
] as const;

const columns = (list: readonly (readonly [string, string, string, CellView['kind']])[]) =>
  list.map(([name, label, alignment, type], index): Column => ({
    index,
    name,
    source: name,
    type,
    label,
    alignment,
    required: false,
    width: undefined,
  }));

const kindOf = ({ type }: Column) => type as CellView['kind'];

const reclamation: TableRules = {
  columns: columns([
    ['reason', 'Reason', 'left', 'choice'],
    ['reduction', 'Reduction', 'right', 'digits'],
    ['info', 'Note', 'left', 'words'],
    ['photo', 'Photo', 'center', 'photo'],
  ]),
  kind: kindOf,
  cell: (_row, column) => ({
    kind: kindOf(column),
    options: [
      { value: 1, label: 'Damaged' },
      { value: 2, label: 'Missing' },
    ],
  }),
};

/** Like the check of a delivery. */
const rules: TableRules = {
  columns: columns(COLUMNS),
  kind: kindOf,
  cell: (row, column) => ({
    kind: kindOf(column),
    isLocked: column.name !== 'checked' && row.valueAt('checked') === true,
    icon: 'calculator-outline',
  }),
  below: (row) => (row.valueAt('reclamation') ? [reclamation] : []),
  look: (row) => (row.valueAt('checked') ? 'checked' : ''),
};

function createRow(index: number): ControlGroup {
  const values: Record<string, unknown> = {
    checked: index % 7 === 3,
    extid: 1000 + index,
    name: index % 3 ? `Apples, class ${index}` : `Organic wholemeal spelt bread, sliced ${index}`,
    amtord: index % 40,
    amtdlv: index % 5 ? index % 40 : null,
    amtbillingdlv: 12.5,
    posvalue: 1.25,
    reclamation: index === 2,
    note: '',
    showformular: false,
    reason: null,
    reduction: null,
    info: '',
    photo: null,
  };
  return new ControlGroup(
    Object.entries(values).map(([name, value]) => [
      name,
      new Control<unknown>(value, name === 'amtdlv' ? [notEmpty] : []),
    ]),
  );
}

@Component({
  selector: 'app-rows-page',
  template: `
    <ion-content>
      <div class="app-column">
        <p>A form</p>
        <app-rows [isOpen]="true" [rules]="rules" [groups]="groups()" />
        <p>The end</p>
      </div>
    </ion-content>
  `,
  styles: ':host { display: block; height: 100vh; }',
  imports: [IonContent, RowsComponent],
  providers: [FormTables],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class RowsPage {
  readonly rules = rules;
  readonly groups = signal<readonly RowGroup[]>([]);
}

const RUNS = 3;

/** Milliseconds until the first rows of a table are on the screen, once the app has shown one. */
export async function openRows(injector: EnvironmentInjector, rows: number, groups: number): Promise<number> {
  await openOnce(injector, rows, groups);
  const runs: number[] = [];
  while (runs.length < RUNS) runs.push(await openOnce(injector, rows, groups));
  return median(runs);
}

/** Milliseconds until a typed digit is on the screen. */
export async function typeInRows(): Promise<number> {
  const input = document.querySelector<HTMLInputElement>('app-cell input[type=number]');
  if (!input) throw new Error('No table is open');
  input.focus();
  const runs: number[] = [];
  for (let digit = 1; digit < 10; digit++) {
    await nextFrame();
    const start = performance.now();
    input.value = String(digit);
    input.dispatchEvent(new Event('input', { bubbles: true }));
    await new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    runs.push(performance.now() - start);
  }
  return median(runs);
}

async function openOnce(injector: EnvironmentInjector, rows: number, groups: number): Promise<number> {
  const hostElement = document.createElement('app-rows-page');
  document.body.replaceChildren(hostElement);
  const start = performance.now();
  const page = createComponent(RowsPage, { environmentInjector: injector, hostElement });
  page.instance.groups.set(
    Array.from({ length: groups }, (_, group) => ({
      heading: groups > 1 ? `J${500 + group} Bakery ${group}` : undefined,
      rows: Array.from({ length: rows / groups }, (__, index) => createRow(group * 100 + index)),
    })),
  );
  injector.get(ApplicationRef).attachView(page.hostView);
  while (!hostElement.querySelector('app-cell input')) await nextFrame();
  const opening = (await nextFrame()) - start;
  // What the opening leaves for later belongs to it.
  await new Promise((resolve) => setTimeout(resolve, 500));
  return opening;
}

function nextFrame(): Promise<number> {
  return new Promise((resolve) => requestAnimationFrame(() => resolve(performance.now())));
}
