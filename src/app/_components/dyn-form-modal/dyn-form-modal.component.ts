/*
 * Shows a dynamic form in a modal, or a message if no form has the given id. A pin set in the
 * marker bar is passed on to the form through a shared signal. Submitting, the cancel button and
 * the device's back button all end in close, which dismisses the modal with the role 'confirm'
 * after a successful submission and 'cancel' otherwise. Before that the form has its say: it
 * concludes after a submission, and may refuse to be cancelled.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  OnDestroy,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { Platform } from '@ionic/angular/platform';
import { TranslatePipe } from '@ngx-translate/core';
import type { KEZObject } from '../../_model/kez-object';
import type { Pin } from '../../_model/pin';
import type { FollowUp } from '../../_services/dyn-forms/form-session';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import { FormTexts } from '../../_services/texts/form-texts';
import { DynFormComponent, FormSubmitted } from '../dyn-form/dyn-form.component';
import { PageHeader } from '../page-header/page-header.component';
import { PlanMarkerBarComponent } from '../plan-marker-bar/plan-marker-bar.component';

/** Above the handler that closes other modals, without saving anything. */
const BACK_PRIORITY = 12;

/** Opened by `DynFormModalService`. */
@Component({
  selector: 'app-dyn-form-modal',
  template: `
    <ion-header [pageTitle]="form()?.name ?? ('PAGE.GENERIC-DYNFORM.NOT-FOUND.TITLE' | translate)">
      <ion-buttons slot="end">
        <ion-button (click)="cancel()">{{ 'COMMON.CANCEL' | translate }}</ion-button>
      </ion-buttons>
      @if (form()?.form?.flag('planmarkerEnabled')) {
        <app-plan-marker-bar texts="PAGE.GENERIC-DYNFORM.TOOLBAR.PLANMARKER" [(pin)]="pin" />
      }
    </ion-header>
    <ion-content #content>
      @if (form(); as form) {
        <app-dyn-form
          class="app-column"
          [form]="form"
          [targetRef]="targetRef()"
          [object]="object()"
          [pin]="pin()"
          [content]="content"
          [followUp]="followUp()"
          (submitted)="submitted($event)"
        />
      } @else {
        <p class="app-column">{{ 'PAGE.GENERIC-DYNFORM.NOT-FOUND.TEXT' | translate }}</p>
      }
    </ion-content>
  `,
  styles: `
    app-dyn-form {
      padding: 0;
    }
  `,
  imports: [
    DynFormComponent,
    IonButton,
    IonButtons,
    IonContent,
    PageHeader,
    PlanMarkerBarComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DynFormModalComponent implements OnDestroy {
  readonly dynFormId = input.required<number | string>();
  readonly targetRef = input<string>();
  readonly object = input<KEZObject>();
  readonly followUp = input<FollowUp>();

  private readonly dynForms = inject(DynFormsService);
  private readonly modalController = inject(ModalController);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * Undefined while no form is found, so each call on it has to allow for that.
   */
  private readonly host = viewChild(DynFormComponent);
  /**
   * Of the handlers for the back button the one with the highest priority runs first, and those
   * below it run only if it calls next.
   */
  private readonly backButton = inject(Platform).backButton.subscribeWithPriority(BACK_PRIORITY, (next) =>
    this.handleBack(next),
  );

  protected readonly pin = signal<Pin | undefined>(undefined);
  /**
   * The id may come as text: '12' finds the same form as 12.
   */
  protected readonly form = computed(() =>
    this.dynForms.getDynFormById({ kezId: Number(this.dynFormId()), objRef: 'kez/DynForm' }),
  );

  constructor() {
    const formTexts = inject(FormTexts);
    // Runs again whenever another form is found, so that its own translations are there for its
    // fields.
    effect(() => formTexts.merge(this.form()?.formTranslations));
  }

  ngOnDestroy(): void {
    // The subscription belongs to the platform and would outlive the modal, catching the back
    // button after it has closed.
    this.backButton.unsubscribe();
  }

  protected async submitted({ success }: FormSubmitted): Promise<void> {
    // Has to come before closing, which takes the form off the page.
    await this.host()?.conclude();
    await this.close(success ? 'confirm' : 'cancel');
  }

  protected async cancel(): Promise<void> {
    // Only an explicit false from the form keeps the modal open. Without a form the result is
    // undefined, so the message for a missing form can be closed as well.
    if ((await this.host()?.cancelDynForm()) !== false) await this.close('cancel');
  }

  private async handleBack(next: () => void): Promise<void> {
    // A field may have opened a modal above this one. The press then belongs to that one and is
    // passed on, and the form stays as it is.
    const top = await this.modalController.getTop();
    if (top?.contains(this.element)) await this.cancel();
    else next();
  }

  /** Not the topmost modal: a field may have opened one of its own. */
  private async close(role: string): Promise<void> {
    // Finds its own modal from the element upwards; outside of one nothing happens.
    await this.element.closest('ion-modal')?.dismiss(undefined, role);
  }
}
