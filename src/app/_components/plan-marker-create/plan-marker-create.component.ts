/*
 * Collects the name, description, type and colour of a new pin. The entries live in signals until
 * submit joins them with the given plan, position and page into one record and passes that to the
 * opener by closing the modal. Nothing is stored here.
 */
import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import 'vanilla-colorful';
import type { PinDto } from '../../_model/pin';
import type { PinType } from '../../_model/pin-type';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { EmployeeService } from '../../_services/employee/employee.service';
import { PinTypesService } from '../../_services/pin-types/pin-types.service';
import { CloseButtonComponent } from '../close-button/close-button.component';
import { KezIcon } from '../kez-icon/kez-icon.component';
import { PageHeader } from '../page-header/page-header.component';

/** The user describes a new pin, whose place is known. A modal, which closes with the record of the pin as `pinData`. */
@Component({
  selector: 'app-plan-marker-create-search',
  templateUrl: './plan-marker-create.component.html',
  styleUrl: './plan-marker-create.component.css',
  imports: [
    CloseButtonComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonInput,
    IonRadio,
    IonRadioGroup,
    IonTextarea,
    KezIcon,
    PageHeader,
    TranslatePipe,
  ],
  // For the colour picker.
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlanMarkerCreateComponent {
  /** Of the plan. */
  readonly extFileId = input.required<number>();
  /**
   * The position and the page go into the record unchanged; they are neither converted nor checked
   * here.
   */
  readonly locationX = input.required<number>();
  readonly locationY = input.required<number>();
  readonly page = input.required<number>();

  private readonly authentication = inject(AuthenticationService);
  private readonly employees = inject(EmployeeService);
  private readonly modalController = inject(ModalController);

  /**
   * A snapshot taken when the modal is created: types that arrive later do not appear in it.
   */
  protected readonly pinTypes = inject(PinTypesService).pinTypes$.value;
  /**
   * While there are no parameters at all, the last fallback allows an own colour. Like the types,
   * this is read once.
   */
  protected readonly allowsOwnColor =
    inject(AppParameterService).appParameters$.value?.getBooleanParameter(
      'kezmc.planmarker.creation.allow-color-override',
      true,
    ) ?? true;
  protected readonly name = signal('');
  protected readonly description = signal('');
  /**
   * Stays undefined until the user selects a type, and the record then has no pintypeid.
   */
  protected readonly pinType = signal<PinType | undefined>(undefined);
  protected readonly color = signal('#000000');

  /**
   * The colour of the type replaces the present one, so an own colour lasts only if it is chosen
   * after the type.
   */
  protected selectType(type: PinType): void {
    this.pinType.set(type);
    this.color.set(type.defaultColor);
  }

  /**
   * Texts that were not touched go along as empty strings. The creator is the user name of the
   * employee, or that of the login when there is no employee or it has none. The creation time is
   * that of the submit, not of the opening.
   */
  protected async submit(): Promise<void> {
    const pinData: PinDto = {
      extfileid: this.extFileId(),
      pintypeid: this.pinType()?.getKezId(),
      locationx: this.locationX(),
      locationy: this.locationY(),
      page: this.page(),
      name: this.name(),
      description: this.description(),
      color: this.color(),
      entitycreatedtstamp: Date.now(),
      createdby: this.employees.me$.value?.appusername ?? this.authentication.getUserName(),
    };
    // No role is passed, so the opener has to go by whether there is pinData.
    await this.modalController.dismiss({ pinData });
  }
}
