import { Injectable } from '@angular/core';
import { startOfDay } from 'date-fns';
import type { RequiredUserActionParams } from '../../../_model/required-user-action';
import type { Tour } from '../../../_model/tour';
import { TimeUtils } from '../../../_util/functions/time-utils';
import { toText } from '../../../_util/functions/values';
import { ClientStateService } from '../../client-state/client-state.service';
import { DynFormsService } from '../../dyn-forms/dyn-forms.service';
import { TourService } from '../../tour/tour.service';
import type { RequiredUserActionValidator } from '../required-user-action-validator';
import { RequirementWarningService } from '../requirement-warning.service';

const TEXTS = 'REQUIRED-USER-ACTION.TOUREACHDAYFORM';

/** A form was filled in as many times as the current tour has had days, both its first day and today counted. */
@Injectable({ providedIn: 'root' })
export class TourEachDayFormRequiredUserAction implements RequiredUserActionValidator {
  readonly type = 'toureachdayform';

  constructor(
    private readonly clientState: ClientStateService,
    private readonly tours: TourService,
    private readonly dynForms: DynFormsService,
    private readonly warning: RequirementWarningService,
  ) {}

  async isFullfilled(params: RequiredUserActionParams): Promise<boolean> {
    const { amountofforms, amountofdays } = await this.count(params);
    return amountofforms >= amountofdays;
  }

  async showSoftWarning(params: RequiredUserActionParams): Promise<boolean> {
    return this.warning.show({
      title: `${TEXTS}.SOFT.TITLE`,
      message: `${TEXTS}.SOFT.MESSAGE`,
      values: await this.count(params),
      confirm: `${TEXTS}.SOFT.CONFIRM`,
      cancel: `${TEXTS}.SOFT.CANCEL`,
    });
  }

  async showHardWarning(params: RequiredUserActionParams): Promise<void> {
    await this.warning.show({
      title: `${TEXTS}.HARD.TITLE`,
      message: `${TEXTS}.HARD.MESSAGE`,
      values: await this.count(params),
      // The servers' own translations have it there.
      cancel: 'REQUIRED-USER-ACTION.PHOTODOC.TOUREACHDAYFORM.CANCEL',
    });
  }

  /** Under the names that the texts use. Without a tour nothing is asked for. */
  private async count(params: RequiredUserActionParams) {
    const id = { kezId: Number(params?.['formid']), objRef: 'kez/DynForm' };
    const form = this.dynForms.getDynFormById(id);
    const tour = this.tours.getTourById(this.clientState.theState.value?.tourId);
    const start = tour && startOf(tour);
    return {
      formname: form?.name ?? '_undefined_',
      amountofdays: start === undefined ? 0 : TimeUtils.getDayBetweenTimestamps(start, Date.now()),
      amountofforms:
        start === undefined || !form
          ? 0
          : await this.dynForms.getAmountOfFinishedDynFormForObjRefSince(
              id,
              toText(params?.['objRef']),
              start,
            ),
    };
  }
}

/**
 * The first moment of the first day: the form may be filled in before the driver was to leave. A tour without a plan, or
 * one that is driven earlier, begins today.
 */
function startOf({ plannedstarttstamp }: Tour): number {
  return startOfDay(Math.min(plannedstarttstamp ?? Infinity, Date.now())).getTime();
}
