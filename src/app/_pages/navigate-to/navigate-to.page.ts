/*
 * Shows jobs or branches in a searchable list, depending on the chosen segment, and starts
 * navigation to the tapped entry. The items carry their whole object as id, which the tap handlers
 * turn into a target for NavigationService.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { SegmentsComponent } from '../../_components/segments/segments.component';
import type { Branch } from '../../_model/branch';
import type { Servicejob } from '../../_model/servicejob';
import { BranchItemsService } from '../../_services/branches/branch-items.service';
import { NavigationService } from '../../_services/navigation/navigation.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { instantText } from '../../_services/texts/texts';
import { jobItems, targetOfBranch, targetOfJob } from './destinations';

/** Leads the user to a job or customer with a map app. */
@Component({
  selector: 'app-navigate-to',
  template: `
    <ion-header [pageTitle]="'PAGE.NAVIGATE-TO.TITLE' | translate" withBack>
      <app-segments [segments]="segments" [(value)]="segment" />
    </ion-header>
    <ion-content [scrollY]="false">
      @if (segment() === 'servicejobs') {
        <app-data-list
          search
          [items]="jobs()"
          [onClick]="toJob"
          placeholder="PAGE.NAVIGATE-TO.NOSERVICEJOBS"
          placeholderTranslate
        />
      } @else {
        <app-data-list
          search
          [items]="branches()"
          [onClick]="toBranch"
          placeholder="PAGE.NAVIGATE-TO.NOBRANCHES"
          placeholderTranslate
        />
      }
    </ion-content>
  `,
  imports: [DataListComponent, IonContent, PageHeader, SegmentsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NavigateToPage {
  private readonly navigationService = inject(NavigationService);
  private readonly translate = inject(TranslateService);
  /**
   * requireSync makes toSignal throw unless servicejobs$ emits at once on subscription. In return
   * the signal is never undefined, and jobItems needs no fallback.
   */
  private readonly allJobs = toSignal(inject(ServicejobsService).servicejobs$, { requireSync: true });

  /**
   * Must hold one of the values in segments; the template shows the branches for anything but
   * "servicejobs".
   */
  protected readonly segment = signal('servicejobs');
  /**
   * The labels are translated once, when the page is created. The key comes from the value in
   * upper case: "branches" gives PAGE.NAVIGATE-TO.SEGMENT.BRANCHES.
   */
  protected readonly segments = ['servicejobs', 'branches'].map((value) => ({
    value,
    label: instantText(this.translate, `PAGE.NAVIGATE-TO.SEGMENT.${value.toUpperCase()}`),
  }));
  protected readonly jobs = computed(() => jobItems(this.allJobs()));
  protected readonly branches = inject(BranchItemsService).toNavigate;

  /**
   * An arrow function, because the list receives it as a plain value and would otherwise call it
   * without this page as "this". The cast holds because jobItems puts the job into id.
   */
  protected readonly toJob = (id: unknown): Promise<void> =>
    this.navigationService.navigateTo(targetOfJob(id as Servicejob));
  /**
   * Relies on the items of toNavigate having the branch itself as their id.
   */
  protected readonly toBranch = (id: unknown): Promise<void> =>
    this.navigationService.navigateTo(targetOfBranch(id as Branch));
}
