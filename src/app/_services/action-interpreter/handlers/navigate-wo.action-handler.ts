/*
 * Starts the navigation to the employee's coordinates from the app parameters, under a translated
 * title for the home. There is no fallback to an address: without usable coordinates the user is
 * told that there is no location.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppParameterService } from '../../app-parameter/app-parameter.service';
import { NavigationService } from '../../navigation/navigation.service';
import { NoLocationToast } from '../../navigation/no-location-toast';
import { loadedText } from '../../texts/texts';
import { ActionHandler } from '../action-handler';

/** To the user's home. */
@Injectable({ providedIn: 'root' })
export class NavigateWoActionHandler implements ActionHandler {
  constructor(
    private readonly appParameterService: AppParameterService,
    private readonly navigationService: NavigationService,
    private readonly noLocation: NoLocationToast,
    private readonly translate: TranslateService,
  ) {}

  async executeAction(): Promise<void> {
    const parameters = this.appParameterService.appParameters$.value;
    const latitude = parameters?.getNumberParameter('emplat');
    const longitude = parameters?.getNumberParameter('emplon');
    // 0 stands for a position that nobody has entered.
    if (!latitude || !longitude) return this.noLocation.show();
    // Loaded only once the coordinates are known to be there, and awaited because the navigation
    // needs the finished text as its name.
    const name = await loadedText(this.translate, 'PLACE.PLACETYPE.HOME.TITLE');
    await this.navigationService.navigateTo({ name, coords: { latitude, longitude } });
  }
}
