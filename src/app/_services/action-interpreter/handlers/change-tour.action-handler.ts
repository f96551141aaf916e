/*
 * Clears the tour from the client state and returns to the main menu once the user has confirmed.
 * The actions required for CHANGE_TOUR come first, and without them the question is not shown at
 * all. `leaveTour` runs from the confirm button, so `executeAction` does not wait for its result.
 */
import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import { RequiredUserActionLevel } from '../../../_model/required-user-action';
import { AlertService } from '../../alert/alert.service';
import { ClientStateService } from '../../client-state/client-state.service';
import { loadedText } from '../../texts/texts';
import { RequiredUserActionValidatorService } from '../../user-action-validator/required-user-action-validator.service';
import { ActionHandler } from '../action-handler';

/** Leaves the current tour without ending it. The server need not know. */
@Injectable({ providedIn: 'root' })
export class ChangeTourActionHandler implements ActionHandler {
  constructor(
    private readonly validator: RequiredUserActionValidatorService,
    private readonly clientState: ClientStateService,
    private readonly alertService: AlertService,
    private readonly navigation: NavController,
    private readonly translate: TranslateService,
  ) {}

  async executeAction(): Promise<void> {
    if (!(await this.validator.triggerLevel(RequiredUserActionLevel.CHANGE_TOUR))) return;
    const text = (name: string) => loadedText(this.translate, `ACTION.CHANGE-TOUR.ALERT.${name}`);
    await this.alertService.show({
      title: await text('TITLE'),
      message: await text('MESSAGE'),
      confirm: await text('CONTINUE'),
      onConfirm: () => void this.leaveTour(),
      confirmCssClass: 'danger',
    });
  }

  private async leaveTour(): Promise<void> {
    // Tour and trip stop are cleared one after the other and before the navigation, so that the
    // main menu does not open with the old tour still set.
    await this.clientState.setTourId(undefined);
    await this.clientState.setCurrentTourBtripStop(undefined);
    // Sets a new root, so that going back does not return to pages of the tour just left.
    await this.navigation.navigateRoot('/tabbar/mainMenu');
  }
}
