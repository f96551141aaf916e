/*
 * Lists the jobs and branches of a search in two segments with their counts and opens the detail
 * of the entry that is pressed. Each detail is a modal of its own, and the list waits for its
 * result. If that reports success, the list closes with success as well, so the result travels on
 * to its own opener; otherwise the list stays for another choice.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal, Type } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { DataListItem } from '../../_model/data-list-item';
import type { KEZObject } from '../../_model/kez-object';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { CloseButtonComponent, type TaskResult } from '../close-button/close-button.component';
import { DataListComponent } from '../data-list/data-list.component';
import { PageHeader } from '../page-header/page-header.component';
import { SegmentsComponent } from '../segments/segments.component';
import { ServicejobSearchResultDetailBranchComponent } from '../servicejob-search-result-detail-branch/servicejob-search-result-detail-branch.component';
import { ServicejobSearchResultDetailSJobComponent } from '../servicejob-search-result-detail-sjob/servicejob-search-result-detail-sjob.component';
import type { FoundObjects } from '../servicejob-search/servicejob-search.service';

/** What a search has found. A modal, which closes with the detail in which a job is taken over. */
@Component({
  selector: 'app-servicejob-search-result',
  template: `
    <ion-header [pageTitle]="'COMPONENT.SERVICEJOB-SEARCH.TITLE' | translate">
      <ion-buttons slot="start"><app-close-button /></ion-buttons>
      <app-segments [segments]="segments()" [(value)]="shown" />
    </ion-header>
    <ion-content [scrollY]="false">
      @if (shown() === 'jobs') {
        <app-data-list
          placeholder="PAGE.SERVICEJOB-DETAIL.SEGMENT.JOBS.EMPTY"
          placeholderTranslate
          [items]="jobsViewItems()"
          [onClick]="openJob"
        />
      } @else {
        <app-data-list
          placeholder="PAGE.SERVICEJOB-DETAIL.SEGMENT.BRANCHES.EMPTY"
          placeholderTranslate
          [items]="branchViewItems()"
          [onClick]="openBranch"
        />
      }
    </ion-content>
  `,
  imports: [
    CloseButtonComponent,
    DataListComponent,
    IonButtons,
    IonContent,
    PageHeader,
    SegmentsComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicejobSearchResultComponent {
  readonly data = input.required<FoundObjects>();

  private readonly modalController = inject(ModalController);
  private readonly modals = inject(BlockingModalService);

  /**
   * Has to match a segment's value: 'jobs' shows the jobs, and any other value the branches.
   */
  protected readonly shown = signal('jobs');
  /**
   * The counts come from the data rather than from the visible list, so both segments have theirs
   * at once.
   */
  protected readonly segments = computed(() => [
    {
      value: 'jobs',
      label: 'COMPONENT.SERVICEJOB-SEARCH-RESULT.JOBS',
      labelTranslate: true,
      count: this.data().jobs.length,
    },
    {
      value: 'branches',
      label: 'COMPONENT.SERVICEJOB-SEARCH-RESULT.BRANCHES',
      labelTranslate: true,
      count: this.data().branches.length,
    },
  ]);
  protected readonly jobsViewItems = computed(() => this.data().jobs.map(toItem));
  protected readonly branchViewItems = computed(() => this.data().branches.map(toItem));

  /**
   * An arrow function in a field keeps its 'this' when the list calls it as a plain callback. The
   * key serviceJob has to be the name of the detail's required input.
   */
  protected readonly openJob = (serviceJob: unknown): Promise<void> =>
    this.open(ServicejobSearchResultDetailSJobComponent, { serviceJob });

  protected readonly openBranch = (branch: unknown): Promise<void> =>
    this.open(ServicejobSearchResultDetailBranchComponent, { branch });

  /**
   * The inputs are loosely typed, so the compiler doesn't check that their names fit the detail. A
   * renamed input there has to be renamed in the callers above, too.
   */
  private async open(detail: Type<unknown>, inputs: Record<string, unknown>): Promise<void> {
    const { data } = await this.modals.ask<TaskResult>(detail, inputs);
    if (data?.success) await this.modalController.dismiss({ success: true } satisfies TaskResult);
  }
}

/**
 * The id holds the whole object and not its key, because the details take the object itself as
 * their input. Jobs and branches share this mapping, as it uses nothing but the labels they have
 * in common.
 */
function toItem(object: KEZObject): DataListItem {
  return {
    id: object,
    title: object.displayLabel,
    subtitle: object.secondaryLabel,
    text: object.tertiaryLabel,
  };
}
