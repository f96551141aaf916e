/*
 * Shows the photos, notes and tickets of the pin it is given and starts the pages that add more.
 * What it shows is computed from the inputs and from the streams of the services, so it follows
 * both. Each way to another page first closes the sheet and waits for that, then navigates with
 * the id of the pin that was kept from before. Closing is reported to the parent as an end without
 * a choice, unless the user has just chosen the pin, which a flag remembers while the sheet is
 * being dismissed.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonModal } from '@ionic/angular/ion-modal';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { attach, camera, hammer } from 'ionicons/icons';
import { ExtFilePhotoComponent } from '../../../_components/ext-file-photo/ext-file-photo.component';
import { Thumbnails } from '../../../_components/ext-file-photo/thumbnails';
import { PageHeader } from '../../../_components/page-header/page-header.component';
import { PhotoViewService } from '../../../_services/photo-view/photo-view.service';
import type { DeficiencyTicket } from '../../../_model/deficiency-ticket';
import type { ExtFile } from '../../../_model/ext-file';
import type { KEZObjectId } from '../../../_model/kez-object-id';
import type { Pin } from '../../../_model/pin';
import { ActionInterpreterService } from '../../../_services/action-interpreter/action-interpreter.service';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { ClientStateService } from '../../../_services/client-state/client-state.service';
import { DeficiencyTicketsService } from '../../../_services/deficiency-ticket/deficiency-tickets.service';
import { DynFormsService } from '../../../_services/dyn-forms/dyn-forms.service';
import { ExtFilesService } from '../../../_services/ext-files/ext-files.service';
import { followExtFiles } from '../../../_services/ext-files/follow-ext-files';
import { MenuService } from '../../../_services/menu/menu.service';
import { MarkupDirective } from '../../../_util/markup.directive';
import { PinSheetHeadingComponent } from './pin-sheet-heading.component';

/**
 * Names the parameter that holds the id of the form. Without a usable id no ticket can be created
 * from here.
 */
const TICKET_FORM = 'kezmc.planmarker.create-deficiency-ticket-form-id';

/** Tells what is known of a pin, and lets the user add to it. It is open while there is one. */
@Component({
  selector: 'app-pin-sheet',
  templateUrl: './pin-sheet.component.html',
  styleUrl: './pin-sheet.component.css',
  imports: [
    ExtFilePhotoComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonItem,
    IonLabel,
    IonList,
    IonModal,
    MarkupDirective,
    PageHeader,
    PinSheetHeadingComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PinSheetComponent {
  /**
   * Owned by the parent, which is told by the outputs when to change it. The sheet never clears
   * it.
   */
  readonly pin = input<Pin>();
  readonly plan = input<ExtFile>();
  /** Lets the user choose the pin for whoever opened the plan. */
  readonly isModal = input(false);
  /** Without a choice. */
  readonly closed = output();
  /**
   * Comes after the sheet has gone, and never together with the other output for the same
   * dismissal.
   */
  readonly selected = output();

  private readonly actionInterpreter = inject(ActionInterpreterService);
  private readonly clientState = inject(ClientStateService);
  private readonly dynForms = inject(DynFormsService);
  private readonly extFiles = inject(ExtFilesService);
  private readonly menu = inject(MenuService);
  private readonly navigation = inject(NavController);
  private readonly photoView = inject(PhotoViewService);
  private readonly tickets = inject(DeficiencyTicketsService);

  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);
  private readonly storedTickets = toSignal(this.tickets.deficiencyTickets$);
  private readonly sheet = viewChild.required(IonModal);
  /**
   * True only while a choice dismisses the sheet. It need not be a signal, as nothing on the
   * screen depends on it.
   */
  private isChosen = false;

  protected readonly allowPhotodoc = computed(() =>
    this.parameters()?.getBooleanParameter('photodoc.planmarker.enabled'),
  );
  protected readonly allowNotes = computed(() =>
    this.parameters()?.getBooleanParameter('note.planmarker.enabled'),
  );
  protected readonly deficiencyTicketDynForm = computed(() => {
    // An absent parameter gives NaN and an empty one 0. Both count as no form, while "8" asks for
    // form 8.
    const id = Number(this.parameters()?.[TICKET_FORM]);
    return id ? this.dynForms.getDynFormById({ kezId: id, objRef: 'kez/DynForm' }) : undefined;
  });

  protected readonly timestampCreated = computed(() => {
    const time = this.pin()?.timestampCreated;
    // With undefined as the locale the format follows the settings of the browser. A pin without a
    // time gives an empty text.
    return time ? new Date(time).toLocaleString(undefined, { dateStyle: 'short', timeStyle: 'short' }) : '';
  });
  /**
   * Photos are stored for the owner of the plan, not for the pin, so all of that owner's photos
   * are fetched and then narrowed down to those that carry this pin.
   */
  private readonly photosOfPin = computed(() => {
    const pinId = this.pin()?.id.kezId;
    // The plan may still be undefined. The empty object then leaves objref undefined, and the
    // check below gives an empty list.
    const { ownerid, objref } = this.plan() ?? {};
    // The server knows nothing yet of a pin without its id.
    if (!pinId || !objref) return [];
    return this.extFiles
      .getPhotoDocuExtFilesForId({ kezId: ownerid, objRef: objref })
      .filter(({ pin }) => pin?.id.kezId === pinId);
  });
  protected readonly thumbnails = new Thumbnails();
  protected readonly photos = followExtFiles(this.photosOfPin);
  protected readonly deficiencyTickets = computed(() => {
    // The value is not used. Reading it makes this run again when the service emits another list,
    // since the lookup below is handed only the id of the pin.
    this.storedTickets();
    return this.tickets.getDeficiencyTicketByPinId(this.pin()?.id);
  });

  constructor() {
    // Ionic finds icons by name only after they are registered, and the headings get theirs as
    // plain names.
    addIcons({ attach, camera, hammer });
  }

  protected modalDismissed(): void {
    // Also reached when one of the buttons leaves for another page, since that is no choice
    // either.
    if (!this.isChosen) this.closed.emit();
  }

  protected async select(): Promise<void> {
    // Has to be set before the dismissal, during which the modal reports that it was dismissed.
    // Set later, the parent would hear of a closing without a choice first.
    this.isChosen = true;
    // Until the end of this the sheet still counts as the topmost modal, which the page is about to close.
    await this.sheet().dismiss();
    // The component outlives the sheet. If the flag stayed set, the next plain closing would go
    // unreported and the parent would keep its pin.
    this.isChosen = false;
    this.selected.emit();
  }

  protected async photoSelected(index: number): Promise<void> {
    // The index counts within the list as it is shown, so the same list has to go along with it.
    await this.photoView.choose(this.photos(), index);
  }

  protected async startPhotoDoc(): Promise<void> {
    // Closes the sheet first. Only then is the action started, with whichever ids the pin has: pin
    // 42 of the server gives pinId "42" and no pinLid.
    const { kezId, secondaryId } = await this.leave();
    await this.actionInterpreter.executeAction({
      type: 'action',
      target: 'photodocu',
      params: { ...(kezId && { pinId: String(kezId) }), ...(secondaryId && { pinLid: String(secondaryId) }) },
    });
  }

  protected async startNote(): Promise<void> {
    const { kezId, secondaryId } = await this.leave();
    // The id of the server wins if there is one, and the id of this device serves a pin that has
    // not got one yet.
    await this.navigation.navigateForward(
      kezId ? `/feature/note/kezid/${kezId}` : `/feature/note/localid/${secondaryId}`,
    );
  }

  protected async startDeficiencyForm(): Promise<void> {
    const dynFormId = this.deficiencyTicketDynForm()?.id.kezId;
    const { kezId, secondaryId } = await this.leave();
    // Both ids can be passed as they are, because the router leaves out parameters that are
    // undefined.
    await this.navigation.navigateForward('/feature/dyn-form', {
      queryParams: { dynFormId, targetRef: 'kez/ServiceJob', pinid: kezId, secondarypinid: secondaryId },
    });
  }

  protected async deficiencyTicketSeleted({ id, displayLabel }: DeficiencyTicket): Promise<void> {
    // The menu would open behind the modal.
    if (this.isModal()) return;
    await this.leave();
    // Stored before the navigation and waited for, as the address carries the label and the type
    // of the ticket but not its id.
    await this.clientState.setDeficiencyTicketId(id);
    await this.navigation.navigateForward('/feature/objectmenumodal', {
      queryParams: {
        name: displayLabel,
        type: 'homescreen',
        menuItems: JSON.stringify(this.menu.findDeficiencyObjectMenu()?.submenu ?? []),
        objecttype: 'kez/DeficiencyTicket',
        level: 'modal',
      },
    });
  }

  /** Closes the sheet, which ends the selection: gives the id of the pin that it was open for. */
  private async leave(): Promise<Partial<KEZObjectId>> {
    // Has to be read before the dismissal. That makes the parent hear of the closing, and a parent
    // that then clears its selection leaves this input undefined.
    const id = this.pin()?.id ?? {};
    // Callers navigate after this has resolved, so the sheet does not lie over the page that
    // opens.
    await this.sheet().dismiss();
    return id;
  }
}
