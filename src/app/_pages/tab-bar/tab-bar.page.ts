import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonTabBar } from '@ionic/angular/ion-tab-bar';
import { IonTabButton } from '@ionic/angular/ion-tab-button';
import { IonTabs } from '@ionic/angular/ion-tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { KezIcon } from '../../_components/kez-icon/kez-icon.component';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { injectClientState } from '../../_services/client-state/inject-client-state';
import { MenuService } from '../../_services/menu/menu.service';
import { VisibilityService } from '../../_services/visibility/visibility.service';
import { RootBackButton } from './root-back-button';
import { tabsOf } from './tabs';

/** The frame of the signed-in app: the tabs that the server's menus ask for, and the pages behind them. */
@Component({
  selector: 'app-tabbar',
  templateUrl: './tab-bar.page.html',
  imports: [IonLabel, IonTabBar, IonTabButton, IonTabs, KezIcon, TranslatePipe],
  providers: [RootBackButton],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TabBarPage {
  private readonly visibilityService = inject(VisibilityService);
  private readonly clientStateService = inject(ClientStateService);
  private readonly menu = toSignal(inject(MenuService).currentMenu$);
  // The same record comes again when it has changed.
  private readonly state = injectClientState();
  protected readonly isTabBarEnabled = toSignal(this.clientStateService.tabBarEnabled$);

  /** The toolkit marks it only when it changes, and the bar comes and goes with the menu. */
  protected readonly selectedTab = signal<string | undefined>(undefined);

  protected readonly tabs = computed(() => {
    const menu = this.menu();
    const isInTour = !!this.state()?.tourId;
    return (
      menu &&
      tabsOf(menu, isInTour, ({ visibility }) => !visibility || this.visibilityService.evaluate(visibility))
    );
  });

  constructor() {
    inject(RootBackButton);
  }
}
