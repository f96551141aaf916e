/*
 * Lets the user choose a year with a month or an ISO week, and closes the modal with a day in that
 * period. The values of the wheels are signals that start from the inputs and can be overwritten.
 * Another year recounts the weeks and, where needed, lowers the chosen one. The caller tells a
 * choice from a cancellation by the role.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonPicker } from '@ionic/angular/ion-picker';
import { IonPickerColumn } from '@ionic/angular/ion-picker-column';
import { IonPickerColumnOption } from '@ionic/angular/ion-picker-column-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { getISOWeek, getISOWeeksInYear, getISOWeekYear, getMonth, getYear, setISOWeek } from 'date-fns';

/**
 * The position is the month number of Date, 0 for January, so the order must stay.
 */
const MONTHS = [
  'JANUARY',
  'FEBRUARY',
  'MARCH',
  'APRIL',
  'MAY',
  'JUNE',
  'JULY',
  'AUGUST',
  'SEPTEMBER',
  'OCTOBER',
  'NOVEMBER',
  'DECEMBER',
];

/** Lets the user turn wheels to a month or week. */
@Component({
  selector: 'app-period-picker',
  templateUrl: './period-picker.component.html',
  imports: [
    IonButton,
    IonButtons,
    IonPicker,
    IonPickerColumn,
    IonPickerColumnOption,
    IonToolbar,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PeriodPickerComponent {
  readonly pagingType = input<string>();
  /** At which the period shown begins. */
  readonly start = input.required<Date>();
  /** How many years the wheel reaches back, this one included. */
  readonly maxYears = input.required<number>();

  protected readonly months = MONTHS;
  protected readonly isWeek = computed(() => this.pagingType() === 'week');
  /**
   * Weeks go by the ISO year: 1 January 2027 lies in week 53 of 2026, so the wheel starts at 2026.
   */
  protected readonly year = linkedSignal(() =>
    this.isWeek() ? getISOWeekYear(this.start()) : getYear(this.start()),
  );
  protected readonly month = linkedSignal(() => getMonth(this.start()));
  /** A year may lack the week 53 of the one before. */
  protected readonly week = linkedSignal<number, number>({
    source: () => this.weeks().length,
    // At first there is no previous value and the week of the start counts. Later the chosen week
    // is kept as far as the year allows: 53 in 2026 becomes 52 in 2025, and stays 52 on turning
    // back to 2026.
    computation: (last, previous) => Math.min(last, previous?.value ?? getISOWeek(this.start())),
  });
  protected readonly weeks = computed(() => {
    // 1 June surely lies in the ISO year of the same number, while 1 January may belong to the one
    // before.
    const lastWeek = getISOWeeksInYear(new Date(this.year(), 5, 1));
    return Array.from({ length: lastWeek }, (_, index) => index + 1);
  });
  /** The arrows may have led to any other. */
  protected readonly possibleYears = computed(() => {
    const last = new Date().getFullYear();
    const years = Array.from({ length: this.maxYears() }, (_, index) => last - index);
    // With three years counted back from 2026 and 2010 shown, this gives 2010, 2024, 2025, 2026.
    // The set drops the shown year if it is listed already.
    return [...new Set([...years, this.year()])].sort((a, b) => a - b);
  });

  private readonly modalController = inject(ModalController);

  protected async confirm(): Promise<void> {
    // 1 February is always within its own ISO year, so setISOWeek counts in the year chosen. It
    // keeps the weekday, so the result is some day of the week and not necessarily its Monday; a
    // month likewise gives its 5th, not its 1st.
    const date = this.isWeek()
      ? setISOWeek(new Date(this.year(), 1, 1), this.week())
      : new Date(this.year(), this.month(), 5);
    await this.modalController.dismiss(date, 'confirm');
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss(undefined, 'cancel');
  }
}
