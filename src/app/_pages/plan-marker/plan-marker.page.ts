/*
 * Shows a plan as a PDF with its pins on it, and lets the user select a pin, create one, or, as a
 * modal, hand one back. The selected pin is the central state: taps and the search set it, the
 * marker is derived from it, and an effect moves that marker into view. Markers exist only for the
 * page that is drawn, so a selection on another page takes hold once that page has appeared. While
 * a pin is being created, taps go to the creation instead of the selection.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { ToastButton } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToast } from '@ionic/angular/ion-toast';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';
import { translate, TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { addCircleOutline, caretDown, checkmark, close } from 'ionicons/icons';
import { CloseButtonComponent } from '../../_components/close-button/close-button.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { PdfPaperComponent } from '../../_components/pdf/pdf-paper.component';
import { PdfProgressComponent } from '../../_components/pdf/pdf-progress.component';
import { PdfToolbarComponent } from '../../_components/pdf/pdf-toolbar.component';
import { findMinScale, type Size } from '../../_components/pdf/scale';
import { PinSelectService } from '../../_components/pin-select/pin-select.service';
import { KEZObject } from '../../_model/kez-object';
import type { ChosenPin } from '../../_model/chosen-pin';
import type { Pin } from '../../_model/pin';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { FileManagerService } from '../../_services/file-manager/file-manager.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { PinTypesService } from '../../_services/pin-types/pin-types.service';
import { PinsService } from '../../_services/pins/pins.service';
import { canCreateCanvas } from '../../_util/can-create-canvas';
import { toText } from '../../_util/functions/values';
import { PinCreation } from './pin-creation';
import { locationAt, markerOf, type Place } from './pin-marker';
import { PinMarkersComponent, type TapOnPlan } from './pin-markers.component';
import { PinSheetComponent } from './pin-sheet/pin-sheet.component';
import { PinchZoomDirective } from './pinch-zoom.directive';

const NAME = 'PlanMarkerPage';
/** The largest scale: a third of the size that fits on a phone. */
const MAX_SCALE = 3;
/** Of the screen, when the sheet of a pin opens. */
const SHEET_HEIGHT = 0.45;

/** A plan with its pins. As a modal it lets the user choose one of them. */
@Component({
  selector: 'app-plan-marker',
  templateUrl: './plan-marker.page.html',
  styleUrl: './plan-marker.page.css',
  imports: [
    CloseButtonComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonIcon,
    IonToast,
    IonToolbar,
    PageHeader,
    PdfPaperComponent,
    PdfProgressComponent,
    PdfToolbarComponent,
    PinchZoomDirective,
    PinMarkersComponent,
    PinSheetComponent,
    TranslatePipe,
  ],
  providers: [PinCreation],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlanMarkerPage {
  /** Of the plan, from the address. */
  readonly id = input<string>();
  /** Of the plan, when the page is opened as a modal. */
  readonly extFileId = input<number>();

  private readonly extFilesService = inject(ExtFilesService);
  private readonly fileManager = inject(FileManagerService);
  private readonly logger = inject(LoggingService);
  private readonly modalController = inject(ModalController);
  private readonly pinSelect = inject(PinSelectService);
  protected readonly creation = inject(PinCreation);

  /**
   * Throws at once if the stream has no value on subscription, which spares the code below the
   * case of undefined.
   */
  private readonly allPins = toSignal(inject(PinsService).pins$, { requireSync: true });
  private readonly pinTypes = toSignal(inject(PinTypesService).pinTypes$, { requireSync: true });
  private readonly paper = viewChild.required(PdfPaperComponent);
  private readonly notices = viewChildren(IonToast);

  private readonly texts = { close: translate('COMMON.CLOSE'), ok: translate('COMMON.OK') };
  /**
   * Computed, so that its label follows a change of the language.
   */
  protected readonly cancelButton = computed((): ToastButton => ({
    icon: 'close',
    role: 'cancel',
    htmlAttributes: { 'aria-label': toText(this.texts.close()) },
    handler: () => this.creation.cancel(),
  }));
  protected readonly confirmButton = computed((): ToastButton => ({
    icon: 'checkmark',
    htmlAttributes: { 'aria-label': toText(this.texts.ok()) },
    // Ionic waits for what a handler returns before it closes the toast. Discarding the promise
    // lets the notice go while the description is still being asked for.
    handler: () => void this.creation.describe(),
  }));

  protected readonly maxScale = MAX_SCALE;
  protected readonly findMinScale = (fitted: Size) => findMinScale(fitted, canCreateCanvas);
  /**
   * Only the modal gets its plan by this input, so its presence tells the two uses apart.
   */
  protected readonly isModal = computed(() => this.extFileId() !== undefined);
  protected readonly plan = computed(() => {
    // The id from the address is a text. If neither input is set this becomes NaN, no plan should
    // be found, and the error is logged.
    const kezId = this.extFileId() ?? Number(this.id());
    const plan = this.extFilesService.getExtFileById({ kezId, objRef: 'kez/ExtFile' });
    if (!plan) this.logger.error(NAME, '- Could not display extfile because extfile is null', kezId);
    return plan;
  });
  /**
   * Hands out a function instead of the data, so the file is read only when somebody calls it.
   * Another plan yields another function, which tells the reader that there is something new to
   * load.
   */
  protected readonly read = computed(() => {
    const plan = this.plan();
    return plan && (() => this.fileManager.getExtFileBlob(plan.localFileName));
  });

  protected readonly pins = computed(() => {
    const kezId = this.plan()?.id.kezId;
    // Compares as numbers, since a strict comparison would fail if one of the ids were a text. A
    // plan without an id has no pins, rather than all those whose id is absent too.
    return kezId ? this.allPins().filter(({ extFileId }) => Number(extFileId) === Number(kezId)) : [];
  });
  protected readonly selectedPin = signal<Pin | undefined>(undefined);
  /**
   * Recomputed when the pins, their types, the pin in creation or the drawn page change.
   */
  protected readonly markers = computed(() => {
    const page = this.paper().drawnPage();
    if (!page) return [];
    // The preview of a new pin goes last and may be undefined. An empty list in place of a marker
    // makes flatMap drop it, as well as pins of other pages.
    return [...this.pins(), this.creation.preview()].flatMap((pin) =>
      pin && Number(pin.page) === page.number ? markerOf(pin, this.pinTypes(), page.viewport) : [],
    );
  });
  private readonly selectedMarker = computed(() => {
    const selected = this.selectedPin();
    // Looks for the same id, not the same object, because the list may hold a newer copy of the
    // pin than the one selected.
    return selected && this.markers().find(({ pin }) => KEZObject.equals(pin.id, selected.id));
  });
  /**
   * As a text it stays equal when the markers are built anew, so whatever depends on it does not
   * run again for nothing.
   */
  protected readonly selectedId = computed(() => this.selectedMarker()?.id);

  constructor() {
    addIcons({ addCircleOutline, caretDown, checkmark, close });
    // Shown notices lie outside of the page and do not go with it.
    inject(DestroyRef).onDestroy(() => this.notices().forEach((notice) => void notice.dismiss()));
    // Also after the plan was zoomed.
    afterRenderEffect(() => {
      // Waits until the drawing is over. As that state is read here, the effect runs again after
      // each drawing and brings the marker back into view.
      if (!this.selectedId() || this.isModal() || this.paper().isDrawing()) return;
      // Read untracked, otherwise each new list of markers would move the page under the user's
      // fingers although the selection is the same.
      const place = untracked(this.selectedMarker)?.place;
      if (place) this.paper().center(place, SHEET_HEIGHT);
    });
  }

  protected async selectPin(): Promise<void> {
    // Passes the signal itself, not its current value, so the list of pins can stay up to date
    // while it is open.
    const pin = await this.pinSelect.select(this.pins);
    if (!pin) return;
    // Set before the page is shown. The marker is found once that page is drawn, and only then
    // does the effect centre it.
    this.selectedPin.set(pin);
    await this.paper().showPage(Number(pin.page));
  }

  protected createPin(): void {
    // Closes the sheet of a selected pin, which would cover part of the plan while the user looks
    // for the new place.
    this.selectedPin.set(undefined);
    this.creation.start();
  }

  protected tap({ place, marker }: TapOnPlan): void {
    // During creation a tap on an existing marker also just sets the place. Otherwise a tap beside
    // all markers keeps the selection as it is.
    if (this.creation.isOn()) this.mark(place);
    else if (marker) this.selectedPin.set(marker.pin);
  }

  protected async choose(): Promise<void> {
    const pin = this.selectedPin();
    // The pin is the result that the opener of the modal receives. Without a selection the modal
    // stays open.
    if (pin) await this.modalController.dismiss({ pin } satisfies ChosenPin);
  }

  private mark(place: Place): void {
    const page = this.paper().drawnPage();
    const extfileid = this.plan()?.id.kezId;
    // A tap before the page is drawn, or on a plan without an id, is dropped.
    if (!page || !extfileid) return;
    // Turns the share of the page into coordinates of the PDF, which do not depend on the zoom. It
    // reverses what is done to draw a marker, so the preview appears where the tap was.
    const [locationx, locationy] = locationAt(place, page.viewport);
    this.creation.mark({ extfileid, page: page.number, locationx, locationy });
  }
}
