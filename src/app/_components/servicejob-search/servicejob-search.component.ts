/*
 * Collects the criteria in signals, sends them as one query under the loading indicator and shows
 * the answer in another modal. The dialog closes with a success when the result modal reports one,
 * and with a failure once an error has been explained. Otherwise it stays open, so the user can
 * change the criteria and search again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { add, remove } from 'ionicons/icons';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { BranchTypesService } from '../../_services/branch-types/branch-types.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { toText } from '../../_util/functions/values';
import { CheckboxComponent } from '../checkbox/checkbox.component';
import { CloseButtonComponent, type TaskResult } from '../close-button/close-button.component';
import { PageHeader } from '../page-header/page-header.component';
import { ServicejobSearchResultComponent } from '../servicejob-search-result/servicejob-search-result.component';
import { SearchScope } from './search-scope';
import { ServicejobSearchService } from './servicejob-search.service';
import { toRadius } from './to-radius';

/** Searches the back end for jobs that are not on the device. A modal, which a take-over closes. */
@Component({
  selector: 'app-servicejob-search',
  templateUrl: './servicejob-search.component.html',
  styleUrl: './servicejob-search.component.css',
  imports: [
    CheckboxComponent,
    CloseButtonComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonIcon,
    IonInput,
    IonTextarea,
    PageHeader,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicejobSearchComponent {
  /** Otherwise the user chooses what to search for. */
  readonly onlyServicejobSearch = input(true);

  private readonly modalController = inject(ModalController);
  private readonly modals = inject(BlockingModalService);
  private readonly searchService = inject(ServicejobSearchService);

  /**
   * `requireSync` makes `toSignal` throw if the stream has no value on subscription; in return the
   * signal is never undefined.
   */
  protected readonly branchTypes = toSignal(inject(BranchTypesService).branchTypes$, { requireSync: true });
  /**
   * A type without a `kezId` yields an empty array, which `flatMap` drops, so only real ids
   * remain.
   */
  protected readonly branchTypeIds = computed(() => this.branchTypes().flatMap(({ id }) => id.kezId ?? []));
  protected readonly hideBranchTypes = signal(true);
  protected readonly scope = new SearchScope();
  protected readonly zipCode = signal('');
  protected readonly radius = signal('');
  protected readonly term = signal('');
  protected readonly poolJobs = signal(false);
  protected readonly permanentJobs = signal(false);

  /**
   * The signals are read on each call, so a search sends what is entered at that moment. A zip
   * code beats the radius: with "1010" the radius is undefined, while with no zip code and "0,25"
   * it is 0.25. The term goes along only when jobs are searched.
   */
  private readonly find = underIndicator(inject(LoadingService), () =>
    this.searchService.find({
      servicejobs: this.scope.servicejobs(),
      branches: this.scope.branches(),
      branchTypeIds: [...this.scope.branchTypes()],
      zipCode: Number(this.zipCode()),
      radius: this.zipCode() ? undefined : toRadius(this.radius()),
      term: this.scope.servicejobs() ? this.term() : undefined,
      permanentJobs: this.permanentJobs(),
      poolJobs: this.poolJobs(),
    }),
  );

  constructor() {
    addIcons({ add, remove });
  }

  protected async search(): Promise<void> {
    try {
      const data = await this.find();
      if (!data) return;
      const result = await this.modals.ask<TaskResult>(ServicejobSearchResultComponent, { data });
      // A result modal that ends without success leaves this dialog open with its entries intact.
      if (result.data?.success) await this.close({ success: true });
    } catch (error) {
      // Waits for the explanation before closing. Errors from opening the result modal arrive here
      // too, not only those of the query.
      await this.searchService.explainFailure(error);
      await this.close({ success: false });
    }
  }

  protected textOf(event: CustomEvent<{ value?: string | null }>): string {
    return toText(event.detail.value);
  }

  private async close(result: TaskResult): Promise<void> {
    await this.modalController.dismiss(result);
  }
}
