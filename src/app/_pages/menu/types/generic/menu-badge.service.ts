/*
 * Turns the definition of a badge into its text. A static badge gives its own value; the value of
 * a dynamic one names either a computation in a table or a numeric field of the badges. The
 * computations look up amounts by a joined key or judge the position of the current job or branch.
 * No result is kept between calls, so callers have to ask again when badges or state change.
 */
import { Injectable } from '@angular/core';
import type { ClientState } from '../../../../_model/client-state';
import type { MenuBadge } from '../../../../_model/menu-entry';
import { isValueSet, toText } from '../../../../_util/functions/values';
import { Badges, BadgesService } from '../../../../_services/badges/badges.service';
import { BranchesService } from '../../../../_services/branches/branches.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';

type BadgeText = (badge: MenuBadge, badges: Badges, state: ClientState | undefined) => string;

/** Works out what the badge of a menu entry says. */
@Injectable({ providedIn: 'root' })
export class MenuBadgeService {
  /**
   * Looked at before the plain counters. The functions reach for the injected services when they
   * are called, not when the table is built.
   */
  private readonly computed: Record<string, BadgeText | undefined> = {
    [BadgesService.MULTIINSTANCE_AMOUNT]: (badge, { multiinstanceamount }, state) => {
      // A missing amount counts as 0, and only 2 or more is worth a badge.
      const amount = multiinstanceamount?.[keyOf(badge, state)] ?? 0;
      return amount > 1 ? String(amount) : '';
    },
    // Here 0 is shown as '0'; only a missing amount gives no text.
    [BadgesService.JOBSECTIONINSTANCE_AMOUNT]: (badge, { jobsectioninstanceamount }, state) =>
      toText(jobsectioninstanceamount?.[keyOf(badge, state)]),
    // An unknown position gives '!' as well.
    [BadgesService.GEODATA_NOT_PRECISE_OR_MANUAL]: (_badge, _badges, state) =>
      this.positionOf(state)?.geodataisaddresspreciseormanual ? '' : '!',
    [BadgesService.GEODATA_NOT_MANUAL]: (_badge, _badges, state) => {
      const position = this.positionOf(state);
      if (position?.geodataismanual) return '';
      // The mark grows with what is lacking: '!' for a position that is at least precise or manual
      // by its address flag, '!!' for one with neither flag or for no position.
      return position?.geodataisaddresspreciseormanual ? '!' : '!!';
    },
  };

  constructor(
    private readonly servicejobsService: ServicejobsService,
    private readonly branchesService: BranchesService,
  ) {}

  /** Empty for a badge that has nothing to say. */
  textOf(badge: MenuBadge | undefined, badges: Badges, state: ClientState | undefined): string {
    if (!badge?.value) return '';
    if (badge.type === 'static') return badge.value;
    const compute = this.computed[badge.value];
    if (compute) return compute(badge, badges, state);
    // The cast is for the compiler only. A value may also name a field that holds a table or no
    // field at all, hence the test for a number. A count of 0 gives no text, a count of 3 gives
    // '3'.
    const count = badges[badge.value as keyof Badges];
    return count && typeof count === 'number' ? String(count) : '';
  }

  /** Of the object that the user is at, else of the one that the trip goes to. */
  private positionOf(state: ClientState | undefined) {
    if (!state) return undefined;
    const { serviceJobId, targetServiceJobId, branchId, targetBranchId } = state;
    // Jobs go before branches: a branch is looked up only if there is neither a current nor a
    // target job.
    const jobId = serviceJobId ?? targetServiceJobId;
    return jobId
      ? this.servicejobsService.getServiceJobById(jobId)
      : this.branchesService.getBranchById(branchId ?? targetBranchId);
  }
}

function keyOf({ params }: MenuBadge, state: ClientState | undefined): string {
  // The job counts only for forms of a service job: form 7 at job 5 gives '7;kez/ServiceJob;5'.
  // For other types the last part stays empty, as in '7;kez/Branch;'.
  const jobId = params?.objRef === 'kez/ServiceJob' ? state?.serviceJobId?.kezId : undefined;
  return [params?.formId, params?.objRef, isValueSet(jobId) ? jobId : ''].map(toText).join(';');
}
