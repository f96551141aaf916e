/*
 * Shows one form over the whole screen and leaves once it is submitted or cancelled. The inputs
 * come from the address, the navigation's state can add a record and an object, and computed
 * signals turn both into what is displayed. An effect merges the texts of the form that was found,
 * or warns if there is none. There are two ways out: `back` asks the form component first, while
 * `submitted` follows what the form reports.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  OnDestroy,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonFabList } from '@ionic/angular/ion-fab-list';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { arrowBack, chevronBack, create, documentText } from 'ionicons/icons';
import { DynFormModalService } from '../../_components/dyn-form-modal/dyn-form-modal.service';
import { DynFormComponent, FormSubmitted } from '../../_components/dyn-form/dyn-form.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { PlanMarkerBarComponent } from '../../_components/plan-marker-bar/plan-marker-bar.component';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import { KEZObject } from '../../_model/kez-object';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { findPin, PinsService } from '../../_services/pins/pins.service';
import { FormTexts } from '../../_services/texts/form-texts';
import { loadedText } from '../../_services/texts/texts';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { oneAtATime } from '../../_util/functions/one-at-a-time';
import { isDict, isString } from '../../_util/functions/values';
import { injectPageCompletion, leavePage } from '../../_util/leave-page';

const NAME = 'GenericDynFormPage';

interface QuickForm {
  id: number;
  name: string;
}

/**
 * One form over the whole screen. The address names it. What does not belong into an address, the object and what was
 * entered before, may come with the navigation's `state`, under the same names.
 */
@Component({
  selector: 'app-generic-dyn-form',
  templateUrl: './generic-dyn-form.page.html',
  styleUrl: './generic-dyn-form.page.css',
  imports: [
    DynFormComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonFab,
    IonFabButton,
    IonFabList,
    IonIcon,
    PageHeader,
    PlanMarkerBarComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GenericDynFormPage implements OnDestroy {
  readonly dynFormId = input<number | string>();
  readonly targetRef = input<string>();
  readonly formData = input<string>();
  /**
   * An address carries text, so the flag has to be converted before it is used as a boolean.
   */
  readonly reopen = input(false, { transform: (value: unknown) => convertStringBool(value) });
  readonly acid = input(undefined, { transform: numberFrom });
  readonly acukey = input<string>();
  readonly pinid = input<number | string>();
  readonly secondarypinid = input<number | string>();

  protected readonly icons = { create, documentText };
  private readonly complete = injectPageCompletion();
  private readonly logger = inject(LoggingService);
  private readonly dynForms = inject(DynFormsService);
  private readonly pins = inject(PinsService);
  private readonly navigation = inject(NavController);
  private readonly formModal = inject(DynFormModalService);
  /**
   * Optional, because the page can also be created where no router outlet is around it.
   */
  private readonly outlet = inject(IonRouterOutlet, { optional: true });
  /**
   * The router knows a current navigation just while it is running, so this has to be read while
   * the page is being created. Afterwards the state would be gone.
   */
  private readonly state = inject(Router).currentNavigation()?.extras.state;
  private readonly host = viewChild(DynFormComponent);

  /**
   * Wrapped in a list of one or undefined; the readers below take the first element.
   */
  protected readonly form = computed(() => this.findForm(this.dynFormId()));
  /** A list, so that another address begins another form. */
  protected readonly forms = computed(() => this.form() ?? []);
  /**
   * A record from the navigation's state goes before the text in the address.
   */
  protected readonly data = computed(() => this.readData(this.state?.['formData'] ?? this.formData()));
  /**
   * Accepts real model objects alone. A plain object with the same fields is ignored, since it
   * lacks the methods of the class.
   */
  protected readonly object = computed(() => {
    const object: unknown = this.state?.['object'];
    return object instanceof KEZObject ? object : undefined;
  });
  /**
   * Can be set by hand, yet starts over from the address as soon as one of the two pin ids
   * changes.
   */
  protected readonly pin = linkedSignal(() => findPin(this.pins, this.pinid(), this.secondarypinid()));
  protected readonly planmarker = computed(() => this.form()?.[0].form.flag('planmarkerEnabled'));
  protected readonly quickForms = computed(() => this.readQuickForms(this.form()?.[0]));

  constructor() {
    const formTexts = inject(FormTexts);
    const translate = inject(TranslateService);
    const errorService = inject(ErrorService);
    addIcons({ arrowBack, chevronBack });
    // A swipe back would leave the page without asking `cancelDynForm`. The outlet outlives this
    // page, so `ngOnDestroy` has to switch the gesture on again.
    if (this.outlet) this.outlet.swipeGesture = false;
    // Runs again when the address names another form, so that form's texts are merged as well. The
    // warning is not waited for, as an effect is synchronous.
    effect(() => {
      const [form] = this.forms();
      if (form) return formTexts.merge(form.formTranslations);
      const missing = new Error(`No form definition for form with id ${this.dynFormId()} found`);
      void loadedText(translate, 'PAGE.GENERIC-DYNFORM.NOT-FOUND.TEXT').then((text) =>
        errorService.showWarningAlert(text, missing),
      );
    });
  }

  ngOnDestroy(): void {
    if (this.outlet) this.outlet.swipeGesture = true;
  }

  /** A second tap would leave the page behind this one, too. */
  protected readonly back = oneAtATime(async () => {
    // An explicit false alone keeps the user here. Without a form component, as when the form was
    // not found, the result is undefined and the page can still be left.
    if ((await this.host()?.cancelDynForm()) !== false) await leavePage(this.navigation);
  });

  /**
   * A form that is to be reopened keeps the page. Otherwise success completes the page and
   * anything else just leaves it. `doubleBack` goes back one page more, which has to wait until
   * the first step is done, or both would start from the same page.
   */
  protected async submitted({ success, reopen, doubleBack }: FormSubmitted): Promise<void> {
    if (reopen) return;
    await (success ? this.complete() : leavePage(this.navigation));
    if (doubleBack) await leavePage(this.navigation);
  }

  protected async openQuickForm({ id, name }: QuickForm): Promise<void> {
    this.logger.log(NAME, 'Opening a quickform', id, name);
    // Opens over this page and for the same target, so the values entered here stay.
    await this.formModal.open(id, this.targetRef());
  }

  /**
   * The address gives the id as text, code gives a number; `Number` makes '12' and 12 find the
   * same form.
   */
  private findForm(id: unknown): [DynForm] | undefined {
    const form = this.dynForms.getDynFormById({ kezId: Number(id), objRef: 'kez/DynForm' });
    return form && [form];
  }

  /** Text or the record itself. */
  private readData(data: unknown): DynFormData | undefined {
    // Handed on as it is, without a copy.
    if (isDict(data)) return data as unknown as DynFormData;
    if (!isString(data) || !data) return undefined;
    try {
      return JSON.parse(data) as DynFormData;
    } catch (error) {
      // Unreadable text does not stop the page: the form then begins without earlier values.
      this.logger.error(NAME, '- the address holds no readable values', error);
      return undefined;
    }
  }

  /**
   * Pairs ids and names by position. With the ids 4 and 7 and the single name 'Report', form 4 is
   * called 'Report' and form 7 takes the name of its definition. An id with neither is left out;
   * the others keep their names, because `index` counts the ids before anything is dropped.
   */
  private readQuickForms(form: DynForm | undefined): QuickForm[] {
    const names = form?.form.list('quickformnames') ?? [];
    return (form?.form.list('quickformids') ?? []).map(Number).flatMap((id, index) => {
      const name = names[index] ?? this.findForm(id)?.[0].name;
      return name === undefined ? [] : { id, name };
    });
  }
}

/**
 * Turns '12' into 12. Absent or empty values, and text that is no number, give undefined instead
 * of 0 or NaN.
 */
function numberFrom(value: unknown): number | undefined {
  return value === undefined || value === null || value === '' ? undefined : Number(value) || undefined;
}
