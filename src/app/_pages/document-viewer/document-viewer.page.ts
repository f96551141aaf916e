import {
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  type OnDestroy,
  type OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { add, chevronDown, chevronUp, remove } from 'ionicons/icons';
import type { RenderTask } from 'pdfjs-dist';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { FileManagerService } from '../../_services/file-manager/file-manager.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LoggingService } from '../../_services/logging/logging.service';
import { canCreateCanvas } from '../../_util/can-create-canvas';
import { type OpenPdf, openPdf } from '../../_util/pdf/open-pdf';

const NAME = 'DocumentViewerPage';
/** In layout pixels, before the user zooms in. */
const FITTED_WIDTH = 358;
const ZOOM_STEP = 1.2;

/** Shows a PDF page by page: a downloaded document, or a file of the temporary folder. */
@Component({
  selector: 'app-document-viewer',
  templateUrl: './document-viewer.page.html',
  styleUrl: './document-viewer.page.css',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonIcon,
    IonProgressBar,
    IonToolbar,
    PageHeader,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DocumentViewerPage implements OnInit, OnDestroy {
  /** Of a downloaded document. */
  readonly id = input<string>();
  /** In the temporary folder. */
  readonly filename = input<string>();
  readonly displayname = input<string>();

  private readonly extFilesService = inject(ExtFilesService);
  private readonly fileManager = inject(FileManagerService);
  private readonly logger = inject(LoggingService);
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  private readonly pdf = signal<OpenPdf | undefined>(undefined);
  private readonly zoomSteps = signal(0);
  /** Known once the browser has refused a canvas. */
  private readonly maxZoomSteps = signal(Infinity);
  private renderTask: RenderTask | undefined;
  /** The page or its size has changed since the last drawing began. */
  private isOutdated = false;
  private isDestroyed = false;

  protected readonly pageTitle = signal<string | undefined>(undefined);
  protected readonly isRendering = signal(false);
  protected readonly curPageNum = signal(1);
  protected readonly pageCount = computed(() => this.pdf()?.document.numPages ?? 0);
  protected readonly disablePreviousPage = computed(() => !this.pdf() || this.curPageNum() <= 1);
  protected readonly disableNextPage = computed(() => this.curPageNum() >= this.pageCount());
  protected readonly disableZoomOut = computed(() => this.zoomSteps() <= 0);
  protected readonly disableZoomIn = computed(() => this.zoomSteps() >= this.maxZoomSteps());

  protected readonly buttons = [
    {
      slot: 'start',
      buttons: [
        {
          name: 'ZOOM-OUT',
          icon: 'remove',
          isDisabled: this.disableZoomOut,
          tap: () => this.pdfViewZoomOut(),
        },
        { name: 'ZOOM-IN', icon: 'add', isDisabled: this.disableZoomIn, tap: () => this.pdfViewZoomIn() },
      ],
    },
    {
      slot: 'end',
      buttons: [
        {
          name: 'PREVIOUS',
          icon: 'chevron-up',
          isDisabled: this.disablePreviousPage,
          tap: () => this.pdfViewPrevious(),
        },
        {
          name: 'NEXT',
          icon: 'chevron-down',
          isDisabled: this.disableNextPage,
          tap: () => this.pdfViewNext(),
        },
      ],
    },
  ];
  private readonly load = underIndicator(inject(LoadingService), async (read: () => Promise<ArrayBuffer>) => {
    const pdf = await openPdf(await read());
    // The user may have gone back meanwhile.
    if (this.isDestroyed) await pdf.close();
    else this.pdf.set(pdf);
  });

  constructor() {
    addIcons({ add, chevronDown, chevronUp, remove });
  }

  async ngOnInit(): Promise<void> {
    const read = this.findFile();
    if (!read) return;
    await this.load(read);
    await this.draw();
  }

  ngOnDestroy(): void {
    this.isDestroyed = true;
    this.renderTask?.cancel();
    this.pdf()
      ?.close()
      .catch((error: unknown) => this.logger.warn(NAME, '- could not close the PDF', error));
  }

  protected async pdfViewZoomOut(): Promise<void> {
    this.zoomSteps.update((steps) => Math.max(0, steps - 1));
    await this.draw();
  }

  protected async pdfViewZoomIn(): Promise<void> {
    this.zoomSteps.update((steps) => Math.min(this.maxZoomSteps(), steps + 1));
    await this.draw();
  }

  protected async pdfViewPrevious(): Promise<void> {
    if (this.disablePreviousPage()) return;
    this.curPageNum.update((page) => page - 1);
    await this.draw();
  }

  protected async pdfViewNext(): Promise<void> {
    if (this.disableNextPage()) return;
    this.curPageNum.update((page) => page + 1);
    await this.draw();
  }

  private findFile(): (() => Promise<ArrayBuffer>) | undefined {
    const id = this.id();
    const filename = this.filename();
    if (id !== undefined) {
      const file = this.extFilesService.getExtFileById({ kezId: Number(id), objRef: 'kez/ExtFile' });
      if (file) {
        this.pageTitle.set(file.fileidentifier ?? '');
        return () => this.fileManager.getExtFileBlob(file.localFileName);
      }
      this.logger.error(NAME, '- Could not display extfile because extfile is null', id);
    } else if (filename) {
      this.pageTitle.set(this.displayname());
      return () => this.fileManager.getTempFileBlob(filename);
    }
    return undefined;
  }

  /** Two drawings on one canvas would mix: a running one is given up, and begins again with the latest values. */
  private async draw(): Promise<void> {
    this.isOutdated = true;
    this.renderTask?.cancel();
    const pdf = this.pdf();
    if (!pdf || this.isRendering()) return;
    this.isRendering.set(true);
    while (this.isOutdated && !this.isDestroyed) {
      this.isOutdated = false;
      try {
        await this.drawOnce(pdf);
      } catch (error) {
        const isCanceled = error instanceof Error && error.name === 'RenderingCancelledException';
        if (!isCanceled && !this.isDestroyed)
          this.logger.error(NAME, '- Failed Rendering page', this.curPageNum(), 'with error:', error);
      }
      this.renderTask = undefined;
    }
    this.isRendering.set(false);
  }

  private async drawOnce({ document }: OpenPdf): Promise<void> {
    const page = await document.getPage(this.curPageNum());
    if (this.isOutdated || this.isDestroyed) return;
    const targetWidth = FITTED_WIDTH * ZOOM_STEP ** this.zoomSteps();
    const viewport = page.getViewport({ scale: targetWidth / page.getViewport({ scale: 1 }).width });
    const [width, height] = [Math.floor(viewport.width), Math.floor(viewport.height)];
    if (!canCreateCanvas(width, height)) return this.stepBack(width, height);
    const canvas = Object.assign(this.canvas().nativeElement, { width, height });
    this.renderTask = page.render({ canvas, viewport });
    await this.renderTask.promise;
  }

  private stepBack(width: number, height: number): void {
    this.logger.log(NAME, '- no canvas of', width, 'x', height);
    if (this.disableZoomOut()) throw new Error('The page is too long to be drawn');
    this.zoomSteps.update((steps) => steps - 1);
    this.maxZoomSteps.set(this.zoomSteps());
    this.isOutdated = true;
  }
}
