/*
 * Logs a warning with the requested path as soon as it is created, and keeps that path for its
 * template.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { LoggingService } from '../../_services/logging/logging.service';

@Component({
  selector: 'app-not-found',
  templateUrl: './not-found.page.html',
  imports: [IonContent, PageHeader],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotFoundPage {
  /**
   * A string taken once at creation, so later navigation does not change what is shown.
   */
  readonly requestedUrl = inject(Router).url;

  constructor() {
    inject(LoggingService).warn('NotFoundPage', '- Could not open Page at path', this.requestedUrl);
  }
}
