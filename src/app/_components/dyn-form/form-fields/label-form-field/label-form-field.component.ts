/*
 * Shows either a plain label or the month or week to which a form is turned. For paging, the start
 * of the period is parsed from the paging variable, and the text, the picker and the check for a
 * usable period build on it. The arrows and the picker only emit a paging event on the field; the
 * period shown here changes when another paging variable comes in.
 */
import { ChangeDetectionStrategy, Component, computed, inject, OnInit } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { getISOWeek, getISOWeekYear, isValid, parseISO } from 'date-fns';
import { AppParameterService } from '../../../../_services/app-parameter/app-parameter.service';
import { BlockingModalService } from '../../../../_services/blocking-modal/blocking-modal.service';
import { PagingDirection, PagingParams } from '../../../../_services/dyn-forms/form-period';
import { LoggingService } from '../../../../_services/logging/logging.service';
import { instantText } from '../../../../_services/texts/texts';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { monthText } from '../../../../_util/functions/month-text';
import { isString, toText } from '../../../../_util/functions/values';
import { KezIcon } from '../../../kez-icon/kez-icon.component';
import { FormFieldView } from '../../form-field-view';
import { LabelFormField } from './label-form-field';
import { TextSizeDirective } from '../../parts/text-size.directive';

const NAME = 'LabelFormFieldComponent';
const DEFAULT_MAX_YEARS = 8;

@Component({
  selector: 'app-label-form-field',
  templateUrl: './label-form-field.component.html',
  styleUrl: './label-form-field.component.css',
  imports: [FormLabelPipe, KezIcon, TextSizeDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LabelFormFieldComponent extends FormFieldView<LabelFormField> implements OnInit {
  protected readonly directions = PagingDirection;
  private readonly logger = inject(LoggingService);
  private readonly translate = inject(TranslateService);
  private readonly modals = inject(BlockingModalService);
  private readonly appParameters$ = inject(AppParameterService).appParameters$;

  protected readonly text = computed(() =>
    this.formField().isPaging ? this.periodText() : this.labelText(),
  );
  /**
   * The variable begins with a time in milliseconds, up to the first dash: "1740787200000-0" gives
   * 1 March 2025 in UTC. Without a variable, Number(undefined) is NaN and the date is invalid,
   * which isPageable catches.
   */
  private readonly periodStart = computed(() => new Date(Number(this.pagingVar()?.split('-')[0])));

  ngOnInit(): void {
    const { isPaging, subtype } = this.formField();
    this.logger.log(`Generate ${NAME} with subtype=${subtype ?? ''}`);
    // In a preview, an unusable period brings no warning.
    if (isPaging && !this.isPreview() && !this.isPageable())
      this.logger.warn(NAME, 'Unknown paging type:', this.pagingType(), '- Cannot parse paging var');
  }

  protected turn(direction: PagingDirection): void {
    this.logger.log(NAME, direction === PagingDirection.INCREASE ? 'page forward' : 'page back');
    this.page({ direction });
  }

  protected async pickPeriod(): Promise<void> {
    if (!this.isPageable()) return;
    // Imported on demand, so the picker need not be loaded with the label.
    const { PeriodPickerComponent } = await import('./period-picker.component');
    const inputs = { pagingType: this.pagingType(), start: this.periodStart(), maxYears: this.maxYears() };
    const look = { cssClass: 'half-sheet', breakpoints: [1], initialBreakpoint: 1, handle: false };
    const { role, data } = await this.modals.ask<Date>(PeriodPickerComponent, inputs, look);
    // Closing by cancel gives another role and no date, so the form hears nothing.
    if (role === 'confirm' && data) this.page({ newDate: data });
  }

  private page(params: PagingParams): void {
    this.formField().eventEmitter.next({ type: 'paging', params });
  }

  private isPageable(): boolean {
    return isValid(this.periodStart()) && ['month', 'week'].includes(this.pagingType() ?? '');
  }

  private periodText(): string {
    if (!this.isPageable()) return '';
    const start = this.periodStart();
    if (this.pagingType() === 'month') return monthText(start, this.translate);
    const prefix = instantText(this.translate, 'COMPONENT.LABEL-FORM-FIELD.WEEK');
    // The ISO year can differ from the calendar year: 29 December 2025 lies in week 1 of 2026.
    return `${prefix}${getISOWeek(start)} ${getISOWeekYear(start)}`;
  }

  private labelText(): string {
    const { text } = this.formField();
    // Text that begins like "2025-03" is tried as a date and shown as month and year. "2025-13"
    // fits the pattern but is no valid date, so it is shown unchanged, as "12 m" is.
    const date = isString(text) && /^\d{4}-\d\d/.test(text) ? parseISO(text) : undefined;
    return date && isValid(date) ? monthText(date, this.translate) : toText(text);
  }

  private maxYears(): number {
    const years = this.appParameters$.value?.getNumberParameter(
      'kezmc.dynform.formfields.paginglabel.maxyearsinpast',
    );
    // A parameter that is missing, zero, negative or fractional gives way to the default of 8.
    return years && Number.isInteger(years) && years > 0 ? years : DEFAULT_MAX_YEARS;
  }
}
