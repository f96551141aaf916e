/*
 * Shows photos in a carousel that swipes and zooms, with facts about the current photo and buttons
 * that act on it. Swiper reports a change of slide into activeIndex, and from that signal follow
 * the current photo, its creator and tags, and which slides count as near. The carousel is built
 * after the first render, because it needs the real element, and is destroyed together with the
 * component.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonChip } from '@ionic/angular/ion-chip';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonPopover } from '@ionic/angular/ion-popover';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { ellipsisHorizontal, ellipsisVertical } from 'ionicons/icons';
import Swiper from 'swiper';
import { Zoom } from 'swiper/modules';
import type { ExtFile } from '../../_model/ext-file';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { followExtFiles } from '../../_services/ext-files/follow-ext-files';
import { instantText } from '../../_services/texts/texts';
import { toText } from '../../_util/functions/values';
import { MarkupDirective } from '../../_util/markup.directive';
import { isDownloadable } from '../../_util/nox-extfile-utils/nox-extfile-utils';
import { TimestampPipe } from '../../_util/timestamp.pipe';
import { CloseButtonComponent } from '../close-button/close-button.component';
import { ExtFilePhotoComponent } from '../ext-file-photo/ext-file-photo.component';
import { KezIcon } from '../kez-icon/kez-icon.component';
import { PageHeader } from '../page-header/page-header.component';
import { TextBarComponent } from '../text-bar/text-bar.component';
import type { PhotoViewActionButton } from '../../_services/photo-view/photo-view-action-button';

/** Opened by `PhotoViewService`. */
@Component({
  selector: 'app-photo-view-modal-component',
  templateUrl: './photo-view-modal.component.html',
  styleUrl: './photo-view-modal.component.css',
  imports: [
    CloseButtonComponent,
    ExtFilePhotoComponent,
    IonButton,
    IonButtons,
    IonChip,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonPopover,
    IonToolbar,
    KezIcon,
    MarkupDirective,
    PageHeader,
    TextBarComponent,
    TimestampPipe,
    TranslatePipe,
  ],
  // The library's own styles are for elements that it changes.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoViewModalComponent {
  readonly images = input.required<readonly ExtFile[]>();
  /** Of the photo that is shown first. */
  readonly index = input(0);
  readonly actionButtons = input<readonly PhotoViewActionButton[]>([]);

  private readonly extFiles = inject(ExtFilesService);
  private readonly translate = inject(TranslateService);
  private readonly carousel = viewChild.required<ElementRef<HTMLElement>>('carousel');

  /**
   * Starts from the index input but can also be written, which a plain computed could not: the
   * carousel sets it on a swipe.
   */
  protected readonly activeIndex = linkedSignal(() => this.index());
  protected readonly photos = followExtFiles(this.images);
  /**
   * Undefined when the index lies outside the list, as it does for an empty one, so whoever reads
   * it must allow for that.
   */
  protected readonly current = computed(() => this.photos()[this.activeIndex()]);
  protected readonly creator = computed(() => toText(this.current()?.getValueFromDatabag('originemplabel')));
  /**
   * Splitting an empty text gives one empty tag, which the filter removes. A blank after a comma
   * stays part of the tag: "Pipe, Valve" gives "Pipe" and " Valve".
   */
  protected readonly tags = computed(() => toText(this.current()?.tagslist).split(',').filter(Boolean));
  /**
   * The first two actions get a button of their own and the rest go to moreButtons: of three, the
   * third is alone there; of two, that list is empty.
   */
  protected readonly iconButtons = computed(() => this.actionButtons().slice(0, 2));
  protected readonly moreButtons = computed(() => this.actionButtons().slice(2));
  /**
   * A template reaches only members of its class, so the imported function is made one.
   */
  protected readonly isDownloadable = isDownloadable;

  constructor() {
    addIcons({ ellipsisHorizontal, ellipsisVertical });
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const carousel = this.carousel().nativeElement;
      // The index is read just once here, to choose the slide to begin with. After that the
      // carousel leads and activeIndex follows it.
      const swiper = new Swiper(carousel, {
        modules: [Zoom],
        initialSlide: this.index(),
        zoom: { maxRatio: 5, minRatio: 0.5 },
        on: { slideChange: ({ activeIndex }) => this.activeIndex.set(activeIndex) },
      });
      // Else the first of two fingers that zoom would also swipe.
      carousel.addEventListener('touchstart', ({ touches }) => {
        // Decided anew at each touch: a second finger switches swiping off in both directions, and
        // the next touch with a single finger switches it on again.
        swiper.allowSlideNext = swiper.allowSlidePrev = touches.length === 1;
      });
      // Swiper attaches its own listeners, which Angular knows nothing of, so they have to be
      // removed by hand.
      destroyRef.onDestroy(() => swiper.destroy());
    });
  }

  /** Phones have no memory for many photos at once: there are only the one on screen and those that a swipe brings. */
  protected isNear(index: number): boolean {
    // With photo 4 on screen, 3, 4 and 5 are near; 6 becomes so once the user has swiped to 5.
    return Math.abs(index - this.activeIndex()) <= 1;
  }

  protected async startDownload(photo: ExtFile): Promise<void> {
    await this.extFiles.downloadExtFileManual(photo);
  }

  /**
   * The title is a text key when titleTranslate is set, and otherwise a finished text that is
   * shown as it is.
   */
  protected titleOf({ title, titleTranslate }: PhotoViewActionButton): string {
    return titleTranslate ? instantText(this.translate, title) : title;
  }

  /**
   * The photo is looked up at the moment of the tap, so the action gets the one on screen then,
   * even after a swipe. Without a photo nothing runs.
   */
  protected async run({ action }: PhotoViewActionButton): Promise<void> {
    const photo = this.current();
    if (photo) await action(photo);
  }
}
