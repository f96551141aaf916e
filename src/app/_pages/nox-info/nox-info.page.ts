/*
 * Offers the maker's details to the template, along with a phone link and a way to open the
 * homepage in a tab. All of the data comes from the MAKER constant.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { MAKER } from '../../../environments/maker';
import { LogoComponent } from '../../_components/logo/logo.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { openTab } from '../../_platform/browser-tab/open-tab';
import { LoggingService } from '../../_services/logging/logging.service';

/** Who makes the app, and how to reach them. */
@Component({
  selector: 'app-nox-info',
  templateUrl: './nox-info.page.html',
  styleUrl: './nox-info.page.css',
  imports: [IonButton, IonContent, LogoComponent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoxInfoPage {
  private readonly logger = inject(LoggingService);

  readonly maker = MAKER;
  /**
   * Whitespace is removed everywhere because a tel: link must not contain any: "012 34 56" becomes
   * "tel:0123456".
   */
  readonly phoneLink = `tel:${MAKER.phone.replace(/\s/g, '')}`;

  /**
   * Logged before the tab opens, so the attempt is on record even if opening fails.
   */
  homepage(): void {
    this.logger.log('NoxInfoPage', '- Open Homepage');
    openTab(MAKER.website);
  }
}
