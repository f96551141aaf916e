/*
 * Lists the job sections of one level and reports a tap through one of two outputs, without
 * changing the level itself. A map from parent to children, derived from all sections, supplies
 * the rows below a parent, the number on the badge and the decision whether a tap is final. New
 * inputs or a new client state compute the rows anew.
 */
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { DataListItem } from '../../_model/data-list-item';
import { JobSection } from '../../_model/job-section';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { injectClientState } from '../../_services/client-state/inject-client-state';
import { JobSectionsService } from '../../_services/job-section/job-sections.service';
import { groupBy } from '../../_util/functions/group-by';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { DataListComponent } from '../data-list/data-list.component';

/** The parts of a job, one level at a time. The host shows the next level when the user wants to see it. */
@Component({
  selector: 'app-jobsection-select-component',
  template: `<app-data-list [items]="rows()" [onClick]="pick" [onRightIconClick]="dive" />`,
  styles: ':host { display: block; height: 100%; }',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobsectionSelectComponent {
  /** Shows the top level of this job. */
  readonly servicejobId = input<KEZObjectId>();
  /** Shows the sections right below this one, whatever the job. */
  readonly parentJobSectionId = input<KEZObjectId>();
  /** A section that has others below it can be picked itself. */
  readonly allowBranchSelection = input(false, { transform: booleanAttribute });
  readonly selectedJobSection = output<JobSection>();
  readonly diveIntoJobSection = output<JobSection>();

  private readonly sections = toSignal(inject(JobSectionsService).allJobSections$, { requireSync: true });
  private readonly state = injectClientState();
  private readonly currentId = computed(() => this.state()?.jobSectionId);
  /**
   * Grouped once, so that counting children does not search all sections for each row. Sections
   * without a parent gather under the key `undefined`.
   */
  private readonly children = computed(() =>
    groupBy(this.sections(), ({ parentjobsection }) => parentjobsection?.id.kezId),
  );

  protected readonly rows = computed(() => {
    const currentId = this.currentId();
    // Leaves out the section the user is already in; without a current one all stay.
    const sections = this.shownSections().filter(({ id }) => !currentId || !KEZObject.equals(id, currentId));
    const rows = sections.map((section): DataListItem => {
      // Counts direct children only. Zero becomes `undefined` below, so a section without children
      // has neither badge nor arrow.
      const count = this.childrenOf(section.id).length;
      return {
        id: section,
        title: section.displayLabel,
        subtitle: section.secondaryLabel,
        text: section.tertiaryLabel,
        noteType: 'badge',
        note: count ? String(count) : undefined,
        rightIcon: count ? 'chevron-forward' : undefined,
        rightIconSize: 'large',
      };
    });
    return sortedByText(rows, ({ title }) => title);
  });

  protected readonly pick = (section: unknown): void => {
    if (!(section instanceof JobSection)) return;
    // A section without children is always final. One with two children is final only if branches
    // may be selected; otherwise the tap dives into it.
    const isFinal = this.allowBranchSelection() || !this.childrenOf(section.id).length;
    (isFinal ? this.selectedJobSection : this.diveIntoJobSection).emit(section);
  };

  /**
   * Dives whatever `allowBranchSelection` says. Where a tap on the row selects a branch, the icon
   * is thus the way to the sections below it.
   */
  protected readonly dive = (section: unknown): void => {
    if (section instanceof JobSection) this.diveIntoJobSection.emit(section);
  };

  /**
   * A parent takes precedence over a job; with neither, the list is empty.
   */
  private shownSections(): readonly JobSection[] {
    const parentId = this.parentJobSectionId();
    if (parentId) return this.childrenOf(parentId);
    const jobId = this.servicejobId();
    return jobId
      ? this.sections().filter(
          ({ level, servicejob }) => level === 'LEVEL_1' && KEZObject.equals(servicejob?.id, jobId),
        )
      : [];
  }

  private childrenOf({ kezId }: KEZObjectId): readonly JobSection[] {
    // Without the check of `kezId`, an id that lacks one would look up `undefined` and get the
    // sections that have no parent.
    return (kezId && this.children().get(kezId)) || [];
  }
}
