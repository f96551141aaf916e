/*
 * Opens one PDF for reading, chosen by the inputs: a file name in the temporary folder or the id
 * of a downloaded document. The computed file turns either into a title and a read function; the
 * header takes the title, and the paper takes the function and is in turn shared with the progress
 * bar and the toolbar.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { TranslatePipe } from '@ngx-translate/core';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { PdfPaperComponent } from '../../_components/pdf/pdf-paper.component';
import { PdfProgressComponent } from '../../_components/pdf/pdf-progress.component';
import { PdfToolbarComponent } from '../../_components/pdf/pdf-toolbar.component';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { FileManagerService } from '../../_services/file-manager/file-manager.service';
import { LoggingService } from '../../_services/logging/logging.service';

const NAME = 'DocumentViewerPage';

/** Shows a PDF page by page: a downloaded document, or a file of the temporary folder. */
@Component({
  selector: 'app-document-viewer',
  template: `
    @let opened = file();
    <ion-header [pageTitle]="opened?.title ?? ('PAGE.PLANMARKER.TITLE.HEADER' | translate)" withBack>
      <app-pdf-progress [paper]="paper" />
    </ion-header>
    <ion-content [scrollY]="false">
      <app-pdf-paper #paper [read]="opened?.read" />
    </ion-content>
    <ion-footer><app-pdf-toolbar [paper]="paper" /></ion-footer>
  `,
  imports: [
    IonContent,
    IonFooter,
    PageHeader,
    PdfPaperComponent,
    PdfProgressComponent,
    PdfToolbarComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DocumentViewerPage {
  /** Of a downloaded document. */
  readonly id = input<string>();
  /** In the temporary folder. */
  readonly filename = input<string>();
  readonly displayname = input<string>();

  private readonly extFilesService = inject(ExtFilesService);
  private readonly fileManager = inject(FileManagerService);
  private readonly logger = inject(LoggingService);

  /**
   * Undefined when no document is found; the header then falls back to the translated title and
   * the paper gets nothing to read.
   */
  protected readonly file = computed(() => {
    const name = this.filename();
    // A file name wins over an id if both are given; an empty one counts as none. Without a
    // display name the header shows the translated title.
    if (name) return { title: this.displayname(), read: () => this.fileManager.getTempFileBlob(name) };
    // The id arrives as text and is compared as a number, so "12" looks for 12. A missing id
    // becomes NaN.
    const document = this.extFilesService.getExtFileById({ kezId: Number(this.id()), objRef: 'kez/ExtFile' });
    if (!document) {
      this.logger.error(NAME, '- Could not display extfile because extfile is null', this.id());
      return undefined;
    }
    // An absent fileidentifier becomes an empty title, which keeps the header from falling back to
    // the translated one.
    return {
      title: document.fileidentifier ?? '',
      // Passed as a function, so computing the file reads nothing yet; the content is fetched when
      // read is called.
      read: () => this.fileManager.getExtFileBlob(document.localFileName),
    };
  });
}
