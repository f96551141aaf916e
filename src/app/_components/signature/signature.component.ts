/*
 * Lets the user write a signature on a canvas and dismisses the surrounding `ion-modal` with the
 * path of the stored PNG, the chosen feedback and a reason id. Pointer events become line
 * segments, each from `last` to the next point. Nothing can be drawn before `setup`, which waits
 * until the modal has been presented. Saving crops the drawing, reads it as PNG, erases the
 * canvas, stores the file and dismisses the modal, in this order; cancelling dismisses it without
 * an answer. `isBusy` keeps saving, cancelling and picking a feedback from overlapping.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  OnDestroy,
  OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Platform } from '@ionic/angular/platform';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { checkmark, close, trash } from 'ionicons/icons';
import { delay } from 'rxjs';
import { OrientationName, ScreenOrientation } from '../../_platform/screen-orientation/screen-orientation';
import { AlertPresenter } from '../../_services/alert/alert-presenter';
import { ErrorService } from '../../_services/error-handler/error.service';
import { FileManagerService, FOLDER_SIGNATURES } from '../../_services/file-manager/file-manager.service';
import { ReasonsService } from '../../_services/reasons/reasons.service';
import type { FeedbackOption, SignatureResult } from '../../_services/signature/signature.service';
import { loadedText } from '../../_services/texts/texts';
import { messageOf } from '../../_util/functions/error-details';
import { KEZComponent } from '../../_util/kez-component';
import { KezIcon } from '../kez-icon/kez-icon.component';
import { PageHeader } from '../page-header/page-header.component';
import { drawnArea } from './drawn-area';

const NAME = 'SignatureComponent';
/** Above the handlers of pages and other modals. */
const BACK_PRIORITY = 20;
/** Until the page has its new size. */
const TURN_MS = 100;
/**
 * In canvas units, which `resizeCanvas` keeps at about one CSS pixel each.
 */
const LINE_WIDTH = 4;
const DRAW_COLOR = '#000000';

interface Point {
  x: number;
  y: number;
}

/** Fills the screen, for one signature. Opened by `SignatureService`. */
@Component({
  selector: 'app-signature',
  templateUrl: './signature.component.html',
  styleUrl: './signature.component.css',
  imports: [IonButton, IonButtons, IonContent, IonIcon, KezIcon, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignatureComponent extends KEZComponent implements OnInit, OnDestroy {
  readonly note = input<string>();
  /** "PORTRAIT", or anything else for landscape. */
  readonly orientation = input<string>();
  readonly feedbackMatrix = input<readonly FeedbackOption[]>([]);
  /** Picking a feedback is what saves the signature. */
  readonly closeOnFeedback = input(false);
  readonly feedbackDescriptionText = input<string>();

  /**
   * Becomes true with the first drawn segment, so a mere tap does not count as a signature.
   */
  protected readonly hasSignature = signal(false);
  protected readonly selected = signal<FeedbackOption | undefined>(undefined);
  /** With anything to read or to choose beside the writing area. Only then the screen is locked. */
  private readonly isAdvancedSignature = computed(
    () => !!this.note() || !!this.orientation() || this.feedbackMatrix().length > 0,
  );

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');
  private readonly screenOrientation = inject(ScreenOrientation);
  private readonly files = inject(FileManagerService);
  private readonly reasons = inject(ReasonsService);
  private readonly alerts = inject(AlertPresenter);
  private readonly errorService = inject(ErrorService);
  /**
   * Undefined until `setup` has run; drawing, resizing and erasing do nothing without it.
   */
  private pen: CanvasRenderingContext2D | undefined;
  /**
   * Where the next segment begins. Set only between pressing and lifting the primary pointer, so
   * moves outside a stroke draw nothing.
   */
  private last: Point | undefined;
  private reasonId: number | undefined;
  /**
   * Held while the reason is being asked for, and from the start of saving or cancelling until the
   * dialog is gone.
   */
  private isBusy = false;

  constructor() {
    super();
    addIcons({ checkmark, close, trash });
    // The handler does not pass the press on, so Ionic leaves out handlers of lower priority, even
    // when `cancel` does nothing because of `isBusy`.
    const back = inject(Platform).backButton.subscribeWithPriority(BACK_PRIORITY, () => void this.cancel());
    void this.manageSubscription(back);
    void this.manageSubscription(
      this.screenOrientation.changes$.pipe(delay(TURN_MS)).subscribe(() => this.resizeCanvas()),
    );
    // Only then the writing area has its size.
    afterNextRender(() => this.dialog?.addEventListener('didPresent', () => this.setup(), { once: true }));
  }

  ngOnInit(): void {
    // Asked here and not in the constructor, because Angular sets the inputs in between. Not
    // awaited: `lockOrientation` catches its own errors.
    if (this.isAdvancedSignature()) void this.lockOrientation();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    // Frees the memory at once, which some phones do not do by themselves.
    Object.assign(this.surface().nativeElement, { width: 0, height: 0 });
    this.screenOrientation
      .unlock()
      .catch((error: unknown) => this.logger.warn(NAME, 'cannot unlock screen orientation', error));
  }

  protected setup(): void {
    // `crop` reads the pixels back with `getImageData`, which `willReadFrequently` prepares the
    // canvas for.
    this.pen = this.surface().nativeElement.getContext('2d', { willReadFrequently: true }) ?? undefined;
    this.resizeCanvas();
  }

  /** Erases what is drawn. */
  protected resizeCanvas(): void {
    if (!this.pen) return;
    const { width, height } = this.surface().nativeElement.getBoundingClientRect();
    // Gives the canvas as many units as the area has whole CSS pixels, so `pointOf` needs no
    // scaling: a width of 392.7 becomes 392.
    Object.assign(this.pen.canvas, { width: Math.floor(width), height: Math.floor(height) });
  }

  protected startDrawing(event: PointerEvent): void {
    // The heel of the hand is no second pen.
    if (event.isPrimary) this.last = this.pointOf(event);
  }

  protected moved(event: PointerEvent): void {
    if (!event.isPrimary) return;
    // A fast hand moves several times between two frames.
    // eslint-disable-next-line baseline-js/use-baseline -- older iPhones do without
    for (const step of event.getCoalescedEvents?.() ?? [event]) this.drawTo(this.pointOf(step));
  }

  protected endDrawing(event: PointerEvent): void {
    if (event.isPrimary) this.last = undefined;
  }

  protected async feedbackSelected(option: FeedbackOption): Promise<void> {
    // Feedback counts only once something is written; `colorOf` shows the options as "medium"
    // until then.
    if (!this.hasSignature() || this.isBusy) return;
    this.selected.set(option);
    if (option.reasontype) {
      // Blocks saving, cancelling and a second choice while the question is open.
      this.isBusy = true;
      try {
        this.reasonId = await this.showReasonSelect(option.reasontype);
      } finally {
        // Must be released before `save` below, which returns at once while `isBusy` is set. If
        // the question fails, the error goes on to the caller and nothing is saved.
        this.isBusy = false;
      }
    }
    if (this.closeOnFeedback()) await this.save();
  }

  protected delete(): void {
    this.erase();
    this.hasSignature.set(false);
    this.selected.set(undefined);
    this.reasonId = undefined;
  }

  protected async save(): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    // `takeImage` has erased the canvas by the time the file is written. If storing fails, `store`
    // reports it first, and the dialog then closes with an undefined `filepath` but with the
    // feedback and reason.
    const filepath = await this.store(this.takeImage());
    await this.close({ filepath, feedback: this.selected(), reasonId: this.reasonId });
  }

  protected async cancel(): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    await this.close();
  }

  protected colorOf({ value }: FeedbackOption): string {
    if (!this.hasSignature()) return 'medium';
    return value === this.selected()?.value ? 'primary' : 'dark';
  }

  private get dialog(): HTMLIonModalElement | null {
    return this.host.closest('ion-modal');
  }

  private async close(answer?: SignatureResult): Promise<void> {
    await this.dialog?.dismiss(answer);
  }

  private async lockOrientation(): Promise<void> {
    try {
      await this.screenOrientation.lock(await this.targetOrientation());
      // A turned screen gives the writing area other proportions. If the lock is done before
      // `setup`, this does nothing and `setup` does the measuring.
      this.resizeCanvas();
    } catch (error) {
      this.logger.warn(NAME, 'cannot lock screen orientation', error);
    }
  }

  private async targetOrientation(): Promise<OrientationName> {
    if (this.orientation() === 'PORTRAIT') return 'portrait-primary';
    // A device that is held sideways already is not turned over.
    const current = await this.screenOrientation.current();
    // "landscape-secondary" stays as it is, while "portrait-primary" leads to "landscape-primary".
    return current.startsWith('landscape-') ? current : 'landscape-primary';
  }

  private pointOf({ clientX, clientY }: PointerEvent): Point {
    // Pointer positions count from the viewport, the canvas from its own corner: a `clientX` of
    // 150 with the canvas at `left` 20 gives x = 130. Measured for each point, so a moved canvas
    // does no harm.
    const { left, top } = this.surface().nativeElement.getBoundingClientRect();
    return { x: clientX - left, y: clientY - top };
  }

  private drawTo(point: Point): void {
    if (!this.last || !this.pen) return;
    this.hasSignature.set(true);
    // Set for each segment, because changing the size of a canvas resets its drawing style.
    Object.assign(this.pen, {
      strokeStyle: DRAW_COLOR,
      lineWidth: LINE_WIDTH,
      lineJoin: 'round',
      lineCap: 'round',
    });
    this.pen.beginPath();
    this.pen.moveTo(this.last.x, this.last.y);
    this.pen.lineTo(point.x, point.y);
    this.pen.stroke();
    // The next segment starts where this one ended, which makes the stroke continuous.
    this.last = point;
  }

  private erase(): void {
    // Unlike `resizeCanvas`, this keeps the size and the drawing style.
    this.pen?.clearRect(0, 0, this.pen.canvas.width, this.pen.canvas.height);
  }

  /** The drawing without its margins, as the base64 text of a PNG. */
  private takeImage(): string {
    // A failed crop, for instance because nothing is drawn, only means that the margins stay in
    // the picture.
    try {
      this.crop();
    } catch (error) {
      this.logger.warn(NAME, 'Could not cut the signature, take uncut version', error);
    }
    // A data URL reads "data:image/png;base64,…"; only the part after the comma is the content of
    // the file.
    const image = this.surface().nativeElement.toDataURL('image/png').split(',')[1] ?? '';
    this.erase();
    return image;
  }

  private crop(): void {
    if (!this.pen) throw new Error('There is no drawing surface');
    const { canvas } = this.pen;
    const area = drawnArea(this.pen.getImageData(0, 0, canvas.width, canvas.height));
    if (!area) throw new Error('Nothing is drawn');
    // Copied out before the resize below, which empties the canvas. With an area at x = 40, y = 30
    // of 200 by 80, the canvas shrinks to 200 by 80 and the copy goes back in at 0, 0.
    const drawing = this.pen.getImageData(area.x, area.y, area.width, area.height);
    Object.assign(canvas, { width: area.width, height: area.height });
    this.pen.putImageData(drawing, 0, 0);
  }

  /** Gives the file's path. */
  private async store(image: string): Promise<string | undefined> {
    try {
      // Named by the current time in milliseconds. The `await` is needed, as without it a failed
      // write would bypass the `catch` below.
      return await this.files.saveFile(FOLDER_SIGNATURES, `${Date.now()}.png`, image);
    } catch (error) {
      this.logger.error(NAME, '- Could not save Signature:', messageOf(error));
      const text = await loadedText(this.translate, 'COMPONENT.SIGNATURE.ERRORS.SAVE');
      await this.errorService.showWarningAlert(text, error);
      return undefined;
    }
  }

  /** Nothing when there are no reasons of this type. */
  private async showReasonSelect(reasonType: string): Promise<number | undefined> {
    const reasons = this.reasons.getReasonByType(reasonType);
    // No question is asked then, and the feedback stands without a reason.
    if (!reasons.length) return undefined;
    // Companies know the question in these words, whatever the app's language.
    const chosen = await this.alerts.ask({
      header: 'Zufriedenheit',
      message: 'Bitte wählen Sie den Grund für die Unzufriedenheit aus:',
      backdropDismiss: false,
      inputs: reasons.map(({ id, name, description }, index) => ({
        type: 'radio',
        name,
        label: description,
        value: id.kezId,
        checked: index === 0,
      })),
      buttons: ['Absenden'],
    });
    // An answer that is not a number counts as no reason.
    return typeof chosen === 'number' ? chosen : undefined;
  }
}
