/*
 * Runs the screen on which a user photographs an object, picks pictures of it from the gallery or
 * marks photos as not possible. Computed signals turn the inputs into target, tag and pin; for
 * photos, getSubject gathers these with archive and comment into one subject for
 * PhotoDocumentation. The position search starts in the constructor, and its result goes along
 * with whatever is filed. The page closes itself through navigateToPreviousPage, and hasLeft stops
 * a running series or a late failure from navigating again.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  numberAttribute,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonChip } from '@ionic/angular/ion-chip';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { camera, warning } from 'ionicons/icons';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { PlanMarkerBarComponent } from '../../_components/plan-marker-bar/plan-marker-bar.component';
import type { Archive } from '../../_model/archive';
import { DeficiencyTicket } from '../../_model/deficiency-ticket';
import type { KEZImage } from '../../_model/kez-image';
import type { KEZObject } from '../../_model/kez-object';
import { CAMERA_ERROR_MESSAGES } from '../../_platform/camera/camera-error';
import { TagTemplateElement } from '../../_model/tag-template-element';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ArchivesService } from '../../_services/archives/archives.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { NOXErrorHandlerService } from '../../_services/error-handler/nox-error-handler.service';
import { ImageServiceError } from '../../_services/image/image-service-error';
import type { ImageSource } from '../../_services/image/image-source';
import { ImageService } from '../../_services/image/image.service';
import { PageBuilderContext } from '../../_services/remote-action-builder/page-builder-context';
import { MaterialsService } from '../../_services/materials/materials.service';
import { NetworkService } from '../../_services/network/network.service';
import { findPin, PinsService } from '../../_services/pins/pins.service';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { GpsRemoteActionBuilderServiceStep } from '../../_services/remote-action-builder/steps/gps.service-step';
import { TagTemplatesElementsService } from '../../_services/tag-templates-elements/tag-templates-elements.service';
import { loadedText } from '../../_services/texts/texts';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { messageOf } from '../../_util/functions/error-details';
import { fromJson, idFromJson } from '../../_util/functions/from-json';
import { oneAtATime } from '../../_util/functions/one-at-a-time';
import { isArray, toText } from '../../_util/functions/values';
import { injectPageCompletion, leavePage } from '../../_util/leave-page';
import { PhotoDocumentation, type PhotoSubject } from './photo-documentation';
import { readPhotoDocuSettings } from './photo-docu-settings';
import { PhotoTargets } from './photo-targets';
import { ScreenPosition } from './screen-position';

const PHOTODOCU_DEFAULT_TARGET_REF = 'kez/ServiceJob';
const PROCESSING_ERROR = 'PAGE.PHOTODOC.ERRORS.PROCESSING';
const ACTION_ERROR = 'PAGE.GENERIC-REMOTE-ACTION.ALERT.MESSAGE';
/**
 * A complete key for failed series and, with '-USERCANCELD' appended in endSeries, the start of
 * the key for cancelled ones.
 */
const SERIES_ERRORS = 'COMMON.ERROR.SUBHEADERS.PHOTOSERIES';

/** Documents an object with photos. The address says which, and for which tag or pin. */
@Component({
  selector: 'app-photo-docu',
  templateUrl: './photodocu.page.html',
  styleUrl: './photodocu.page.css',
  imports: [
    IonButton,
    IonChip,
    IonContent,
    IonFabButton,
    IonIcon,
    IonRadio,
    IonRadioGroup,
    IonTextarea,
    IonToggle,
    PageHeader,
    PlanMarkerBarComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoDocuPage {
  /**
   * The transform repeats the default because the initial value only covers an input that is never
   * set; a bound undefined or empty string would otherwise get through.
   */
  readonly targetRef = input(PHOTODOCU_DEFAULT_TARGET_REF, {
    transform: (ref: string | undefined) => ref || PHOTODOCU_DEFAULT_TARGET_REF,
  });
  /** As JSON. Without it the photos are about what the user works on. */
  readonly targetId = input<string>();
  /** Of a pin that the server knows. */
  readonly pinId = input(undefined, { transform: numberAttribute });
  /** Of one that only this device has. */
  readonly pinLid = input(undefined, { transform: numberAttribute });
  /**
   * Text that is no number becomes NaN. The checks on tagId() test for truthiness, so NaN and 0
   * count as no tag.
   */
  readonly tagId = input(undefined, { transform: numberAttribute });
  readonly tagRequired = input(false, { transform: (value: unknown) => convertStringBool(value) });
  /** The labels from the root to the tag, as JSON. */
  readonly tagHierarchy = input<string>();
  readonly customBackUrl = input<string>();

  protected readonly icons = { camera, warning };
  private readonly complete = injectPageCompletion();
  private readonly documentation = inject(PhotoDocumentation);
  private readonly errorHandler = inject(NOXErrorHandlerService);
  private readonly errorService = inject(ErrorService);
  private readonly images = inject(ImageService);
  private readonly navigation = inject(NavController);
  private readonly parameters = inject(AppParameterService).appParameters$;
  private readonly pins = inject(PinsService);
  private readonly tags = inject(TagTemplatesElementsService);
  private readonly targets = inject(PhotoTargets);
  private readonly translate = inject(TranslateService);
  private readonly materials = toSignal(inject(MaterialsService).materials$);

  /**
   * Read once, so parameters that arrive later do not change an open page. Must stay below
   * parameters and images, since field initialisers run from top to bottom.
   */
  protected readonly settings = readPhotoDocuSettings(this.parameters.value, (list) =>
    this.images.getImageSources(list),
  );
  /**
   * Also a snapshot: a list that archives$ emits later is not picked up.
   */
  protected readonly archives: readonly Archive[] = inject(ArchivesService).archives$.value;
  protected readonly connected = toSignal(inject(NetworkService).connection$);
  protected readonly archive = signal<Archive | undefined>(undefined);
  protected readonly comment = signal('');
  protected readonly allowEdit = signal(false);

  /**
   * The result of materials() is dropped; the call only registers a dependency, so that the search
   * runs again when the list arrives. Without it, an object not found at first could stay missing.
   */
  protected readonly target = computed(() => {
    // The catalogue may still be on its way.
    this.materials();
    const targetRef = this.targetRef();
    // Three cases follow: no id passes undefined to find, a readable one passes the parsed id, and
    // an unreadable one passes just the type, such as { objRef: 'kez/ServiceJob' }.
    const id = this.targetId();
    // An unreadable id is that of no object, and not of what the user works on.
    return this.targets.find(
      targetRef,
      id ? (idFromJson(id, targetRef) ?? { objRef: targetRef }) : undefined,
    );
  });
  /**
   * A ticket brings its own pin. For it the pin inputs are ignored and the plan marker stays off,
   * whatever the settings say.
   */
  private readonly isAboutTicket = computed(() => this.targetRef() === 'kez/DeficiencyTicket');
  protected readonly planmarker = computed(() => this.settings.planmarker && !this.isAboutTicket());
  /**
   * Writable, unlike a computed: a pin that is set here lasts until a signal read inside changes,
   * which then works out the pin afresh.
   */
  protected readonly pin = linkedSignal(() => {
    if (this.isAboutTicket()) {
      const ticket = this.target();
      return ticket instanceof DeficiencyTicket ? this.pins.getPinById(ticket.pin?.id) : undefined;
    }
    // Without a look at the object: a download renews it, and the user's choice would be gone.
    return findPin(this.pins, this.pinId(), this.pinLid());
  });
  protected readonly tagLabels = computed(() => {
    // '["Roof","Gutter"]' gives two labels. A parsed value that is no array gives an empty list,
    // so callers need no check of their own.
    const labels = fromJson(this.tagHierarchy());
    return isArray(labels) ? labels.map(toText) : [];
  });
  /**
   * Prefers the element on the device and otherwise builds one from the id and the last label:
   * tagId 12 with the labels Roof and Gutter becomes element 12 named Gutter.
   */
  private readonly tag = computed(() => {
    const id = this.tagId();
    if (!id) return undefined;
    // A download may have taken it from the device. Its photos would be filed under nothing.
    return (
      this.tags.getTagTemplateElementById({ kezId: id, objRef: 'kez/TagTemplateElement' }) ??
      TagTemplateElement.fromDto({ id, label: this.tagLabels().at(-1) ?? '' })
    );
  });
  /**
   * True only while a choice is open: no tag, at least one archive on offer and none picked. With
   * two archives and no tag, photos stay disabled until archive is set.
   */
  protected readonly arePhotosDisabled = computed(
    () => !this.tagId() && this.archives.length > 0 && !this.archive(),
  );

  private readonly position: ScreenPosition;
  /**
   * Stays true once set, either by navigateToPreviousPage or when the page is destroyed.
   */
  private hasLeft = false;
  /** The camera, the gallery and the mark exclude each other. */
  private readonly run = oneAtATime((work: () => Promise<void>) => work());

  constructor() {
    const gpsStep = new GpsRemoteActionBuilderServiceStep(inject(PageBuilderContext));
    // One search with two users of its promise: ScreenPosition turns a failure into an empty list,
    // while leaveWithoutPosition reports it and closes the page. The step must be created in the
    // constructor, as inject works only in an injection context.
    const gpsData = gpsStep.getDataValues();
    this.position = new ScreenPosition(gpsData);
    void this.leaveWithoutPosition(gpsData);
    // Covers a page that goes away without navigateToPreviousPage, so that a pending failure does
    // not navigate afterwards.
    inject(DestroyRef).onDestroy(() => (this.hasLeft = true));
  }

  protected takePhotos(amount: number, sources: readonly ImageSource[]): Promise<void> {
    return this.run(async () => {
      const subject = await this.getSubject('CAMERA');
      if (!subject) return;
      // The next photo waits until this one is stored: behind the camera the phone may close the app.
      for (let number = 1; number <= amount && !this.hasLeft; number++) {
        // hasLeft is checked only between rounds, so a picture that arrives after the page has
        // gone is still filed.
        let image: KEZImage | undefined;
        try {
          image = await this.images.getKeptPhotoWithPromt(sources, this.allowEdit());
        } catch (error) {
          return this.endSeries(error);
        }
        // A round without a picture still uses up its number: with amount 3 and nothing in round
        // 2, the photos are filed as [1, 3] and [3, 3].
        if (!image) continue;
        // Separate from the try above because the outcomes differ: a failure to store always
        // leaves the page, whereas endSeries may keep it open.
        try {
          await this.documentation.addTaken(image, [number, amount], subject, this.position);
        } catch (error) {
          return this.leaveWithError(PROCESSING_ERROR, error);
        }
      }
      this.navigateToPreviousPage();
    });
  }

  protected galleryButtonPressed(): Promise<void> {
    return this.run(async () => {
      // The argument ends up in the translation key, so its spelling has to match the key in the
      // language files.
      const subject = await this.getSubject('GALERY');
      if (!subject) return;
      try {
        const images = await this.images.getPhotosFromGallery(this.allowEdit());
        await this.documentation.addPicked(images, subject, this.position);
        this.navigateToPreviousPage();
      } catch (error) {
        // One try spans picking and storing, so the class of the error decides here. An
        // ImageServiceError names its own message; another error gets the general text and is
        // itself passed to the alert.
        const isFromPicker = error instanceof ImageServiceError;
        // The user left the gallery on purpose.
        if (isFromPicker && !error.translationKey) return;
        const key = isFromPicker ? error.translationKey : 'ERROR.COMMON.INTERNAL-ERROR-MESSAGE';
        // Leaves before the text is loaded, so the page does not linger while the message is
        // prepared.
        this.navigateToPreviousPage();
        await this.errorService.showWarningAlert(await this.text(key), isFromPicker ? undefined : error);
      }
    });
  }

  protected photoNotPossibleButtonPressed(): Promise<void> {
    return this.run(async () => {
      const target = this.target();
      if (!target) return this.errorService.showErrorAlert(await this.text(ACTION_ERROR));
      try {
        const origin = await this.text('PAGE.PHOTODOCU.PHOTOSERIES.NOT-POSSIBLE');
        // Only target, tag and position go with the mark; comment, pin and archive are not passed
        // on.
        await this.documentation.markAsNotPossible(origin, target, this.tag(), this.position);
        this.navigateToPreviousPage();
      } catch (error) {
        await this.leaveWithError(ACTION_ERROR, error);
      }
    });
  }

  /** Nothing, and the user told, when there is no object: photos of it could not be kept. */
  private async getSubject(origin: 'CAMERA' | 'GALERY'): Promise<PhotoSubject | undefined> {
    // Without a target the page stays open, since the callers return before they navigate.
    const target: KEZObject | undefined = this.target();
    if (!target) {
      await this.errorService.showErrorAlert(await this.text(PROCESSING_ERROR));
      return undefined;
    }
    // Built once per action, so a whole series shares the same pin and comment even if the signals
    // change meanwhile. An archive counts only without a tag: with tagId 7 a chosen one is left
    // out.
    return {
      target: this.targets.renew(target),
      origin: await this.text(`PAGE.PHOTODOCU.REMOTEACTION.TITLE.${origin}`),
      archive: this.tagId() ? undefined : this.archive(),
      tag: this.tag(),
      pin: this.pin(),
      comment: this.comment(),
    };
  }

  /** What was taken before is on its way. */
  private async endSeries(error: unknown): Promise<void> {
    // Anything but a cancel by the user shows an error and keeps the page open. A cancel closes
    // it, after a warning if the parameter asks for one.
    if (messageOf(error) !== CAMERA_ERROR_MESSAGES.USER_CANCEL_ERROR)
      return this.errorService.showErrorAlert(await this.text(SERIES_ERRORS), error);
    if (this.parameters.value?.getBooleanParameter('photodoc.user-cancel-alert-show'))
      await this.errorService.showWarningAlert(await this.text(`${SERIES_ERRORS}-USERCANCELD`));
    this.navigateToPreviousPage();
  }

  /**
   * Does nothing when the position is found.
   */
  private async leaveWithoutPosition(gpsData: Promise<RemoteActionDataValue[]>): Promise<void> {
    try {
      await gpsData;
    } catch (error) {
      const result = await this.errorHandler.handleError(error);
      // Handling the error takes time. If the user has left by then, neither navigation nor alert
      // follows.
      if (this.hasLeft) return;
      this.navigateToPreviousPage();
      if (result) await this.errorService.showErrorHandlerResult(result);
      else await this.errorService.showErrorAlert(await this.text(ACTION_ERROR), error);
    }
  }

  private async leaveWithError(key: string, error: unknown): Promise<void> {
    this.navigateToPreviousPage();
    await this.errorService.showErrorAlert(await this.text(key), error);
  }

  /** Once: meanwhile the user may have left by themselves, and another page would close. */
  private navigateToPreviousPage(): void {
    if (this.hasLeft) return;
    // Set before navigating, so that a second call made meanwhile returns at once.
    this.hasLeft = true;
    const url = this.customBackUrl();
    void (url ? leavePage(this.navigation, url) : this.complete());
  }

  private text(key: string): Promise<string> {
    return loadedText(this.translate, key);
  }
}
