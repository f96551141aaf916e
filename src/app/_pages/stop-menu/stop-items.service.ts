/*
 * Turns a stop and its jobs into the row that the list shows, and hands out the earlier row again
 * while its inputs are the same. The rows are remembered per stop object in a WeakMap held by a
 * signal. New branches, parameters or translations replace the whole map, while the colour and the
 * jobs are compared on each call. Whoever calls toItem within a computed signal thereby depends on
 * the map as well.
 */
import { computed, Injectable, Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import type { DataListItem } from '../../_model/data-list-item';
import type { KEZObject } from '../../_model/kez-object';
import type { Servicejob } from '../../_model/servicejob';
import type { TourStop } from '../../_model/tour-stop';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BadgesService } from '../../_services/badges/badges.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { isFinished, StopHolder } from './stop-holder';
import { instantText } from '../../_services/texts/texts';

/**
 * A checklist state that is not listed here gives no colour, and toItem then falls back to
 * 'medium'.
 */
const CHECKLIST_COLOURS = { STARTED: 'warning', FINISHED: 'primary' };

/**
 * The jobs are kept beside the row because they are what the next call compares with.
 */
interface KnownItem {
  sjobs: readonly Servicejob[];
  item: DataListItem;
}

/**
 * With requireSync the source must emit on subscription, or toSignal throws. Without the custom
 * equal, an object that was changed in place and emitted again would leave old rows in the map.
 */
const ALWAYS_NEW = { requireSync: true, equal: () => false } as const;

/** Tells what the list shows of a stop. */
@Injectable({ providedIn: 'root' })
export class StopItemsService {
  /** A synchronisation publishes list after list, few of which have anything new. Begins anew with what all items use. */
  private readonly items: Signal<WeakMap<TourStop, KnownItem>>;

  constructor(
    private readonly appParameterService: AppParameterService,
    private readonly badgesService: BadgesService,
    private readonly branchesService: BranchesService,
    private readonly navigation: NavController,
    private readonly translate: TranslateService,
  ) {
    const branches = toSignal(branchesService.branches$, ALWAYS_NEW);
    const parameters = toSignal(appParameterService.appParameters$, ALWAYS_NEW);
    this.items = computed(() => {
      branches();
      parameters();
      // Depends on the language and on all its texts.
      translate.instant('KEZOBJECT.LABELS.EMPTY');
      // Keyed weakly by the stop object, so a row can be collected together with its stop. A new
      // object for the same stop starts without a row.
      return new WeakMap();
    });
  }

  /** The same object as before while nothing has changed that it shows. */
  toItem(holder: StopHolder): DataListItem {
    const items = this.items();
    const { stop, sjobs } = holder;
    // Worked out on each call, since the badges it depends on do not empty the map.
    const colour = this.colourOf(holder) ?? 'medium';
    const known = items.get(stop);
    // The row returned here carries the holder of the earlier call as its id. That one has the
    // same stop and the same job objects, but is not the holder passed in.
    if (known && known.item.leftIconColor === colour && isSame(known.sjobs, sjobs)) return known.item;
    const item = this.makeItem(holder, colour);
    items.set(stop, { sjobs, item });
    return item;
  }

  private makeItem(holder: StopHolder, leftIconColor: string): DataListItem {
    const { stop, sjobs } = holder;
    const branches = uniqueById(sjobs.map(({ leadingBranch }) => leadingBranch)).map(
      ({ id }) => this.branchesService.getBranchById(id)?.displayLabel ?? '',
    );
    const locations = uniqueById(sjobs.map(({ location }) => location)).map(({ label }) => label);
    // A line that is switched off, undefined or empty is dropped, so that no blank line appears
    // between the others.
    const lines = [
      this.isOn('kezmc.view.stop-menu.show-cashing-info') && this.text(cashingKeyOf(holder)),
      stop.calculateDeliveryWindow(sjobs),
      stop.fetchDeliveryNotes(sjobs),
    ].flatMap((line) => line || []);
    const isJoined = this.isOn('kezmc.view.stop-menu.concat-all-branches');
    // Locations labelled 'Dock', 'Dock' and 'Yard' give 'Dock / Yard' when joined, and just 'Dock'
    // when not.
    const join = (values: string[], separator: string) =>
      isJoined ? values.join(separator) : (values[0] ?? '');
    return {
      id: holder,
      title: join(branches, ' / '),
      subtitle: join([...new Set(locations)], ' / '),
      text: join([...new Set(lines)], '<br/>'),
      leftIcon: 'map-marker-alt',
      leftIconLibrary: 'fontawesome',
      leftIconSize: 'large',
      leftIconColor,
      leftIconClick: () => this.showOnMap(holder),
      leftIconLabel: this.text('PAGE.MAP.TITLE'),
      rightIcon: 'chevron-forward',
    };
  }

  /** How far the driver has come with the goods of the stop. */
  private colourOf(holder: StopHolder): string | undefined {
    // Comes first, so a finished stop is 'primary' whatever its checklist says. This includes a
    // stop without jobs.
    if (isFinished(holder)) return 'primary';
    const state = this.badgesService.badges$.value.orderitemcheckliststate?.[holder.stop.getDynFormDataKey()];
    return state && CHECKLIST_COLOURS[state];
  }

  private async showOnMap({ stop }: StopHolder): Promise<void> {
    await this.navigation.navigateForward('/feature/map', {
      queryParams: { requestedObj: JSON.stringify(stop.id) },
    });
  }

  private isOn(key: string): boolean {
    // On unless switched off: true stands both for a missing parameter and for the time before
    // there are any parameters.
    return this.appParameterService.appParameters$.value?.getBooleanParameter(key, true) ?? true;
  }

  private text(key: string): string {
    // An empty key gives an empty text without asking for a translation.
    return key && instantText(this.translate, key);
  }
}

/** Looking the job up by its id, as the stop does, writes a line to the log each time. */
function cashingKeyOf({ stop, sjobs }: StopHolder): string {
  const [first] = stop.servicejobIds;
  const job = sjobs.find(({ id }) => id.kezId === first?.kezId);
  // The stop's own key is used when it has no job ids or when its first job is not among the given
  // ones.
  return job?.cashingTranslationKey ?? stop.cashingTranslationKey;
}

/**
 * Compares the objects themselves and their order. A change to a job is noticed only if the job is
 * replaced by a new object, not if it is altered in place.
 */
function isSame(jobs: readonly Servicejob[], others: readonly Servicejob[]): boolean {
  return jobs.length === others.length && jobs.every((job, index) => job === others[index]);
}

function uniqueById(objects: (KEZObject | undefined)[]): KEZObject[] {
  const unique = new Map<unknown, KEZObject>();
  // Objects without an id are skipped, and the first one with an id wins. The Map keeps the order
  // of insertion, so the first job's customer stays in front.
  for (const object of objects)
    if (object?.id.kezId && !unique.has(object.id.kezId)) unique.set(object.id.kezId, object);
  return [...unique.values()];
}
