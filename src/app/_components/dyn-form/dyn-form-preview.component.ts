/*
 * Loads the summary of a form's session and closes the modal with the user's decision. Until the
 * summary is there the signal is undefined. Confirming hands back the values of the added fields
 * under `signatures` with the role `confirm`; cancelling hands back nothing.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { FormSession, FormSummary } from '../../_services/dyn-forms/form-session';
import { FormLabelPipe } from '../../_util/form-label.pipe';
import { PageHeader } from '../page-header/page-header.component';
import { AbstractFormFieldComponent } from './abstract-form-field.component';

/** The summary of a form, with the fields that only it has: in practice signatures. */
@Component({
  selector: 'app-dyn-form-preview',
  templateUrl: './dyn-form-preview.component.html',
  imports: [
    AbstractFormFieldComponent,
    FormLabelPipe,
    IonButton,
    IonButtons,
    IonContent,
    PageHeader,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DynFormPreviewComponent implements OnInit {
  readonly session = input.required<FormSession>();

  protected readonly summary = signal<FormSummary | undefined>(undefined);
  protected readonly showValidationErrors = signal(false);
  protected readonly definition = computed(() => this.session().submitted.form.form);
  private readonly modalController = inject(ModalController);

  async ngOnInit(): Promise<void> {
    this.summary.set(await this.session().summarize());
  }

  /**
   * Checks only the controls of the added fields. With no added fields the check passes and
   * `signatures` is an empty object. A control `sign` holding `x` gives `{ sign: 'x' }`. If one is
   * invalid, the modal stays open and the errors are shown.
   */
  protected async onSubmit({ added }: FormSummary): Promise<void> {
    const controls = added.flatMap((field) => field.getFormControls());
    if (controls.every(([, control]) => control.valid())) {
      const signatures = Object.fromEntries(controls.map(([name, control]) => [name, control.raw()]));
      await this.modalController.dismiss({ signatures }, 'confirm');
    } else this.showValidationErrors.set(true);
  }

  /**
   * Without data, the caller can tell going back from confirming a summary that had nothing to
   * sign.
   */
  protected async cancel(): Promise<void> {
    await this.modalController.dismiss(undefined, 'cancel');
  }
}
