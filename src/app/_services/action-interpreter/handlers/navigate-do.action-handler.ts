/*
 * Starts the navigation to the place that the app parameters describe by name, coordinates and
 * address. Coordinates are preferred, the address made of city and street is the fallback, and
 * with neither the user gets a message that there is no location. The parameters are read anew for
 * each action, so a changed value counts from the next one on.
 */
import { Injectable } from '@angular/core';
import { toText } from '../../../_util/functions/values';
import { AppParameterService } from '../../app-parameter/app-parameter.service';
import { joinAddress } from '../../navigation/join-address';
import { NavigationService } from '../../navigation/navigation.service';
import { NoLocationToast } from '../../navigation/no-location-toast';
import { ActionHandler } from '../action-handler';

/** To the company. */
@Injectable({ providedIn: 'root' })
export class NavigateDoActionHandler implements ActionHandler {
  constructor(
    private readonly appParameterService: AppParameterService,
    private readonly navigationService: NavigationService,
    private readonly noLocation: NoLocationToast,
  ) {}

  async executeAction(): Promise<void> {
    const parameters = this.appParameterService.appParameters$.value;
    // The name goes along with either kind of target, but it is not enough to navigate by itself.
    const name = toText(parameters?.['compname']);
    const latitude = parameters?.getNumberParameter('complat');
    const longitude = parameters?.getNumberParameter('complon');
    const addr = joinAddress(toText(parameters?.['compcity']), toText(parameters?.['compfullstreet']));
    // 0 stands for a position that nobody has entered.
    if (latitude && longitude)
      await this.navigationService.navigateTo({ name, coords: { latitude, longitude } });
    else if (addr) await this.navigationService.navigateTo({ name, addr });
    else await this.noLocation.show();
  }
}
