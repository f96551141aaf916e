import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { MapApp, MapApps } from '../../_platform/map-apps/map-apps';
import { AlertService } from '../alert/alert.service';
import { LoadingService } from '../loading/loading.service';
import { underIndicator } from '../loading/under-indicator';
import { LoggingService } from '../logging/logging.service';
import { OtherAppService } from '../other-app/other-app.service';
import { PreferencesService } from '../preferences/preferences.service';
import { loadedText } from '../texts/texts';
import { MAP_QUERIES, type NavigationTarget } from './map-query';

/** The same in every language. */
const NAMES: Record<MapApp, string> = {
  [MapApp.APPLE]: 'Apple Karten',
  [MapApp.GOOGLE]: 'Google Maps',
};
const SAVE = 'save';

/** Hands destinations to a map app: this app knows no routes. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly remember: (app: MapApp) => Promise<void>;

  constructor(
    private readonly logger: LoggingService,
    private readonly mapApps: MapApps,
    private readonly preferences: PreferencesService,
    private readonly alertService: AlertService,
    private readonly otherApp: OtherAppService,
    private readonly translate: TranslateService,
    loadingService: LoadingService,
  ) {
    this.remember = underIndicator(loadingService, (app) => preferences.setPreferredMapApp(app));
  }

  /** Ends when a map app has taken over, or when the user is asked for one. */
  async navigateTo(target: NavigationTarget): Promise<void> {
    const preferred = await this.preferences.getPreferredMapApp();
    // It may have been removed from the phone since.
    if (isMapApp(preferred) && (await this.open(preferred, target))) return;
    const installed: MapApp[] = [];
    for (const app of this.mapApps.supported) if (await this.mapApps.isInstalled(app)) installed.push(app);
    const [first, second] = installed;
    if (!first) await this.reportNone();
    else if (second) await this.letChoose(installed, target);
    else await this.otherApp.open(NAMES[first], () => this.open(first, target));
  }

  private open(app: MapApp, target: NavigationTarget): Promise<boolean> {
    const query = MAP_QUERIES[app](target);
    this.logger.log('NavigationService', '- open', app, query);
    return this.mapApps.open(app, query);
  }

  private async reportNone(): Promise<void> {
    const names = this.mapApps.supported.map((app) => NAMES[app]).join(', ');
    await this.alertService.show({
      title: await this.text('NO-NAV-APP.TITLE'),
      message: (await this.text('NO-NAV-APP.MESSAGE')) + names,
    });
  }

  private async letChoose(apps: readonly MapApp[], target: NavigationTarget): Promise<void> {
    const choose = async (app: MapApp, ticked: readonly string[]) => {
      if (ticked.includes(SAVE)) await this.remember(app);
      await this.otherApp.open(NAMES[app], () => this.open(app, target));
    };
    await this.alertService.show({
      title: await this.text('NAV-APP-SELECT.TITLE'),
      message: await this.text('NAV-APP-SELECT.MESSAGE'),
      inputs: [
        { type: 'checkbox', name: SAVE, value: SAVE, label: await this.text('NAV-APP-SELECT.SAVE-CHOICE') },
      ],
      additionalButtons: apps.map((app) => ({
        text: NAMES[app],
        handler: (ticked: readonly string[]) => void choose(app, ticked),
      })),
    });
  }

  private text(name: string): Promise<string> {
    return loadedText(this.translate, `SERVICE.NAVIGATION.${name}`);
  }
}

function isMapApp(stored: string | undefined): stored is MapApp {
  return stored !== undefined && stored in NAMES;
}
