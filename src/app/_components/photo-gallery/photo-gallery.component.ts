/*
 * Shows the photos of one object in a virtualised scroll area. The target id gives a list that is
 * loaded once, on init. That list and the measured width give the lines, and the virtualizer picks
 * the few lines to draw, each with its top offset and its photos. The width starts at 0 and is set
 * only by a ResizeObserver after the first render, so there are no lines before that. A tap on a
 * photo hands the whole list and an index to the photo view service.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  input,
  type OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { injectVirtualizer } from '@tanstack/angular-virtual';
import { type ExtFile, ExtFileDownloadStatus } from '../../_model/ext-file';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { ErrorService } from '../../_services/error-handler/error.service';
import { followExtFiles } from '../../_services/ext-files/follow-ext-files';
import { LoggingService } from '../../_services/logging/logging.service';
import { instantText } from '../../_services/texts/texts';
import { TimestampPipe } from '../../_util/timestamp.pipe';
import { ExtFilePhotoComponent } from '../ext-file-photo/ext-file-photo.component';
import { Thumbnails } from '../ext-file-photo/thumbnails';
import { PhotoViewService } from '../../_services/photo-view/photo-view.service';
import { galleryLines } from './gallery-lines';
import { GalleryPhotosService } from './gallery-photos.service';

const NAME = 'PhotoGalleryComponent';
/** Photos side by side, from this width on. */
const COLUMNS = [
  { width: 992, count: 6 },
  { width: 768, count: 4 },
  { width: 0, count: 3 },
];
/** Of a date, in the size of type that the user has set. */
const HEADING_REM = 2.75;
/** Lines beyond each end of the screen. */
const MARGIN = 1;

/**
 * The photos of an object, day by day. Draws only those in view, since each may have many megapixels. It scrolls itself, so
 * an `ion-content` around it needs `[scrollY]="false"`.
 */
@Component({
  selector: 'app-photo-gallery-component',
  templateUrl: './photo-gallery.component.html',
  styleUrl: './photo-gallery.component.css',
  imports: [ExtFilePhotoComponent, TimestampPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoGalleryComponent implements OnInit {
  readonly targetId = input<KEZObjectId>();

  private readonly injector = inject(Injector);
  private readonly logger = inject(LoggingService);
  private readonly translate = inject(TranslateService);
  private readonly errorService = inject(ErrorService);
  private readonly galleryPhotos = inject(GalleryPhotosService);
  private readonly photoView = inject(PhotoViewService);

  /** These stay, in their order, for as long as the gallery is open. */
  private readonly loaded = signal<readonly ExtFile[]>([]);
  protected readonly imageList = followExtFiles(this.loaded);
  protected readonly thumbnails = new Thumbnails();

  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');
  private readonly width = signal(0);
  /**
   * The first entry whose width is reached wins, so COLUMNS must stay sorted from wide to narrow.
   * At 800 px the entry of 992 fails and that of 768 fits, which gives 4 columns.
   */
  private readonly columns = computed(() => COLUMNS.find(({ width }) => this.width() >= width)?.count ?? 1);
  /**
   * Empty while the width is 0, so nothing is laid out with tiles of no size. It reads loaded and
   * not imageList, so a new value of imageList alone does not group the photos again.
   */
  private readonly lines = computed(() => (this.width() ? galleryLines(this.loaded(), this.columns()) : []));
  /**
   * A width of 800 with 4 columns gives tiles of 200 px.
   */
  protected readonly tileSize = computed(() => this.width() / this.columns());
  /**
   * Read once, when the component is created. With a root font size of 16 px it is 2.75 * 16 = 44
   * px.
   */
  protected readonly headingHeight =
    HEADING_REM * parseFloat(getComputedStyle(document.documentElement).fontSize);

  /**
   * The options are worked out again when a signal read in here changes, so new lines or another
   * tile size reach the virtualizer by themselves.
   */
  private readonly virtualizer = injectVirtualizer<HTMLElement, HTMLElement>(() => {
    const lines = this.lines();
    const tileSize = this.tileSize();
    return {
      scrollElement: this.scroller(),
      count: lines.length,
      // Only a line that begins a day carries a heading: with tiles of 200 px and a heading of 44
      // px it takes 244 px, the others 200 px.
      estimateSize: (index) => tileSize + (lines[index]?.beginsDay ? this.headingHeight : 0),
      // Made anew with the lines: heights are remembered under what it gives.
      getItemKey: (index) => index,
      overscan: MARGIN,
    };
  });
  /**
   * Joins each virtual item with its line and photos. The slice needs imageList to have the order
   * and length of loaded, because start and end were counted there. An item whose line is gone
   * gives an empty array, which flatMap drops.
   */
  protected readonly visible = computed(() => {
    const photos = this.imageList();
    return this.virtualizer.getVirtualItems().flatMap(({ index, start: top }) => {
      const line = this.lines()[index];
      return line ? { ...line, top, photos: photos.slice(line.start, line.end) } : [];
    });
  });
  protected readonly height = computed(() => this.virtualizer.getTotalSize());

  constructor() {
    const destroyRef = inject(DestroyRef);
    // The scroller can be measured only once it has been rendered. Observing it also reports its
    // present size, which is how the first width gets in.
    afterNextRender(() => {
      const observer = new ResizeObserver(([entry]) => {
        // Behind another page it has none.
        if (entry?.contentRect.width) this.fitTo(entry.contentRect.width);
      });
      observer.observe(this.scroller().nativeElement);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }

  ngOnInit(): void {
    this.loadImagesForObj();
  }

  /** When the phone is turned, the photos on screen stay there. */
  private fitTo(width: number): void {
    // The scroll offset and the line at it must be read before the width is set, because
    // afterwards lines() describes the new layout.
    const { scrollTop } = this.scroller().nativeElement;
    const seen = this.lines()[this.virtualizer.getVirtualItemForOffset(scrollTop)?.index ?? 0];
    this.width.set(width);
    // Ends here when there were no lines yet, as at the first measurement, and also when the first
    // photo was on top: its start is 0, and the top needs no correction.
    if (!seen?.start) return;
    const line = this.lines().findIndex(({ end }) => end > seen.start);
    // Waits for a render, so that the virtualizer has taken over the new lines. The injector is
    // passed because the observer's callback runs outside an injection context.
    afterNextRender(() => this.virtualizer.scrollToIndex(line, { align: 'start' }), {
      injector: this.injector,
    });
  }

  /**
   * Called from ngOnInit only, so a later change of targetId loads nothing. When loading throws,
   * the gallery stays empty and an alert tells the user.
   */
  private loadImagesForObj(): void {
    const targetId = this.targetId();
    if (!targetId) {
      this.logger.log(NAME, 'targetId not defined, cannot load images for object');
      return;
    }
    this.logger.log(NAME, 'PhotoGallery load images for targetRef', targetId.objRef);
    try {
      this.loaded.set(this.galleryPhotos.photosOf(targetId));
    } catch (error) {
      this.logger.error(NAME, 'error loading images', error);
      const text = instantText(this.translate, 'ACTION-HANDLER.PHOTO-GALLERY.ERROR.IMAGES-LOADING.MESSAGE');
      void this.errorService.showErrorAlert(text, error);
    }
  }

  /**
   * The index counts within the whole of imageList, not within a line, since the whole list goes
   * along with it.
   */
  protected async imageClicked(index: number): Promise<void> {
    await this.photoView.choose(this.imageList(), index);
  }

  protected isDisabled({ downloadStatus }: ExtFile): boolean {
    return downloadStatus === ExtFileDownloadStatus.NOT_AVAILABLE;
  }
}
