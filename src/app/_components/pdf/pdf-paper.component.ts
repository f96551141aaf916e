import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  type OnDestroy,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { PageViewport, PDFPageProxy, RenderTask } from 'pdfjs-dist';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LoggingService } from '../../_services/logging/logging.service';
import { canCreateCanvas } from '../../_util/can-create-canvas';
import { type OpenPdf, openPdf } from '../../_util/pdf/open-pdf';
import { fittedSize, type Size, zoomedIn, zoomedOut } from './scale';

const NAME = 'PdfPaperComponent';

export interface DrawnPage {
  /** Counted from 1. */
  readonly number: number;
  /** At the size that the page has by itself. */
  readonly viewport: PageViewport;
}

/**
 * Draws a PDF page by page, to be scrolled and zoomed. What stands inside of it lies over the page and is as large as the
 * page is shown. `PdfToolbarComponent` has the buttons.
 */
@Component({
  selector: 'app-pdf-paper',
  template: `
    <div #scroller class="scroller">
      <div #sheet class="sheet" [style.width.px]="size().width" [style.height.px]="size().height">
        <canvas #canvas width="0" height="0"></canvas>
        <ng-content />
      </div>
      <ng-content select="[below]" />
    </div>
  `,
  styles: `
    .scroller {
      position: absolute;
      inset: 0;
      overflow: auto;
      /* Fingers that zoom must not zoom the whole app. */
      touch-action: pan-x pan-y;
    }

    .sheet {
      position: relative;
      margin: 0 auto;
    }

    canvas {
      display: block;
      width: 100%;
      height: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfPaperComponent implements OnDestroy {
  /** Reads the document; absent while there is none. */
  readonly read = input.required<(() => Promise<ArrayBuffer>) | undefined>();
  /** How small the page may be drawn: a scale divides the size of a page that fits on a phone. */
  readonly maxScale = input(1);
  /** Finds the scale of the largest page that may be drawn. Without it each larger one is tried until the browser refuses. */
  readonly findMinScale = input<(fitted: Size) => number>();

  private readonly injector = inject(Injector);
  private readonly logger = inject(LoggingService);
  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');
  private readonly sheet = viewChild.required<ElementRef<HTMLElement>>('sheet');
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  private readonly pdf = signal<OpenPdf | undefined>(undefined);
  private readonly scale = signal(1);
  private readonly minScale = signal(0);
  private readonly requestedPage = signal(1);
  private readonly shownPage = signal<DrawnPage | undefined>(undefined);
  private readonly isBusy = signal(false);
  private renderTask: RenderTask | undefined;
  /** The page or its size has changed since the last drawing began. */
  private isOutdated = false;
  private isDestroyed = false;

  readonly pageNumber = this.requestedPage.asReadonly();
  readonly pageCount = computed(() => this.pdf()?.document.numPages ?? 0);
  /** Stays the same object while the page is zoomed. */
  readonly drawnPage = this.shownPage.asReadonly();
  readonly isDrawing = this.isBusy.asReadonly();
  readonly canZoomOut = computed(() => this.scale() < this.maxScale());
  readonly canZoomIn = computed(() => this.scale() > this.minScale());

  /** Follows the zoom at once, while the picture on it is drawn anew. */
  protected readonly size = computed(() => {
    const page = this.shownPage();
    return page ? fittedSize(page.viewport, this.scale()) : { width: 0, height: 0 };
  });

  private readonly load = underIndicator(inject(LoadingService), async (read: () => Promise<ArrayBuffer>) => {
    const pdf = await openPdf(await read());
    // The user may have gone back meanwhile.
    if (this.isDestroyed) await pdf.close();
    else this.pdf.set(pdf);
  });

  constructor() {
    effect(() => {
      const read = this.read();
      if (read) void untracked(() => this.load(read).then(() => this.draw()));
    });
  }

  ngOnDestroy(): void {
    this.isDestroyed = true;
    this.renderTask?.cancel();
    release(this.canvas().nativeElement);
    this.pdf()
      ?.close()
      .catch((error: unknown) => this.logger.warn(NAME, '- could not close the PDF', error));
  }

  async zoomOut(): Promise<void> {
    if (this.canZoomOut()) await this.zoomTo(zoomedOut(this.scale(), this.maxScale()));
  }

  async zoomIn(): Promise<void> {
    if (this.canZoomIn()) await this.zoomTo(zoomedIn(this.scale(), this.minScale()));
  }

  /** Ends when the page is drawn, unless another one is asked for meanwhile. */
  async showPage(number: number): Promise<void> {
    if (number < 1 || number > this.pageCount() || number === this.requestedPage()) return;
    this.requestedPage.set(number);
    await this.draw();
  }

  /**
   * Scrolls until that point is in the middle, as far as the page reaches.
   * @param point as parts of the width and the height of the page
   * @param covered the part of the screen, at its lower end, that something else covers
   */
  center([left, top]: readonly [number, number], covered = 0): void {
    const scroller = this.scroller().nativeElement;
    const sheet = this.sheet().nativeElement;
    const view = scroller.getBoundingClientRect();
    const seenHeight = Math.min(view.bottom, innerHeight * (1 - covered)) - view.top;
    scroller.scrollTo(
      sheet.offsetLeft + left * sheet.offsetWidth - scroller.clientWidth / 2,
      sheet.offsetTop + top * sheet.offsetHeight - seenHeight / 2,
    );
  }

  private async zoomTo(scale: number): Promise<void> {
    const view = this.scroller().nativeElement.getBoundingClientRect();
    const sheet = this.sheet().nativeElement.getBoundingClientRect();
    // Of what is seen of the page: a small one would else run away when it grows.
    const middle = [
      middleOf(view.left, view.right, sheet.left, sheet.right),
      middleOf(view.top, view.bottom, sheet.top, sheet.bottom),
    ] as const;
    this.scale.set(scale);
    afterNextRender({ write: () => this.center(middle) }, { injector: this.injector });
    await this.draw();
  }

  /** Two drawings on one canvas would mix: a running one is given up, and begins again with the latest values. */
  private async draw(): Promise<void> {
    this.isOutdated = true;
    this.renderTask?.cancel();
    const pdf = this.pdf();
    if (!pdf || this.isBusy()) return;
    this.isBusy.set(true);
    while (this.isOutdated && !this.isDestroyed) {
      this.isOutdated = false;
      try {
        await this.drawOnce(pdf);
      } catch (error) {
        const isCanceled = error instanceof Error && error.name === 'RenderingCancelledException';
        if (!isCanceled && !this.isDestroyed)
          this.logger.error(NAME, '- Failed Rendering page', this.requestedPage(), 'with error:', error);
      }
      this.renderTask = undefined;
    }
    this.isBusy.set(false);
  }

  private async drawOnce({ document }: OpenPdf): Promise<void> {
    const number = this.requestedPage();
    const page = await document.getPage(number);
    if (this.isOutdated || this.isDestroyed) return;
    const viewport = page.getViewport({ scale: 1 });
    if (!this.shownPage()) this.minScale.set(this.findMinScale()?.(fittedSize(viewport, 1)) ?? 0);
    const size = fittedSize(viewport, this.scale());
    if (!canCreateCanvas(size.width, size.height)) return this.stepBack(size);
    const picture = await this.drawPicture(page, size);
    if (this.shownPage()?.number !== number) this.shownPage.set({ number, viewport });
    const canvas = Object.assign(this.canvas().nativeElement, size);
    canvas.getContext('2d')?.drawImage(picture, 0, 0);
    release(picture);
  }

  /** Beside the old one, which the user sees until the new one is complete. */
  private async drawPicture(page: PDFPageProxy, size: Size): Promise<HTMLCanvasElement> {
    const canvas = Object.assign(document.createElement('canvas'), size);
    const scale = size.width / page.getViewport({ scale: 1 }).width;
    this.renderTask = page.render({ canvas, viewport: page.getViewport({ scale }) });
    await this.renderTask.promise;
    return canvas;
  }

  private stepBack({ width, height }: Size): void {
    this.logger.log(NAME, '- no canvas of', width, 'x', height);
    const scale = zoomedOut(this.scale(), this.maxScale());
    if (scale === this.scale()) throw new Error('The page is too long to be drawn');
    this.scale.set(scale);
    this.minScale.set(scale);
    this.isOutdated = true;
  }
}

/** Of the part of the page that lies within the view, on one axis. */
function middleOf(viewStart: number, viewEnd: number, start: number, end: number): number {
  const middle = (Math.max(viewStart, start) + Math.min(viewEnd, end)) / 2;
  return (middle - start) / (end - start || 1);
}

/** Frees the memory at once: Safari draws no more canvases when those that nobody uses any more take too much. */
function release(canvas: HTMLCanvasElement): void {
  canvas.width = canvas.height = 0;
}
