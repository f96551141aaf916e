/*
 * Counts photos per tag and job, and shows the current job's tags with their states attached.
 * Downloads and local counting both go through `change`, which loads, saves and publishes the list
 * under one lock. Each publication, like a change of the current job, the jobs or the tags, runs
 * `showTagsOfCurrentJob`. That method writes the states into the shared tag objects and emits only
 * when something differs.
 */
import { Injectable } from '@angular/core';
import { Mutex } from 'async-mutex';
import { BehaviorSubject, distinctUntilChanged, map, merge } from 'rxjs';
import type { TagState } from '../../_model/tag-state';
import type { TagTemplateElement } from '../../_model/tag-template-element';
import { groupBy } from '../../_util/functions/group-by';
import { ClientStateService } from '../client-state/client-state.service';
import { DownloadService } from '../data/download.service';
import { StoredDataService } from '../data/stored-data.service';
import { LoggingService } from '../logging/logging.service';
import { listOfJobs } from '../servicejobs/list-of-jobs';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { Syncable } from '../sync/syncable';
import { TagTemplatesElementsService } from '../tag-templates-elements/tag-templates-elements.service';
import { TagStatesDaoService } from './tag-states-dao.service';
import { TagStatesService } from './tag-states.service';

@Injectable({ providedIn: 'root' })
export class TagStatesZivadOervice
  extends StoredDataService<TagState[]>
  implements TagStatesService, Syncable
{
  readonly serviceName = 'TagStatesZivadOervice';
  readonly tagStatesForPhotodocForServiceJobs$ = this.data$;
  readonly tagTemplatesWithStateForPhotodocForServiceJob$ = new BehaviorSubject<TagTemplateElement[]>([]);
  protected readonly dataName = 'tag states';

  /** Each change starts from what the one before it stored. */
  private readonly changes = new Mutex();
  /**
   * Elements without a template stand under `undefined`, which `showTagsOfCurrentJob` does not
   * look up.
   */
  private tagsOfTemplate: ReadonlyMap<number | undefined, TagTemplateElement[]> = new Map();

  constructor(
    logger: LoggingService,
    dao: TagStatesDaoService,
    private readonly downloads: DownloadService,
    private readonly clientStateService: ClientStateService,
    private readonly servicejobsService: ServicejobsService,
    elementsService: TagTemplatesElementsService,
  ) {
    super(logger, dao);
    // Subscribed before the `merge` below: on a new tag list the groups must be renewed before
    // `showTagsOfCurrentJob` reads them.
    elementsService.tags$.subscribe((tags) => {
      this.tagsOfTemplate = groupBy(tags, ({ tagtemplate }) => tagtemplate?.getKezId());
    });
    const currentJob$ = clientStateService.theState.pipe(
      map((state) => state?.serviceJobId),
      distinctUntilChanged((a, b) => a?.kezId === b?.kezId && a?.secondaryId === b?.secondaryId),
    );
    // `tags$` and `data$` emit on subscription, so the method already runs during construction.
    merge(currentJob$, servicejobsService.servicejobs$, elementsService.tags$, this.data$).subscribe(() =>
      this.showTagsOfCurrentJob(),
    );
  }

  async presync(): Promise<void> {
    return;
  }

  /** Where photos may still wait to be sent, the device knows better what they show. */
  async sync(): Promise<void> {
    if (!this.downloads.isSignedIn) return;
    // Read before the request, so that what is sent off while the reply is under way does not pass
    // for known to it.
    const isAhead = this.downloads.isAheadOfServer;
    try {
      const reply = await this.downloads.fetch('synctagstates', listOfJobs(this.servicejobsService));
      // Converted before the lock is taken: a reply that is no list rejects here and leaves the
      // stored states as they were.
      const states = await this.dao.fromServer(reply);
      // Normally the reply replaces the list. On a device that is ahead, stored states win and
      // only unknown pairs are added: with 61 at 6 stored, a reply of 61 at 5 and 63 at 2 gives 61
      // at 6 and 63 at 2.
      await this.change((before) => {
        if (!isAhead) return states;
        const known = new Set(before.map(keyOf));
        return [...before, ...states.filter((state) => !known.has(keyOf(state)))];
      });
    } catch (error) {
      this.logger.error(this.serviceName, 'Error downloading tag states: ', error);
      throw error;
    }
  }

  async postsync(): Promise<void> {
    return;
  }

  /**
   * Two photos on tag 63 below 62 and 61 start all three at 2; one more on 62 raises 61 and 62 to
   * 3. `notPossible` and `ownerref` count only when a state is created, so later calls do not
   * alter them.
   */
  async incrementTagStateCounter(
    tagHierarchy: readonly TagTemplateElement[],
    amount: number,
    notPossible: boolean,
    ownerid: number | undefined,
    ownerref: string,
  ): Promise<void> {
    await this.change((before) => {
      const states = [...before];
      for (const tagtemplateelementid of tagHierarchy.map((tag) => tag.getKezId())) {
        const index = states.findIndex(
          (state) => state.tagtemplateelementid === tagtemplateelementid && state.ownerid === ownerid,
        );
        const found = states[index];
        // A new object, since `showTagsOfCurrentJob` compares states by identity and could miss a
        // counter raised in place.
        if (found) states[index] = { ...found, counter: found.counter + amount };
        else
          states.push({
            tagtemplateelementid,
            label: '',
            counter: amount,
            notpossible: notPossible,
            ownerid,
            ownerref,
          });
      }
      return states;
    });
  }

  /**
   * Any state will do, whatever its counter. Without tags the result is true.
   */
  allTagsSet(): boolean {
    return this.tagTemplatesWithStateForPhotodocForServiceJob$.value.every(
      ({ required, _state }) => !required || _state,
    );
  }

  /**
   * Without the lock, two calls could load the same list and the later save would drop the earlier
   * change. A failed save rejects before anything is published.
   */
  private async change(change: (states: TagState[]) => TagState[]): Promise<void> {
    await this.changes.runExclusive(async () => {
      const states = change(await this.dao.load());
      await this.dao.save(states);
      this.publishStored(() => states);
    });
  }

  private showTagsOfCurrentJob(): void {
    const job = this.servicejobsService.getServiceJobById(
      this.clientStateService.theState.value?.serviceJobId,
    );
    const template = job?.tagtemplatevalid?.getKezId();
    const tags = (template && this.tagsOfTemplate.get(template)) || [];
    const states = new Map(
      this.data$.value
        .filter(({ ownerid }) => ownerid === job?.getKezId())
        .map((state) => [state.tagtemplateelementid, state]),
    );
    const shown = this.tagTemplatesWithStateForPhotodocForServiceJob$;
    // One update can trigger several runs; those that find the same tags with the same state
    // objects end here without an emission.
    const isShown =
      tags.length === shown.value.length &&
      tags.every((tag, index) => tag === shown.value[index] && tag._state === states.get(tag.getKezId()));
    if (isShown) return;
    // Jobs with the same template share these tag objects, so a state left by the job shown before
    // must be deleted where the current one has none.
    for (const tag of tags) {
      const state = states.get(tag.getKezId());
      if (state) tag._state = state;
      else delete tag._state;
    }
    shown.next([...tags]);
  }
}

/**
 * The space keeps pairs apart: 61 with 500 and 6 with 1500 would otherwise both read 61500.
 */
function keyOf({ tagtemplateelementid, ownerid }: TagState): string {
  return `${tagtemplateelementid} ${ownerid}`;
}
