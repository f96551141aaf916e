import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BackButtonComponent } from '../../_components/back-button/back-button.component';
import { LoggingService } from '../../_services/logging/logging.service';

@Component({
  selector: 'app-not-found',
  templateUrl: './not-found.page.html',
  imports: [BackButtonComponent, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotFoundPage {
  readonly requestedUrl = inject(Router).url;

  constructor() {
    inject(LoggingService).warn('NotFoundPage', '- Could not open Page at path', this.requestedUrl);
  }
}
