/*
 * Takes the user from the wish to end the tour to the wizard for it. The required user actions for
 * the end of a tour come first, then the current tour is looked up, and jobs that are still open
 * lead to a question whose confirm button goes on to the same finishing step. After the wizard, a
 * balance is run on the peripherals if the tour had a card payment.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { RequiredUserActionLevel } from '../../../_model/required-user-action';
import type { Tour } from '../../../_model/tour';
import { AlertService } from '../../alert/alert.service';
import { GPSTrackService } from '../../gps-track/gps-track.service';
import { PeripheralsService } from '../../peripherals/peripherals.service';
import { TourEndRemoteActionBuilder } from '../../remote-action-builder/builders/tour-end.remote-action-builder';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionWizard } from '../../remote-action-builder/remote-action-wizard';
import { RemoteActionService } from '../../remote-action/remote-action.service';
import { loadedText } from '../../texts/texts';
import { TourService } from '../../tour/tour.service';
import { RequiredUserActionValidatorService } from '../../user-action-validator/required-user-action-validator.service';
import { ActionHandler } from '../action-handler';

const NAME = 'FinishTourActionHandler';

@Injectable({ providedIn: 'root' })
export class FinishTourActionHandler implements ActionHandler {
  constructor(
    private readonly context: PageBuilderContext,
    private readonly wizard: RemoteActionWizard,
    private readonly validator: RequiredUserActionValidatorService,
    private readonly tourService: TourService,
    private readonly gpsTrackService: GPSTrackService,
    private readonly remoteActionService: RemoteActionService,
    private readonly alertService: AlertService,
    private readonly translate: TranslateService,
    private readonly peripherals: PeripheralsService,
  ) {}

  async executeAction(): Promise<void> {
    // When the validator answers with false, the action ends here without a message, before any
    // tour is looked up.
    if (!(await this.validator.triggerLevel(RequiredUserActionLevel.END_TOUR))) return;
    const { clientStateService, servicejobsService, logger } = this.context;
    const tour = this.tourService.getTourById(clientStateService.theState.value?.tourId);
    if (!tour) {
      logger.warn(NAME, 'attempted to finish tour while no tour is available');
      return;
    }
    const jobs = servicejobsService.getServiceJobsForTourId(tour.id);
    // For an empty list every() is true, so a tour without jobs is finished without a question.
    // One unfinished job is enough to ask.
    if (jobs.every(({ isJobFinished }) => isJobFinished)) await this.finish(tour);
    else await this.askAboutOpenStops(tour);
  }

  private async askAboutOpenStops(tour: Tour): Promise<void> {
    const text = (name: string) => loadedText(this.translate, `ACTION.FINISH-TOUR.OPEN-STOPS.ALERT.${name}`);
    await this.alertService.show({
      title: await text('TITLE'),
      message: await text('MESSAGE'),
      confirm: await text('CONTINUE'),
      // Nobody waits for this call: a failure after the confirmation does not reach the caller of
      // executeAction.
      onConfirm: () => void this.finish(tour),
      confirmCssClass: 'danger',
    });
  }

  private async finish(tour: Tour): Promise<void> {
    const { context, tourService, gpsTrackService, remoteActionService } = this;
    const services = { tourService, gpsTrackService, remoteActionService };
    await this.wizard.open(new TourEndRemoteActionBuilder(context, services, tour), 'tabbar/mainMenu');
    context.logger.log(NAME, 'finish tour - needs balance:', tour.cardPaymentDone);
    // Comes after the wizard call has ended, and is skipped if that call fails. The flag is read
    // from the tour object that was found at the start; the tour is not looked up again.
    if (tour.cardPaymentDone) await this.peripherals.doBalance();
  }
}
