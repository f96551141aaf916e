/*
 * Tells the user that there is no menu and offers two buttons, one for a synchronisation and one
 * for logging out. Both hand over to a service, and the component keeps no state of its own.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { SyncService } from '../../_services/sync/sync.service';

/** Stands in place of a menu that the server has not defined, with the ways out. */
@Component({
  selector: 'app-no-menu',
  template: `
    <div class="app-column">
      <h2>{{ 'MENU.NOMENU.TITLE' | translate }}</h2>
      <p>{{ 'MENU.NOMENU.SUBTITLE' | translate }}</p>
      <ion-button expand="block" (click)="startSync()">{{ 'MENU.NOMENU.SYNC' | translate }}</ion-button>
      <ion-button fill="clear" (click)="logout()">{{ 'MENU.NOMENU.LOGOUT' | translate }}</ion-button>
    </div>
  `,
  imports: [IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoMenuComponent {
  private readonly authenticationService = inject(AuthenticationService);
  private readonly syncService = inject(SyncService);

  /**
   * The component does not look at menu definitions, so whoever placed it has to replace it once a
   * menu is there.
   */
  protected async startSync(): Promise<void> {
    await this.syncService.sync();
  }

  /**
   * An error is not caught here; it passes on through the returned promise.
   */
  protected async logout(): Promise<void> {
    await this.authenticationService.logout();
  }
}
