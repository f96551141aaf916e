import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import type { PdfPaperComponent } from './pdf-paper.component';

/** Stands in the header and the footer, over the edge of the page, which would else move with every drawing. */
@Component({
  selector: 'app-pdf-progress',
  template: `
    @if (paper().isDrawing()) {
      <ion-progress-bar type="indeterminate" />
    }
  `,
  styles: `
    :host {
      position: absolute;
      z-index: 1;
      inset-inline: 0;
    }

    :host-context(ion-header) {
      bottom: 0;
    }

    :host-context(ion-footer) {
      top: 0;
    }
  `,
  imports: [IonProgressBar],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfProgressComponent {
  readonly paper = input.required<PdfPaperComponent>();
}
