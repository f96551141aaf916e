import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { MAKER } from '../../../environments/maker';
import { BackButtonComponent } from '../../_components/back-button/back-button.component';
import { LogoComponent } from '../../_components/logo/logo.component';
import { LoggingService } from '../../_services/logging/logging.service';

/** Who makes the app, and how to reach them. */
@Component({
  selector: 'app-nox-info',
  templateUrl: './nox-info.page.html',
  styleUrl: './nox-info.page.css',
  imports: [
    BackButtonComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    LogoComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoxInfoPage {
  private readonly logger = inject(LoggingService);

  readonly maker = MAKER;
  readonly phoneLink = `tel:${MAKER.phone.replace(/\s/g, '')}`;

  homepage(): void {
    this.logger.log('NoxInfoPage', '- Open Homepage');
    window.open(MAKER.website, '_blank', 'noopener');
  }
}
