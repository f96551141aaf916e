import { ChangeDetectionStrategy, Component, computed, inject, OnInit, signal } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonInput } from '@ionic/angular/ion-input';
import { IonModal } from '@ionic/angular/ion-modal';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslatePipe } from '@ngx-translate/core';
import { format, formatISO, parseISO, startOfMinute } from 'date-fns';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { ClientStateService } from '../../../_services/client-state/client-state.service';
import type { RemoteActionDataValue } from '../../../_services/remote-action-builder/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';

const PASSENGER_TRIP = 'kezmc.remoteaction-step.passenger-trip-end';
const MAX_COMMENT_LENGTH = 100;

/** When it happened. The user may correct the time within the day, add a comment and confirm facts about the day. */
@Component({
  selector: 'app-time-correction',
  templateUrl: './time-correction.component.html',
  styleUrl: './time-correction.component.css',
  imports: [IonCheckbox, IonDatetime, IonInput, IonModal, IonTextarea, StepFormComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimeCorrectionComponent extends RemoteActionStepComponent implements OnInit {
  descriptionKey = '';
  /** Finished text in place of the translated key. */
  description: string | undefined;
  hideComment = false;
  showHomeOfficeCheckbox = false;
  showComingNightHasExternalStay = false;
  showLastNightWasExternalStay = false;
  showDPEnd = false;
  showDPEot = false;

  protected readonly maxCommentLength = MAX_COMMENT_LENGTH;
  protected readonly dateString = signal('');
  protected readonly formatedDate = computed(() => format(parseISO(this.dateString()), 'HH:mm'));
  protected readonly isPickerOpen = signal(false);
  protected readonly disabled: boolean;
  /** Also when the user confirmed the time as it was. */
  private dirtyDate = false;
  private comment: string | undefined;

  // Absent until the user touches the box or the working state knows better.
  protected isHomeOfficeDay: boolean;
  protected willStayedExternal: boolean | undefined;
  protected stayedExternal: boolean | undefined;
  protected dpend: boolean;
  protected dpeot: boolean;

  private readonly clientStateService = inject(ClientStateService);

  constructor() {
    super();
    const parameters = inject(AppParameterService).appParameters$.value;
    this.logger.log('TimeCorrectionComponent', 'Loaded parameters:', parameters);
    const isSet = (key: string) => parameters?.getBooleanParameter(key) ?? false;
    this.disabled = !isSet('kezmc.use.time.correction');
    const state = this.clientStateService.theState.value;
    this.isHomeOfficeDay = state?.currentDayIsHomeOfficeDay ?? false;
    this.stayedExternal = state?.lastDayExternalStay;
    this.willStayedExternal = state?.currentDayExternalStay;
    this.dpend = isSet(`${PASSENGER_TRIP}.end-default-active`);
    this.dpeot = isSet(`${PASSENGER_TRIP}.eot-default-active`);
  }

  ngOnInit(): void {
    this.dateString.set(formatISO(startOfMinute(new Date())));
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const values: RemoteActionDataValue[] = [
      // 0 says that the time was not corrected.
      { key: 'edtTs', value: this.dirtyDate ? startOfMinute(parseISO(this.dateString())).getTime() : 0 },
      { key: 'comment', value: this.comment },
    ];
    if (this.showHomeOfficeCheckbox) values.push({ key: 'ishomeofficeday', value: this.isHomeOfficeDay });
    if (this.showComingNightHasExternalStay)
      values.push({ key: 'willstayedexternal', value: this.willStayedExternal });
    if (this.showLastNightWasExternalStay) values.push({ key: 'stayedexternal', value: this.stayedExternal });
    if (this.showDPEnd || this.showDPEot)
      values.push(
        { key: 'dpflag', value: this.dpeot ? 'dpp_eot' : this.dpend ? 'dpp_end' : undefined },
        { key: 'curcarid', value: this.clientStateService.theState.value?.lastUsedCarId?.kezId },
      );
    return values;
  }

  protected openPicker(): void {
    if (!this.disabled) this.isPickerOpen.set(true);
  }

  protected dateChanged(picked: string | string[] | null | undefined): void {
    const date = Array.isArray(picked) ? picked[0] : picked;
    if (!date) return;
    this.dateString.set(date);
    this.dirtyDate = true;
  }

  protected commentChanged(comment: string | null | undefined): void {
    this.comment = comment?.slice(0, MAX_COMMENT_LENGTH);
  }
}
