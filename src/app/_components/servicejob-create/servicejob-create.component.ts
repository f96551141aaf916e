/*
 * Collects the data of a new job in one signal, which it shares with one of two forms, and sends
 * it when the user presses the button. An app parameter picks the form, and the form reports
 * through an event whether the button may be pressed. In the default form the user can also pick a
 * branch, which fills in the customer. A successful creation closes the modal with a success
 * result; a failed one shows an alert and leaves it open.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { format } from 'date-fns';
import type { Branch } from '../../_model/branch';
import type { DataListItem } from '../../_model/data-list-item';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { CredentialsService } from '../../_services/credentials/credentials.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LoggingService } from '../../_services/logging/logging.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { loadedText } from '../../_services/texts/texts';
import { errorDetails, messageOf } from '../../_util/functions/error-details';
import { CloseButtonComponent, type TaskResult } from '../close-button/close-button.component';
import { PageHeader } from '../page-header/page-header.component';
import { PickerService } from '../../_services/picker/picker.service';
import { DefaultServicejobCreateComponent } from './default-servicejob-create.component';
import type { EnteredServicejob } from './job-fields';
import { VESKServicejobCreateComponent } from './vesk-servicejob-create.component';

/** Creates a job that the back end does not know yet; the user can work on it at once. A modal. */
@Component({
  selector: 'app-servicejob-create',
  template: `
    <ion-header [pageTitle]="'COMPONENT.SERVICEJOB-CREATE.TITLE' | translate">
      <ion-buttons slot="start"><app-close-button /></ion-buttons>
    </ion-header>
    <ion-content>
      @if (creationMask === 'VESK') {
        <app-vesk-servicejob-create [(dto)]="dto" (validChanged)="isValid.set($event)" />
      } @else {
        <app-default-servicejob-create
          [(dto)]="dto"
          (validChanged)="isValid.set($event)"
          (openBranchSelect)="selectBranch()"
        />
      }
    </ion-content>
    <ion-footer>
      <ion-button expand="block" [disabled]="!isValid()" (click)="create()">
        {{ 'COMPONENT.SERVICEJOB-CREATE.CREATE' | translate }}
      </ion-button>
    </ion-footer>
  `,
  imports: [
    CloseButtonComponent,
    DefaultServicejobCreateComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    PageHeader,
    TranslatePipe,
    VESKServicejobCreateComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicejobCreateComponent {
  private readonly branchesService = inject(BranchesService);
  private readonly credentialsService = inject(CredentialsService);
  private readonly errorService = inject(ErrorService);
  private readonly logger = inject(LoggingService);
  private readonly modalController = inject(ModalController);
  private readonly picker = inject(PickerService);
  private readonly servicejobsService = inject(ServicejobsService);
  private readonly translate = inject(TranslateService);

  /**
   * Read once when the modal is built, so a parameter that changes later doesn't swap the form
   * under the user. A missing parameter leads to the default form.
   */
  protected readonly creationMask =
    inject(AppParameterService).appParameters$.value?.['kezmc.sjob.manual_create.mask'];
  protected readonly dto = signal<EnteredServicejob>({});
  /**
   * Stays false until the form reports for the first time, which happens when a field is
   * committed.
   */
  protected readonly isValid = signal(false);
  private readonly selectedBranch = signal<Branch | undefined>(undefined);

  protected readonly create = underIndicator(inject(LoadingService), async () => {
    const dto = this.dto();
    this.logger.log('ServicejobCreateComponent', '- create', dto);
    try {
      // An accounting number of nothing but blanks counts as missing and is replaced by a new
      // number. Trimming is for the test alone; an entered number goes out as it was typed.
      const number = dto.accountingnumber?.trim() ? dto.accountingnumber : this.newNumber();
      await this.servicejobsService.createServicejob({ ...dto, appaccountingnumber: number });
    } catch (error) {
      this.logger.error('Error Creating Servicejob:', errorDetails(error));
      await this.errorService.showErrorAlert(messageOf(error) ?? '', error);
      // Without this return the modal would close as a success and the entered data would be lost.
      return;
    }
    await this.modalController.dismiss({ success: true } satisfies TaskResult);
  });

  protected async selectBranch(): Promise<void> {
    const branches = this.branchesService.branches$.value;
    // The whole branch serves as the row's id, so the choice gives back an object with both label
    // and key, and no second lookup is needed.
    const rows = signal(branches.map((branch): DataListItem => ({ id: branch, title: branch.displayLabel })));
    const heading = await loadedText(this.translate, 'COMPONENT.SERVICEJOB-CREATE.BRANCH');
    const branch = await this.picker.choose({ heading, rows, selected: this.selectedBranch });
    // Without a choice the job stays as it is. Customer name and branch id are set in one update,
    // so they come from the same branch.
    if (branch)
      this.dto.update((dto) => ({ ...dto, customername: branch.displayLabel, branchid: branch.id.kezId }));
  }

  /** Ties the job to the one that the back end makes of it. */
  private newNumber(): string {
    // The user name is followed by fourteen digits of local time, so a job created at 14:07:09
    // gets a number ending in 140709. Without credentials the digits stand alone.
    return (
      (this.credentialsService.credentials$.value?.username ?? '') + format(Date.now(), 'yyyyMMddHHmmss')
    );
  }
}
