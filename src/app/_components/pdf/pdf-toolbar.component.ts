/*
 * Offers the buttons that zoom a PDF and turn its pages. Each button is an entry in a constant
 * table and gets the paper as an argument, so the tables hold no state and serve every toolbar
 * alike. Scale and page number stay in the paper, whose signals tell whether a button can be used.
 */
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

interface PaperButton {
  /** Ends the key of what it is called. */
  readonly name: string;
  readonly icon: string;
  readonly isEnabled: (paper: PdfPaperComponent) => boolean;
  readonly tap: (paper: PdfPaperComponent) => Promise<void>;
}

const ZOOM: readonly PaperButton[] = [
  {
    name: 'ZOOM-OUT',
    icon: 'remove',
    isEnabled: (paper) => paper.canZoomOut(),
    tap: (paper) => paper.zoomOut(),
  },
  { name: 'ZOOM-IN', icon: 'add', isEnabled: (paper) => paper.canZoomIn(), tap: (paper) => paper.zoomIn() },
];

const PAGES: readonly PaperButton[] = [
  {
    name: 'PREVIOUS',
    icon: 'chevron-up',
    // Pages count from 1. While no PDF is open the page number is 1 and the count 0, so neither 1
    // > 1 nor 1 < 0 holds and both buttons are disabled.
    isEnabled: (paper) => paper.pageNumber() > 1,
    tap: (paper) => paper.showPage(paper.pageNumber() - 1),
  },
  {
    name: 'NEXT',
    icon: 'chevron-down',
    isEnabled: (paper) => paper.pageNumber() < paper.pageCount(),
    tap: (paper) => paper.showPage(paper.pageNumber() + 1),
  },
];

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

  protected readonly groups = [
    { slot: 'start', buttons: ZOOM },
    { slot: 'end', buttons: PAGES },
  ];

  constructor() {
    // Registers `chevronDown` as "chevron-down" too, which is the form that the tables use.
    addIcons({ add, chevronDown, chevronUp, remove });
  }
}
