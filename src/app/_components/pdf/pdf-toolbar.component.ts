import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { add, chevronDown, chevronUp, remove } from 'ionicons/icons';
import type { PdfPaperComponent } from './pdf-paper.component';
import { PdfProgressComponent } from './pdf-progress.component';

/** Zooms and turns the pages of a PDF; stands in the footer. */
@Component({
  selector: 'app-pdf-toolbar',
  templateUrl: './pdf-toolbar.component.html',
  styleUrl: './pdf-toolbar.component.css',
  imports: [IonButton, IonButtons, IonIcon, IonToolbar, PdfProgressComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfToolbarComponent {
  readonly paper = input.required<PdfPaperComponent>();

  constructor() {
    addIcons({ add, chevronDown, chevronUp, remove });
  }
}
