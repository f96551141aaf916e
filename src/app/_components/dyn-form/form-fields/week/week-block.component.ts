/*
 * Lays out the inputs of one week cell, line by line, from a description in the block. A line
 * without a condition is shown; one with a condition is asked with the present group, so it can
 * depend on other values of the same day or row. A part with a text, even an empty one, becomes a
 * label around its input, with text and unit behind it. Other parts get a small caption above, if
 * they have one, which is translated unless marked as written.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { CellComponent } from '../../rows/cell.component';
import type { WeekBlock } from './week-rules';

/** The inputs of one cell field, with their texts. */
@Component({
  selector: 'app-week-block',
  template: `
    @for (line of block().lines; track line) {
      @if (line.isShown?.(group()) ?? true) {
        <div class="inputs">
          @for (part of line.parts; track part) {
            @if (part.text !== undefined) {
              <label>
                <app-cell
                  [row]="group()"
                  [column]="part.column"
                  [rules]="part.rules"
                  [isOpen]="isOpen()"
                  [showValidationErrors]="showValidationErrors()"
                />
                <span>{{ part.text | formLabel }} {{ part.unit | formLabel }}</span>
              </label>
            } @else {
              <div class="input">
                @if (part.caption) {
                  <small>{{ part.isCaptionAsWritten ? part.caption : (part.caption | formLabel) }}</small>
                }
                <app-cell
                  [row]="group()"
                  [column]="part.column"
                  [rules]="part.rules"
                  [isOpen]="isOpen()"
                  [showValidationErrors]="showValidationErrors()"
                />
              </div>
            }
          }
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }

    .inputs {
      display: flex;
      flex-wrap: wrap;
      align-items: end;
    }

    .input {
      flex: 1 1 4rem;
      min-width: 0;
    }

    small {
      display: block;
      padding-inline: var(--app-space-1);
      color: var(--ion-color-medium);
      font-size: var(--app-text-small);
      line-height: 1.2;
    }

    label {
      display: flex;
      flex: 1 1 auto;
      align-items: center;
      line-height: 1.2;
      text-align: start;
    }
  `,
  imports: [CellComponent, FormLabelPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.height.px]': 'block().height' },
})
export class WeekBlockComponent {
  /**
   * Lines and parts are tracked by identity, so a block built anew makes Angular create its inputs
   * again. Its height is set on the host in pixels.
   */
  readonly block = input.required<WeekBlock>();
  /** Holds the controls: a day, or the row. */
  readonly group = input.required<ControlGroup>();
  /**
   * Closed unless the parent says otherwise; passed on to the cells as it is.
   */
  readonly isOpen = input(false);
  readonly showValidationErrors = input(false);
}
