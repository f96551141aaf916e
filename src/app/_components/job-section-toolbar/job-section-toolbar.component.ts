/*
 * Shows a bar with the full name of the current job section as long as there are sections, and
 * nothing otherwise. Label and picker rows are computed from the client state and the list of
 * sections. A choice therefore never touches the label: `choose` stores it in the client state,
 * and the label follows from there.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { filterCircleOutline } from 'ionicons/icons';
import type { DataListItem } from '../../_model/data-list-item';
import type { JobSection } from '../../_model/job-section';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { injectClientState } from '../../_services/client-state/inject-client-state';
import { JobSectionsService } from '../../_services/job-section/job-sections.service';
import { instantText } from '../../_services/texts/texts';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { NOXUtils } from '../../_util/nox-utils';
import { PickerService } from '../../_services/picker/picker.service';

/** Tells in which part of the current job the user works and, where the company wants it, lets them change it. */
@Component({
  selector: 'app-job-section-toolbar-component',
  template: `
    @if (sections().length) {
      <ion-toolbar color="light">
        <p>{{ label() ?? ('COMPONENT.JOB-SECTION-TOOLBAR.NONE' | translate) }}</p>
        @if (isEditable()) {
          <ion-buttons slot="end">
            <ion-button
              [attr.aria-label]="'COMPONENT.JOB-SECTION-TOOLBAR.CHOOSE' | translate"
              (click)="choose()"
            >
              <ion-icon slot="icon-only" name="filter-circle-outline" />
            </ion-button>
          </ion-buttons>
        }
      </ion-toolbar>
    }
  `,
  styles: `
    p {
      margin: 0;
      padding: var(--app-space-1) var(--app-space-3);
      overflow-wrap: anywhere;
    }
  `,
  imports: [IonButton, IonButtons, IonIcon, IonToolbar, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobSectionToolbarComponent {
  private readonly clientStateService = inject(ClientStateService);
  private readonly jobSectionsService = inject(JobSectionsService);
  private readonly picker = inject(PickerService);
  private readonly translate = inject(TranslateService);

  private readonly state = injectClientState();
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);
  protected readonly sections = toSignal(this.jobSectionsService.jobSections$, { requireSync: true });
  /**
   * Stays false while there are no parameters. Their signal may start as `undefined`, since it is
   * made without `requireSync`, unlike the one of the sections.
   */
  protected readonly isEditable = computed(
    () => this.parameters()?.getBooleanParameter('kezmc.objectbased', false) ?? false,
  );
  /**
   * `undefined` without a current section or when its id is not found; the template then shows the
   * text for none.
   */
  protected readonly label = computed(() => {
    // Found among those of the current job.
    this.sections();
    // The bare call of `sections` above makes the label depend on the list, so it is looked up
    // again when the sections arrive later than the state.
    const section = this.jobSectionsService.getJobSectionById(this.state()?.jobSectionId);
    return section && this.jobSectionsService.getFullJobSectionLabel(section);
  });

  /** A section follows its parent, since its full name begins with the parent's. */
  private readonly rows = computed((): DataListItem[] => {
    const sections = sortedByText(this.sections(), (section) =>
      this.jobSectionsService.getFullJobSectionLabel(section),
    );
    // The first row has no `id` on purpose: picking it takes the user out of any section.
    return [
      { title: instantText(this.translate, 'COMPONENT.JOB-SECTION-TOOLBAR.NONE') },
      ...sections.map((section) => ({
        id: section,
        title: NOXUtils.getIndentedJobSectionLabel(section),
      })),
    ];
  });

  constructor() {
    // The template names the icon as `filter-circle-outline`; `addIcons` registers the camel case
    // key under that name, too.
    addIcons({ filterCircleOutline });
  }

  protected async choose(): Promise<void> {
    const heading = instantText(this.translate, 'COMPONENT.JOB-SECTION-TOOLBAR.CHOOSE');
    // Passes the signal itself and not its present value, so the picker can follow changes while
    // it is open.
    const picked = await this.picker.pick<JobSection | undefined>({ heading, rows: this.rows });
    // Two cases of `undefined` differ here. Without `picked` nothing was chosen and the state
    // stays as it is. A `picked` without `id` is the first row and stores `undefined`. For any
    // other row, `picked.id` is the section and `picked.id.id` its object id.
    if (picked) await this.clientStateService.setJobSectionId(picked.id?.id);
  }
}
