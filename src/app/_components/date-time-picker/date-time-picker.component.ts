/*
 * Shows a calendar or clock in a modal and hands back what was picked by dismissing that modal.
 * The moment it is given is first moved to a minute that is on offer, then written as text with
 * its time zone, which is what the picker starts from. Done dismisses with the role 'confirm' and
 * the picked text, Cancel with 'cancel' and no data. The service that opens it takes any role but
 * 'confirm' as no choice.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addHours, setMinutes } from 'date-fns';
import { LoggingService } from '../../_services/logging/logging.service';
import { languageOf } from '../../_util/functions/month-text';
import { TimeUtils } from '../../_util/functions/time-utils';
import type { Presentation } from './date-time-picker.service';

/** Opened by `DateTimePickerService`. */
@Component({
  selector: 'app-date-time-picker',
  template: `
    <ion-datetime
      #picker
      size="cover"
      hourCycle="h23"
      [presentation]="presentation()"
      [value]="value()"
      [max]="maxYear()?.toString()"
      [minuteValues]="minuteValues()"
      [firstDayOfWeek]="1"
      [locale]="locale"
      [readonly]="isReadOnly()"
    >
      <span slot="time-label">{{ 'COMPONENTS.ION-DATETIME.LABELS.TIME' | translate }}</span>
      <ion-buttons slot="buttons">
        <ion-button (click)="close()">{{ 'COMPONENTS.ION-DATETIME.LABELS.CANCEL' | translate }}</ion-button>
        @if (!isReadOnly()) {
          <ion-button (click)="confirm(picker)">
            <strong>{{ 'COMPONENTS.ION-DATETIME.LABELS.DONE' | translate }}</strong>
          </ion-button>
        }
      </ion-buttons>
    </ion-datetime>
  `,
  styles: `
    /* The month's name and the arrows beside it share a line. */
    ion-datetime {
      font-size: min(1rem, 6vw);
      overflow-wrap: normal;
    }
    ion-datetime::part(calendar-day) {
      font-size: min(1.125rem, 5vw);
    }
    /* So do the buttons. */
    ion-button {
      font-size: min(var(--app-text-body), 6vw);
    }
  `,
  imports: [IonButton, IonButtons, IonDatetime, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimePickerComponent {
  readonly presentation = input.required<Presentation>();
  readonly moment = input<Date>();
  readonly maxYear = input<number>();
  readonly minuteValues = input<string>();
  readonly isReadOnly = input(false);

  private readonly modalController = inject(ModalController);
  private readonly logger = inject(LoggingService);
  /**
   * Read once when the picker is created; 'default' stands in where no language is known.
   */
  protected readonly locale = languageOf(inject(TranslateService)) ?? 'default';
  /**
   * Without a moment this takes the time at which it is computed. The clock is no signal, so the
   * value does not run on while the picker is open.
   */
  protected readonly value = computed(() =>
    TimeUtils.toISOStringWithTimezone(this.nearestOffered(this.moment() ?? new Date())),
  );

  protected async confirm(picker: IonDatetime): Promise<void> {
    // With buttons of its own in the slot, the picker takes over the selection into its value only
    // on this call. Reading the value before it would give back the old one.
    await picker.confirm();
    await this.modalController.dismiss(picker.value, 'confirm');
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss(undefined, 'cancel');
  }

  /** The toolkit would give back any other minute that it was opened with. */
  private nearestOffered(moment: Date): Date {
    // "0,15,30,45" becomes [0, 15, 30, 45]; without minuteValues it stays undefined and every
    // minute is allowed.
    const offered = this.minuteValues()?.split(',').map(Number);
    // A moment that is only shown keeps its exact minute, even one that is not on offer.
    if (!offered || this.isReadOnly()) return moment;
    const { minutes, increaseHour } = TimeUtils.roundToGivenMinutes(
      moment.getMinutes(),
      offered,
      this.logger,
    );
    // Rounding up may lead into the next hour: if 10:58 is rounded to minute 0 with increaseHour
    // set, adding the hour gives 11:58 and setting the minute 11:00. Late in the evening this
    // moves the date on as well.
    return setMinutes(addHours(moment, Number(increaseHour)), minutes);
  }
}
