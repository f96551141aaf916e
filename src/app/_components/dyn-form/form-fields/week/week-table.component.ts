/*
 * Lays out the week of a field as a table and tells its rows which days to draw. The field gives
 * columns and rows, the rules give the inputs, and the space on the screen decides the widths
 * through layOutWeek. Scrolling sideways moves a signal in half-day steps, from which the range of
 * near days for the rows is computed. The table also switches the optional days, asks before it
 * copies or deletes, and can bring the first faulty row into sight.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AlertService } from '../../../../_services/alert/alert.service';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { instantText, loadedText } from '../../../../_services/texts/texts';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { convertStringBool } from '../../../../_util/functions/convert-string-bool';
import { toText } from '../../../../_util/functions/values';
import { KezIcon } from '../../../kez-icon/kez-icon.component';
import { FormTables } from '../../rows/form-tables';
import { NearScreen } from '../../rows/near-screen';
import { injectRowDeletion } from '../../rows/row-deletion';
import { SidewaysDirective } from '../../rows/sideways.directive';
import { injectTableSpace } from '../../rows/table-space';
import type { DayColumn, WeekFormField } from './week-form-field';
import { layOutWeek } from './week-layout';
import { WeekRowComponent } from './week-row.component';
import type { WeekRules } from './week-rules';

/**
 * In pixels, for the space behind the days when the table has one.
 */
const END_WIDTH = 48;

/** The week of a field. Only the rows and days near the screen are drawn. */
@Component({
  selector: 'app-week-table',
  templateUrl: './week-table.component.html',
  styleUrl: './week-table.component.css',
  imports: [FormLabelPipe, KezIcon, NgTemplateOutlet, TranslatePipe, WeekRowComponent],
  providers: [NearScreen],
  hostDirectives: [SidewaysDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'table',
    appSideways: '',
    '[class.invalid]': 'isInvalid()',
    '[class.stacked]': 'layout().isStacked',
    '[style.--table-tracks]': 'layout().tracks',
    '[style.--table-width.px]': 'layout().width',
    '[style.--name-width.px]': 'layout().nameWidth',
    '[style.--row-height.px]': 'rowHeight()',
    '[style.--stuck-height.px]': 'stuckHeight()',
  },
})
export class WeekTableComponent {
  readonly field = input.required<WeekFormField>();
  readonly rules = input.required<WeekRules>();
  /** Holds the control that says whether the optional days are shown. */
  readonly formGroup = input.required<ControlGroup>();
  readonly isOpen = input(false);
  readonly isPreview = input(false);
  readonly showValidationErrors = input(false);

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * Absent where no form provides it; the table then is never drawn as a whole and registers
   * nothing.
   */
  private readonly form = inject(FormTables, { optional: true });
  private readonly translate = inject(TranslateService);
  private readonly alerts = inject(AlertService);
  private readonly sideways = inject(SidewaysDirective);
  private readonly injector = inject(Injector);
  private readonly deletion = injectRowDeletion();
  private readonly headings = viewChild<ElementRef<HTMLElement>>('headings');
  private readonly drawnRows = viewChildren(WeekRowComponent);
  private readonly room = injectTableSpace(this.headings);
  protected readonly rowHeight = this.room.rowHeight;
  protected readonly stuckHeight = this.room.stuckHeight;

  /**
   * Looked up by name, since the control may belong to another field. Without a plain Control of
   * that name this is undefined, and switching does nothing.
   */
  private readonly optionals = computed(() => {
    const control = this.formGroup().get(this.field().getOptionalVisibileName());
    return control instanceof Control ? control : undefined;
  });
  protected readonly showOptionalColumns = computed(() => convertStringBool(this.optionals()?.value));
  /**
   * A preview shows the optional days whatever their control says.
   */
  protected readonly days = computed(() =>
    this.field().colMatrix.filter(
      ({ optional }) => !optional || this.isPreview() || this.showOptionalColumns(),
    ),
  );
  protected readonly isWhole = computed(() => this.form?.areWhole() ?? false);
  /**
   * Follows the field, the number of shown days and the space, so switching the optional days on
   * computes the widths anew.
   */
  protected readonly layout = computed(() => {
    const { rowLabelWidth, cellWidth, hasOptionalColumns } = this.field();
    // An open field, or one with optional days outside a preview, keeps space at the end.
    // Otherwise endWidth is 0 and the days can share that space, too.
    const hasEnd = this.isOpen() || (hasOptionalColumns && !this.isPreview());
    return layOutWeek(
      { days: this.days().length, rowLabelWidth, cellWidth, endWidth: hasEnd ? END_WIDTH : 0 },
      { ...this.room.space(), isEndless: this.isWhole() },
    );
  });
  /**
   * Stays false until errors are to be shown, even if a row already lacks something.
   */
  protected readonly isInvalid = computed(
    () => this.showValidationErrors() && this.field().rows.some((row) => !row.valid()),
  );

  /** In half days, so that little changes while the table scrolls. */
  private readonly scrolled = signal(0);
  /** How many of the days have been in sight, or are about to be. */
  protected readonly daysNear = computed(() => {
    const { dayWidth, nameWidth, isStacked } = this.layout();
    const { width } = this.room.space();
    // Nothing is laid out yet.
    if (this.isWhole() || !width) return { first: 0, whole: Infinity, last: Infinity };
    // As a fraction of days: on a screen of 390 with a name of 156 and days of 206 it is 234 /
    // 206, about 1.14. A stacked name stands above the days and takes nothing from them.
    const inSight = (width - (isStacked ? 0 : nameWidth)) / dayWidth;
    const left = this.scrolled() / 2;
    // With 1.14 days in sight and the table scrolled by 1.5, `first` is 1, `whole` is 1 and `last`
    // is 3. Half a day is added so that the next one is drawn before it appears. Where less than a
    // day fits, Math.max keeps `whole` from falling below `first`.
    return {
      first: Math.floor(left),
      whole: Math.max(Math.floor(left), Math.floor(left + inSight) - 1),
      last: Math.floor(left + inSight + 0.5),
    };
  });

  protected readonly bin = computed(() => {
    const field = this.field();
    // The field words the question: its stem leads to the texts, and describe() names the row.
    return this.deletion({
      title: `${field.texts}.DELETE-ENTRY.TITLE`,
      message: `${field.texts}.DELETE-ENTRY.MESSAGE`,
      description: (row) => field.describe(row),
      remove: (row) => field.remove(row),
    });
  });

  constructor() {
    // Hands the form the host element together with the way to reveal a fault in it.
    this.form?.add(this.element, () => this.revealFault());
    // Each of them is as much as several rows of another table.
    inject(NearScreen).rowsPerFrame = 1;
    const end = new AbortController();
    inject(DestroyRef).onDestroy(() => end.abort());
    // Scroll events of inner elements do not bubble, so the host hears them only while capturing.
    // The signal removes the listener when the table is destroyed.
    const options = { capture: true, passive: true, signal: end.signal };
    this.element.addEventListener('scroll', (event) => this.follow(event), options);
  }

  protected get aidName(): string {
    return instantText(this.translate, `${this.field().texts}.COMPLETION-AID.ALERT.TITLE`);
  }

  protected switchOptionals(): void {
    this.optionals()?.set(!this.showOptionalColumns());
  }

  /**
   * Asks before the first row's values for a day go into the other rows. Nothing happens without a
   * first row or while the field is not open.
   */
  protected async completionAid(day: DayColumn): Promise<void> {
    const field = this.field();
    const [first] = field.rows;
    if (!first || !this.isOpen()) return;
    const name = toText(first.valueAt(field.nameControl));
    const text = (key: string, values?: Record<string, unknown>) =>
      loadedText(this.translate, `${field.texts}.COMPLETION-AID.ALERT.${key}`, values);
    // The name is passed under two keys, so the text of a field can use either. A tap beside the
    // alert does not close it; copying starts only with the confirmation.
    await this.alerts.show({
      title: await text('TITLE'),
      message: await text('MESSAGE', { day: day.label, empName: name, matName: name }),
      confirm: await text('CONFIRM'),
      confirmCssClass: 'danger',
      backdropDismiss: false,
      onConfirm: () => field.copyFirstRow(day),
    });
  }

  /**
   * Hears the scrolling of whatever lies inside the table, but only an element with the class
   * `part` counts. At 309 pixels and days of 206 the result is 3 half days. Smaller movements
   * leave the number, and so the rows, as they are.
   */
  private follow({ target }: Event): void {
    if (target instanceof Element && target.classList.contains('part'))
      this.scrolled.set(Math.floor((target.scrollLeft / this.layout().dayWidth) * 2));
  }

  /** Brings the first day that lacks something into sight. */
  private async revealFault(): Promise<void> {
    // Asks the controls and not the page, so a row that is not drawn yet is found as well.
    const found = this.drawnRows().find((each) => !each.row().valid());
    if (!found) return;
    const lacking = this.field().colMatrix.filter((day) => !this.field().dayOf(found.row(), day).valid());
    // The optional days are switched on only if each faulty day is hidden. If Monday and a hidden
    // Saturday both lack something, Monday is enough to show. A fault outside the days switches
    // nothing.
    if (lacking.length && !lacking.some((day) => this.days().includes(day))) this.optionals()?.set(true);
    found.draw();
    // Drawing the row and showing more days only change state so far. The faulty day has to be
    // rendered before it can be looked up and scrolled to. The injector is passed because this
    // runs outside an injection context.
    await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
    found.element.scrollIntoView({ block: 'center' });
    // Sideways comes after the row has been scrolled to, and aims at the first faulty day in it.
    this.sideways.bringOut(found.element.querySelector('.day.invalid'));
  }
}
