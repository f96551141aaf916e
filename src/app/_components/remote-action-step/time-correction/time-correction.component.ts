/*
 * Shows the time at which the screen was opened and reports a corrected time, a comment and the
 * answers to optional questions. The constructor takes defaults from the app parameters and the
 * client state; the fields set by the builder then decide which answers `getDataValues` adds.
 * `pickTime` alone fills `picked`, from which the shown time and the sent one derive.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslatePipe } from '@ngx-translate/core';
import { format, startOfMinute } from 'date-fns';
import { timeOutline } from 'ionicons/icons';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { ClientStateService } from '../../../_services/client-state/client-state.service';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { CheckboxComponent } from '../../checkbox/checkbox.component';
import { DateTimePickerService } from '../../date-time-picker/date-time-picker.service';
import { FieldButtonComponent } from '../../dyn-form/parts/field-button.component';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

/**
 * Common start of the two parameter names that preset `dpend` and `dpeot`.
 */
const PASSENGER_TRIP = 'kezmc.remoteaction-step.passenger-trip-end';
const MAX_COMMENT_LENGTH = 100;

/** When it happened. The user may correct the time within the day, add a comment and confirm facts about the day. */
@Component({
  selector: 'app-time-correction',
  templateUrl: './time-correction.component.html',
  imports: [CheckboxComponent, FieldButtonComponent, IonTextarea, StepFormComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimeCorrectionComponent extends RemoteActionStepComponent {
  descriptionKey = '';
  /** Finished text in place of the translated key. */
  description: string | undefined;
  hideComment = false;
  /**
   * This and the `show` fields below also govern the data: a question that is not shown adds no
   * key to the result.
   */
  showHomeOfficeCheckbox = false;
  showComingNightHasExternalStay = false;
  showLastNightWasExternalStay = false;
  showDPEnd = false;
  showDPEot = false;

  protected readonly timeOutline = timeOutline;
  protected readonly maxCommentLength = MAX_COMMENT_LENGTH;
  /**
   * Fixed once, so the shown time does not run on while the screen is open.
   */
  private readonly openedAt = new Date();
  /** Also when the user confirmed the time as it was. */
  private readonly picked = signal<Date | undefined>(undefined);
  protected readonly shownTime = computed(() => format(this.picked() ?? this.openedAt, 'HH:mm'));
  /**
   * Decided once in the constructor; true unless the parameters allow a correction.
   */
  protected readonly disabled: boolean;
  private comment: string | undefined;

  // Absent until the user touches the box or the working state knows better.
  protected isHomeOfficeDay: boolean;
  protected willStayedExternal: boolean | undefined;
  protected stayedExternal: boolean | undefined;
  protected dpend: boolean;
  protected dpeot: boolean;

  private readonly clientStateService = inject(ClientStateService);
  private readonly picker = inject(DateTimePickerService);

  constructor() {
    super();
    // A snapshot: parameters that arrive later do not change an open screen.
    const parameters = inject(AppParameterService).appParameters$.value;
    this.logger.log('TimeCorrectionComponent', 'Loaded parameters:', parameters);
    // With no parameters loaded each of these switches is off.
    const isSet = (key: string) => parameters?.getBooleanParameter(key) ?? false;
    this.disabled = !isSet('kezmc.use.time.correction');
    // Field initialisers have run before this body, so the service is already injected.
    const state = this.clientStateService.theState.value;
    this.isHomeOfficeDay = state?.currentDayIsHomeOfficeDay ?? false;
    // Undefined is kept here, unlike for the home office flag, so a question left open is not
    // reported as a no.
    this.stayedExternal = state?.lastDayExternalStay;
    this.willStayedExternal = state?.currentDayExternalStay;
    this.dpend = isSet(`${PASSENGER_TRIP}.end-default-active`);
    this.dpeot = isSet(`${PASSENGER_TRIP}.eot-default-active`);
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const picked = this.picked();
    // Picking 23:50:12 sends the timestamp of 23:50:00.
    const values: RemoteActionDataValue[] = [
      // 0 says that the time was not corrected.
      { key: 'edtTs', value: picked ? startOfMinute(picked).getTime() : 0 },
      { key: 'comment', value: this.comment },
    ];
    if (this.showHomeOfficeCheckbox) values.push({ key: 'ishomeofficeday', value: this.isHomeOfficeDay });
    if (this.showComingNightHasExternalStay)
      values.push({ key: 'willstayedexternal', value: this.willStayedExternal });
    if (this.showLastNightWasExternalStay) values.push({ key: 'stayedexternal', value: this.stayedExternal });
    // Either box brings both keys. With `dpeot` and `dpend` both true 'dpp_eot' wins; with neither
    // the flag is undefined. The car is read from the state at this moment, not from the
    // constructor's snapshot.
    if (this.showDPEnd || this.showDPEot)
      values.push(
        { key: 'dpflag', value: this.dpeot ? 'dpp_eot' : this.dpend ? 'dpp_end' : undefined },
        { key: 'curcarid', value: this.clientStateService.theState.value?.lastUsedCarId?.kezId },
      );
    return values;
  }

  protected async pickTime(): Promise<void> {
    // Keeps the picker closed even if a tap gets through to here.
    if (this.disabled) return;
    // A second correction starts from the first one, not from the opening time.
    const moment = this.picked() ?? this.openedAt;
    const picked = await this.picker.pick({ presentation: 'time', moment });
    // A picker that returns nothing leaves an earlier pick in place.
    if (picked) this.picked.set(picked);
  }

  protected commentChanged(comment: string | null | undefined): void {
    // Cuts at 100 UTF-16 units, whatever the field let through; null and undefined both become
    // undefined.
    this.comment = comment?.slice(0, MAX_COMMENT_LENGTH);
  }
}
