import { signal } from '@angular/core';
import type { TranslateService } from '@ngx-translate/core';
import type { AlertService } from '../../../_services/alert/alert.service';
import { fixedColumns } from '../../../_services/form-engine/column';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { instantText, loadedText } from '../../../_services/texts/texts';
import { toAmount } from '../../../_util/functions/to-amount';
import { toText } from '../../../_util/functions/values';
import type { CellView, RowAction, TableRules } from './table-rules';

const TEXTS = 'COMPONENT.BILL-OF-QUANTITIES-FORM-FIELD';

/** What the line of a formula needs of its field. */
export interface FormulaUser {
  /** The control of the row that takes the result. */
  readonly result: string;
  /** The stem of the texts of the question that precedes the deletion of a formula. */
  readonly deletionTexts: string;
  /** @param isFinished the user has left the formula */
  calculate(row: ControlGroup, isFinished: boolean): void;
}

/** The line in which an amount of the row above is calculated, such as "12,5-0,3". */
export class FormulaRules implements TableRules {
  readonly columns = fixedColumns([['formular', 'words', '', 'left']]);
  readonly actions: readonly RowAction[];
  /** An input that was emptied must stay until it is left. */
  private readonly edited = signal<ControlGroup | undefined>(undefined);

  constructor(
    private readonly user: FormulaUser,
    private readonly alerts: AlertService,
    private readonly translate: TranslateService,
  ) {
    this.actions = [
      {
        icon: 'trash-outline',
        name: `${user.deletionTexts}.TITLE`,
        color: 'danger',
        run: (row) => void this.delete(row),
      },
    ];
  }

  kind(): CellView['kind'] {
    return 'words';
  }

  cell(row: ControlGroup): CellView {
    const text = (name: string) => instantText(this.translate, `${TEXTS}.${name}`);
    return this.isLocked(row)
      ? { kind: 'text', placeholder: text('FORMULAR-LOCKED') }
      : { kind: 'words', placeholder: text('FORMULAR-PLACEHOLDER') };
  }

  entered(row: ControlGroup): void {
    this.edited.set(row);
  }

  typed(row: ControlGroup): void {
    this.user.calculate(row, false);
  }

  /** An amount that was typed or scanned while the formula was empty stays. */
  left(row: ControlGroup): void {
    this.edited.set(undefined);
    if (toText(row.valueAt('formular'))) this.user.calculate(row, true);
  }

  /** A typed amount and a formula exclude each other. */
  private isLocked(row: ControlGroup): boolean {
    const isTyped = !toText(row.valueAt('formular')) && Boolean(toAmount(row.valueAt(this.user.result)));
    return isTyped && this.edited() !== row;
  }

  /** The result goes with its formula. */
  private async delete(row: ControlGroup): Promise<void> {
    const value = toText(row.valueAt('formular'));
    if (!value) return;
    const text = (name: string) =>
      loadedText(this.translate, `${this.user.deletionTexts}.${name}`, { value });
    await this.alerts.show({
      title: await text('TITLE'),
      message: await text('MESSAGE'),
      confirm: await text('CONFIRM'),
      confirmCssClass: 'danger',
      onConfirm: () => row.patch({ formular: null, [this.user.result]: null }),
    });
  }
}
