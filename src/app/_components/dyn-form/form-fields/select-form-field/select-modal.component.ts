/*
 * Lists the options of a field in a modal with search, one row each, and closes with the role
 * 'cancel' or 'confirm'. A tap writes the option into the opener's signal and leaves the modal
 * open; the rows depend on that signal, so the mark moves along. The control of the field isn't
 * touched here: the opener sets it after a confirm.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, WritableSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { DataListItem } from '../../../../_model/data-list-item';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { toText } from '../../../../_util/functions/values';
import { DataListComponent } from '../../../data-list/data-list.component';
import { PageHeader } from '../../../page-header/page-header.component';
import type { FieldOption } from '../../../../_services/form-engine/choice-form-field';

/** The options of a field as a list that can be searched. */
@Component({
  selector: 'app-select-modal',
  template: `
    <ion-header [pageTitle]="(heading() | formLabel) ?? ''">
      <ion-buttons slot="start">
        <ion-button (click)="close('cancel')">{{ 'COMMON.CANCEL' | translate }}</ion-button>
      </ion-buttons>
      <ion-buttons slot="end">
        <ion-button (click)="close('confirm')">
          <strong>{{ 'COMMON.OK' | translate }}</strong>
        </ion-button>
      </ion-buttons>
    </ion-header>
    <ion-content [scrollY]="false">
      <app-data-list search [items]="rows()" [onClick]="select" />
    </ion-content>
  `,
  providers: [FormLabelPipe],
  imports: [DataListComponent, FormLabelPipe, IonButton, IonButtons, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectModalComponent {
  readonly heading = input<string>();
  readonly options = input.required<readonly FieldOption[]>();
  readonly value = input<unknown>();
  /** The opener's, who keeps it until the next opening. */
  readonly selectedOption = input.required<WritableSignal<FieldOption | undefined>>();

  private readonly modalController = inject(ModalController);
  private readonly formLabel = inject(FormLabelPipe);

  protected readonly rows = computed(() => {
    // The first call gives the opener's signal, the second its option. Both are read inside the
    // computed, so a tap builds the rows anew.
    const selected = this.selectedOption()();
    // A tapped option goes before the value of the field, also one left over from an earlier
    // opening. With the value '12' and nothing tapped, the option 12 is marked.
    const marked = toText(selected ? selected.value : this.value());
    return this.options().map((option): DataListItem => ({
      id: option,
      title: this.formLabel.transform(option.label),
      // The digits of a number count as the number here.
      leftIcon: toText(option.value) === marked ? 'checkbox-outline' : 'square-outline',
    }));
  });

  /**
   * An arrow function, as the template passes it on without calling it and this has to stay bound.
   * The cast relies on the list handing over the id of a row, which rows sets to the option
   * itself.
   */
  protected readonly select = (option: unknown): void => {
    this.selectedOption().set(option as FieldOption);
  };

  protected async close(role: 'cancel' | 'confirm'): Promise<void> {
    // No data goes along: the option is already in the signal, and the opener looks at the role.
    await this.modalController.dismiss(undefined, role);
  }
}
