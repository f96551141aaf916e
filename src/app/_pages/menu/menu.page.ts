import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppInfoComponent } from '../../_components/app-info/app-info.component';
import { KezIcon } from '../../_components/kez-icon/kez-icon.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { MenuEntry } from '../../_model/menu-entry';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { BUILT_IN_ENTRIES } from '../../_services/menu/built-in-entries';
import { MenuService } from '../../_services/menu/menu.service';
import { SyncService } from '../../_services/sync/sync.service';
import { loadedText } from '../../_services/texts/texts';
import { VisibilityService } from '../../_services/visibility/visibility.service';

/** One menu of the server's definition: the one that the address names. */
@Component({
  selector: 'app-menu',
  templateUrl: './menu.page.html',
  imports: [
    AppInfoComponent,
    IonButton,
    IonContent,
    IonItem,
    IonLabel,
    IonList,
    KezIcon,
    PageHeader,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuPage {
  private readonly actionInterpreter = inject(ActionInterpreterService);
  private readonly authenticationService = inject(AuthenticationService);
  private readonly errorService = inject(ErrorService);
  private readonly syncService = inject(SyncService);
  private readonly translate = inject(TranslateService);
  private readonly visibilityService = inject(VisibilityService);

  private readonly name =
    inject(Router)
      .url.replace(/[?#].*/, '')
      .split('/')
      .at(-1) ?? '';
  private readonly definition = toSignal(inject(MenuService).currentMenu$);
  private readonly isSyncing = toSignal(this.syncService.isSyncing$);

  protected readonly isSettings = this.name === 'settingsMenu';
  protected readonly titleKey = `TABS.${this.name.toUpperCase()}.TITLE`;
  protected readonly hasNoMenu = computed(() => !this.definition() && !this.isSyncing());
  protected readonly entries = this.isSettings
    ? BUILT_IN_ENTRIES.filter(({ visibility }) => !visibility || this.visibilityService.evaluate(visibility))
    : [];

  protected async run({ action }: MenuEntry): Promise<void> {
    if (!action) return;
    try {
      await this.actionInterpreter.executeAction(action);
    } catch (error) {
      await this.errorService.showErrorAlert(
        await loadedText(this.translate, 'PAGE.GENERIC-MENU.ERROR.ACTION'),
        error,
      );
    }
  }

  protected async startSync(): Promise<void> {
    await this.syncService.sync();
  }

  protected async logout(): Promise<void> {
    await this.authenticationService.logout();
  }
}
