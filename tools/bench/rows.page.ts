import {
  ChangeDetectionStrategy,
  Component,
  type EnvironmentInjector,
  input,
  inputBinding,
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
import { nextFrame, opening } from './opening.page';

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
  readonly groups = input.required<readonly RowGroup[]>();
}

/** Milliseconds until the first rows of a table are on the screen. */
export function openRows(injector: EnvironmentInjector, rows: number, groups: number): Promise<number> {
  const shown = Array.from({ length: groups }, (_, group) => ({
    heading: groups > 1 ? `J${500 + group} Bakery ${group}` : undefined,
    rows: Array.from({ length: rows / groups }, (__, index) => createRow(group * 100 + index)),
  }));
  return opening(injector, RowsPage, [inputBinding('groups', () => shown)]);
}

/** Milliseconds until a typed digit is on the screen. */
export async function typeInRows(): Promise<number> {
  const cell = document.querySelector<HTMLInputElement>('app-cell input[type=number]');
  if (!cell) throw new Error('No table is open');
  cell.focus();
  const runs: number[] = [];
  for (let digit = 1; digit < 10; digit++) {
    await nextFrame();
    const start = performance.now();
    cell.value = String(digit);
    cell.dispatchEvent(new Event('input', { bubbles: true }));
    await new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    runs.push(performance.now() - start);
  }
  return median(runs);
}
