import type { WritableSignal } from '@angular/core';
import type { SafeUrl } from '@angular/platform-browser';
import type { Column } from '../../../_services/form-engine/column';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import type { CellStyle } from './cell-style';

/** What a field with rows says of its table. It only reads; the table follows what it reads. One object for each field. */
export interface TableRules {
  /** Those whose type begins with "hidden" are not shown. */
  readonly columns: readonly Column[];
  /** At the end of each row while the form is open, such as a bin. */
  readonly actions?: readonly RowAction[];

  /** What the cells of the column can hold. Their width follows from that, never from a cell's state. */
  kind(column: Column): CellView['kind'];
  cell(row: ControlGroup, column: Column): CellView;
  /** Lines under the row, made of its own controls. Each must be the same object whenever it is asked for. */
  below?(row: ControlGroup): readonly TableRules[];
  /** Whether the row has its own line, not only those below. It has one unless this says otherwise. */
  isShown?(row: ControlGroup): boolean;
  look?(row: ControlGroup): 'checked' | 'scanned' | 'checked scanned' | 'sum' | '';
  /** For definitions that say more than an alignment. */
  style?(column: Column, row?: ControlGroup): CellStyle | undefined;

  /** Anywhere in the cell, its input or button included. Only in an open form, but for cells of the kind "info". */
  tapped?(row: ControlGroup, column: Column, event: Event): void;
  /** With each key: for what follows from the value, since the form may be stored before the input is left. */
  typed?(row: ControlGroup, column: Column): void;
  /** The user has changed the value: before the input is left or on Enter, and at once where nothing is typed. */
  committed?(row: ControlGroup, column: Column): void;
  /** The cell has the focus. Neither this nor the next is told while the cell is locked. */
  entered?(row: ControlGroup, column: Column): void;
  left?(row: ControlGroup, column: Column): void;
}

/**
 * What a cell shows and takes. Numbers are typed as "number" or, without a decimal key, "digits", texts as "words". What
 * "moment", "photo", "info" and "button" do is up to `tapped`.
 */
export interface CellView {
  readonly kind:
    | 'text'
    | 'number'
    | 'digits'
    | 'words'
    | 'check'
    | 'toggle'
    | 'choice'
    | 'moment'
    | 'photo'
    | 'info'
    | 'button';
  /** In place of the control's value. */
  readonly text?: string | undefined;
  /** While there is no value. Inputs show the column's label otherwise. */
  readonly placeholder?: string | undefined;
  readonly isLocked?: boolean | undefined;
  readonly options?: readonly Choice[] | undefined;
  readonly icon?: string | undefined;
  /** Behind the value. */
  readonly unit?: string | undefined;
  /** Below the value. */
  readonly note?: string | undefined;
  /**
   * The key of what stands below an invalid value, where it says more than that one is required. Empty where the table says
   * it elsewhere.
   */
  readonly problem?: string | undefined;
  /** Of a cell of the kind "photo" that holds one. */
  readonly picture?: string | SafeUrl | undefined;
  /** Typing replaces the whole content. */
  readonly clearOnFocus?: boolean | undefined;
  /** Of a cell of the kind "words": for an amount that stays as it was typed, comma and all. */
  readonly keyboard?: 'decimal';
  /** The control of a number holds the text as it was typed. */
  readonly keepsText?: boolean | undefined;
}

export interface Choice {
  readonly value: unknown;
  readonly label: string;
  /** Comes with the value: `committed` writes it where it belongs. */
  readonly code?: unknown;
  readonly isDisabled?: boolean;
}

export interface RowAction {
  /** An icon of the toolkit, such as "trash-outline". */
  readonly icon: string;
  /** The key of its name, for those who do not see the icon. */
  readonly name: string;
  readonly color?: string;
  isOffered?(row: ControlGroup): boolean;
  run(row: ControlGroup): void;
}

export interface RowGroup {
  readonly heading?: string | undefined;
  /** Beside the heading: what is wrong with the rows. */
  readonly problem?: string | undefined;
  readonly rows: readonly ControlGroup[];
  /** For a group that the user opens and closes by its heading. Kept by the view, so that it outlives the group's object. */
  readonly isFolded?: WritableSignal<boolean>;
}
