/*
 * Lists the forms filled in for the current job and lets the user open, rework, delete or discard
 * them. Changes of the files and the page's own reload subject feed one pipeline, which loads the
 * form data, has workbookGroups arrange it and puts the result into the groups signal. The actions
 * change the stored data first; after a deletion or a discard, reload fetches the list again, and
 * coming back to the page does the same.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { debounceTime, merge, Subject, tap } from 'rxjs';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { DataListGroup, SlidingOption } from '../../_model/data-list-item';
import type { DynFormData } from '../../_model/dyn-form-data';
import { AlertService } from '../../_services/alert/alert.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { FormPdfsService } from '../../_services/ext-files/form-pdfs.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { instantText, loadedText } from '../../_services/texts/texts';
import { latest } from '../../_util/latest';
import { WorkbookEntry, workbookGroups, WorkbookSource } from './workbook';

/** Several triggers come together when the page opens. */
const COALESCE_MS = 100;

/** What was entered into forms for the current job. */
@Component({
  selector: 'app-dyn-form-overview',
  template: `
    <ion-header [pageTitle]="'PAGE.DYN-FORM-OVERVIEW.TITLE' | translate" withBack />
    <ion-content [scrollY]="false">
      @if (isLoading()) {
        <ion-progress-bar type="indeterminate" />
      }
      @if (groups(); as groups) {
        <app-data-list
          search
          placeholder="PAGE.DYN-FORM-OVERVIEW.PLACEHOLDER.TEXT"
          placeholderTranslate
          [groupedItems]="groups"
          [slidingOptions]="slidingOptions"
        />
      }
    </ion-content>
  `,
  imports: [DataListComponent, IonContent, IonProgressBar, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DynFormOverviewPage {
  /**
   * Undefined until the first load is done, which keeps the list out of the template. Later loads
   * leave the old groups visible under the progress bar until the new ones arrive.
   */
  protected readonly groups = signal<DataListGroup[] | undefined>(undefined);
  protected readonly isLoading = signal(true);
  private readonly dynForms = inject(DynFormsService);
  private readonly extFiles = inject(ExtFilesService);
  private readonly navigation = inject(NavController);
  private readonly formPdfs = inject(FormPdfsService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  /** Stays with this page, whatever the user works on meanwhile. */
  private readonly job = inject(ServicejobsService).getServiceJobById(
    inject(ClientStateService).theState.value?.serviceJobId,
  );
  private readonly reload = new Subject<void>();

  /**
   * Must come after translate: fields are initialised in order, and option reads the texts through
   * this.translate at once.
   */
  protected readonly slidingOptions: ReadonlyMap<string, SlidingOption> = new Map([
    ['edit', this.option('EDIT', 'primary', 'create', (entry) => this.rework(entry))],
    ['delete', this.option('DELETE', 'danger', 'trash-outline', (entry) => this.askToDelete(entry))],
  ]);

  /**
   * Gives workbookGroups its lookups as plain functions, so it needs no services. Each call asks
   * the service anew.
   */
  private readonly source: WorkbookSource = {
    getForm: (kezId) => this.dynForms.getDynFormById({ kezId, objRef: 'kez/DynForm' }),
    getFile: (id) => this.extFiles.getExtFileByExtFileId(id),
  };

  constructor() {
    // The tap stands before debounceTime so that the progress bar appears at the first trigger and
    // not 100 ms later. Triggers less than 100 ms apart lead to a single load: at 0, 40 and 90 ms,
    // it starts at 190 ms.
    merge(this.extFiles.extFiles$, this.reload)
      .pipe(
        tap(() => this.isLoading.set(true)),
        debounceTime(COALESCE_MS),
        latest(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe((groups) => this.groups.set(groups));
  }

  /** Also when the user comes back from a form. */
  ionViewWillEnter(): void {
    this.reload.next();
  }

  private async load(): Promise<DataListGroup[]> {
    try {
      // Without a job the result is an empty list and not undefined, so the list component is
      // still shown, with no entries.
      if (!this.job) return [];
      const instances = await this.dynForms.getAllDynFormDatasForObj(this.job);
      return workbookGroups(this.job, instances, this.source, (entry) => this.open(entry));
    } finally {
      // In finally, so the progress bar also goes when there is no job or the loading fails.
      this.isLoading.set(false);
    }
  }

  /**
   * An unfinished entry goes back into its form. A finished one opens its PDF, and if it has none
   * the tap does nothing.
   */
  private async open(entry: WorkbookEntry): Promise<void> {
    const { data, hasPdf, pdf } = entry;
    if (!data.isFormFinished) return this.openForm(entry);
    if (hasPdf) await this.formPdfs.open(pdf);
  }

  /**
   * Query parameters name the form, while the entered data and the job travel as objects in the
   * navigation state. Spreading an undefined reopened adds nothing, so reopen is set just for
   * entries that have it.
   */
  private async openForm({ data, form, reopened }: WorkbookEntry): Promise<void> {
    await this.navigation.navigateForward('/feature/dyn-form', {
      queryParams: {
        dynFormId: form.id.kezId,
        targetRef: this.job?.id.objRef,
        ...(reopened && { reopen: true, ...reopened }),
      },
      state: { formData: data, object: this.job },
    });
  }

  /** Remembers what was submitted, so that the changes can be discarded. */
  private async rework(entry: WorkbookEntry): Promise<void> {
    // A deep copy, because otherwise both fields would hold the same object and an edit in place
    // would change the remembered state too.
    entry.data.origFormData = structuredClone(entry.data.formData);
    await this.save(entry);
    const { data, reopened } = entry;
    // Needs both the details for reopening and a stored id; an entry lacking either keeps its key
    // and goes straight to the form.
    if (reopened && data.formDataId)
      await this.dynForms.updateDynFormDataAcuKey(data.formDataId, reopened.acukey, reopened.acid);
    await this.openForm(entry);
  }

  private async askToDelete(entry: WorkbookEntry): Promise<void> {
    const { data } = entry;
    // The extFileId decides: without one the form data is deleted altogether, with one just the
    // changes are discarded and the entry stays.
    if (!data.extFileId) return this.ask('DELETE-FORM', () => this.dynForms.deleteFormData(data));
    await this.ask('DISCARD-EDITED-FORM', () => this.discard(entry));
  }

  /**
   * Puts back what rework remembered and marks the form finished again: with km 10 remembered and
   * km 12 entered, km 10 is saved. If nothing was remembered, the current data is kept. The entry
   * in the list is not altered, as a copy is saved.
   */
  private async discard(entry: WorkbookEntry): Promise<void> {
    const { origFormData, formData } = entry.data;
    const submitted: Partial<DynFormData> = { isFormFinished: true, formData: origFormData ?? formData };
    await this.save({ ...entry, data: { ...entry.data, ...submitted } });
  }

  private async save({ data, form }: WorkbookEntry): Promise<void> {
    await this.dynForms.saveFormData(data, form, this.job?.id.objRef, this.job);
  }

  /**
   * Asks before doing the work, with the title serving as the label of the confirming button too.
   * Cancelling leaves everything as it was, since work is started by the confirmation.
   */
  private async ask(name: string, work: () => Promise<unknown>): Promise<void> {
    const texts = `COMPONENT.POPOVER.MULTIINSTANCE-DYNFORM.${name}`;
    const title = await loadedText(this.translate, `${texts}.TITLE`);
    const message = await loadedText(this.translate, `${texts}.MESSAGE`);
    // Reloads after the work has finished, so the list is built from the changed data.
    const confirm = () => void work().then(() => this.reload.next());
    await this.alerts.show({ title, message, confirm: title, onConfirm: confirm });
  }

  private option(
    name: string,
    color: string,
    icon: string,
    run: (entry: WorkbookEntry) => Promise<void>,
  ): SlidingOption {
    // Read without waiting, because the options are built while the fields are initialised, where
    // a promise could not be awaited.
    const text = instantText(this.translate, `PAGE.DYN-FORM-OVERVIEW.SLIDING-OPTIONS.${name}.TEXT`);
    return { text, color, icon, onClick: (entry) => run(entry as WorkbookEntry) };
  }
}
