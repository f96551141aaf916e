/*
 * Builds the rows of a pick list: places first, then jobs, then the commands that search for or
 * create a job. Parameters, client state, employee, jobs and favourites arrive as signals, and
 * computed signals derive the rows from them, so the list follows their changes. A tap emits the
 * place or job, or runs a command; a sliding option hands a job back.
 */
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { translate } from '@ngx-translate/core';
import type { DataListItem, SlidingOption } from '../../_model/data-list-item';
import { JobSource } from '../../_model/job-source';
import { KEZObject } from '../../_model/kez-object';
import { isPlaceTypeHomeLoc, isPlaceTypeWorkLoc, Place, PlaceType } from '../../_model/place';
import { Servicejob } from '../../_model/servicejob';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { injectClientState } from '../../_services/client-state/inject-client-state';
import { EmployeeService } from '../../_services/employee/employee.service';
import { PreferencesService } from '../../_services/preferences/preferences.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { toText } from '../../_util/functions/values';
import { latest } from '../../_util/latest';
import { DataListComponent } from '../data-list/data-list.component';
import { ServicejobCommandsService } from './servicejob-commands.service';
import { plannedSelection, selectableServicejobs } from './selectable-servicejobs';
import { UnassignServicejobService } from './unassign-servicejob.service';

/**
 * Ties the entry in `slidingOptions` to the job rows that name it in `startSlidingOptions`; both
 * must use the same key.
 */
const UNASSIGN_OPTION = 'unassign';
/**
 * The element type admits undefined so that `includes` accepts a parameter that is not there.
 * Undefined is not in the list, so such a parameter means no planning.
 */
const PLANNING_MODES: readonly (number | undefined)[] = [
  JobSource.syncQuickPlannedJobsWithBranches,
  JobSource.syncTeamPlannedJobsWithBranches,
];

/** The jobs, and where it is asked for the places, of which the user picks one. */
@Component({
  selector: 'app-servicejob-select-component',
  template: `<app-data-list search [items]="rows()" [slidingOptions]="slidingOptions()" />`,
  styles: ':host { display: block; height: 100%; }',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicejobSelectComponent {
  readonly hideFinished = input(false, { transform: booleanAttribute });
  /** Once on, they stay. */
  readonly displayPlaces = input(false, { transform: booleanAttribute });
  readonly hideServicejobs = input(false, { transform: booleanAttribute });
  /** The user travels to what is picked. */
  readonly isTravelSelector = input(false, { transform: booleanAttribute });
  readonly servicejob = output<Servicejob>();
  readonly place = output<Place>();

  private readonly commands = inject(ServicejobCommandsService);
  private readonly preferences = inject(PreferencesService);
  private readonly servicejobsService = inject(ServicejobsService);
  private readonly unassignService = inject(UnassignServicejobService);

  /**
   * Streams read with `requireSync` must emit on subscription, or creating the component throws.
   * Only the favourites may come later, and `rows` waits for them.
   */
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$, { requireSync: true });
  private readonly state = injectClientState();
  private readonly me = toSignal(inject(EmployeeService).me$, { requireSync: true });
  private readonly allJobs = toSignal(this.servicejobsService.servicejobs$, { requireSync: true });
  private readonly plannedJobs = toSignal(this.servicejobsService.plannedServicejobs$, { requireSync: true });
  /** Absent until read from the device. Whatever changes them changes the jobs, too. */
  private readonly favourites = toSignal(
    this.servicejobsService.servicejobs$.pipe(latest(() => this.preferences.getFavouriteServicejobs())),
  );

  private readonly isShowingPlaces = linkedSignal<boolean, boolean>({
    source: this.displayPlaces,
    // Reads its own previous value: when the input goes from true to false, false || true keeps
    // the places on. On the first run there is no previous value, which counts as off.
    computation: (isOn, before) => isOn || (before?.value ?? false),
  });
  /**
   * A signal, not a string: `slidingOptions` reads it and is computed again when the text changes.
   */
  private readonly unassignText = translate('COMPONENT.SERVICEJOB-SELECT.SERVICEJOB-UNASSIGN');
  /**
   * Whether unassigning is allowed is decided here alone. Job rows name the option without looking
   * at the parameter.
   */
  protected readonly slidingOptions = computed(() => {
    const options = new Map<string, SlidingOption>();
    if (this.isOn('kezmc.job.allowunassign'))
      options.set(UNASSIGN_OPTION, {
        color: 'danger',
        icon: 'archive',
        text: toText(this.unassignText()),
        onClick: (job) => this.unassign(job),
      });
    return options;
  });

  /**
   * Undefined says that the favourites are not read yet, which differs from an empty list of rows.
   * An empty array of favourites is truthy and passes the check. The row signals used here are
   * initialised further down, which works because a computed signal runs only when it is read.
   */
  protected readonly rows = computed((): DataListItem[] | undefined => {
    if (!this.favourites()) return undefined;
    return this.hideServicejobs()
      ? this.placeRows()
      : [...this.placeRows(), ...this.jobRows(), ...this.commandRows()];
  });

  /**
   * Created once per component, so a place row keeps the same `id` object however often the rows
   * are computed.
   */
  private readonly places = {
    workplace: new Place({ placeType: PlaceType.EMP_WORKPLACE }),
    home: new Place({ placeType: PlaceType.EMP_HOME }),
    other: new Place({ placeType: PlaceType.PLACE_TEXT }),
  };
  /**
   * Each place needs its own parameter. Workplace and home are also left out while the client
   * state says the user is already at such a place; the third place is offered wherever the user
   * is.
   */
  private readonly placeRows = computed((): DataListItem[] => {
    if (!this.isShowingPlaces()) return [];
    const { workplace, home, other } = this.places;
    const current = this.state()?.place?.placeType;
    const offered = [
      ...(this.isOn('kezmc.workstart.allow.workplace') && !isPlaceTypeWorkLoc(current) ? [workplace] : []),
      ...(this.isOn('kezmc.workstart.allow.homeplace') && !isPlaceTypeHomeLoc(current) ? [home] : []),
      ...(this.isOn('kezmc.workstart.allow.otherplace') ? [other] : []),
    ];
    return offered.map((place) => ({
      id: place,
      title: place.title,
      titleTranslate: true,
      leftIcon: place.icon,
      click: () => this.place.emit(place),
    }));
  });

  private readonly jobRows = computed((): DataListItem[] => {
    const favourites = this.favourites() ?? [];
    // In the planning modes the list is narrowed to planned, permanent and favourite jobs. In any
    // other mode, or without parameters, all jobs go on to the filter.
    const isPlanned = PLANNING_MODES.includes(this.parameters()?.getNumberParameter('kezmc.mode.jobsource'));
    const jobs = isPlanned
      ? plannedSelection(this.plannedJobs(), this.allJobs(), favourites)
      : this.allJobs();
    // Only a travel selector leaves out the current job, and only while the parameter does not
    // allow travelling to it again. Otherwise `without` is undefined and the filter keeps that
    // job.
    const isHere = this.isTravelSelector() && !this.isOn('kezmc.job.allowtraveltosamesjob');
    const selectable = selectableServicejobs(jobs, {
      hideFinished: this.hideFinished(),
      without: isHere ? this.state()?.serviceJobId : undefined,
    });
    const myId = this.me()?.id.kezId;
    return selectable.map((job) => {
      // Favourites count as the user's own, whoever the job's employee is, because handing one
      // back just takes it off the favourites and the job list.
      const isOwn = job.employee?.id.kezId === myId || favourites.some((id) => KEZObject.equals(id, job.id));
      return {
        id: job,
        title: job.displayLabel,
        subtitle: job.secondaryLabel,
        text: job.tertiaryLabel,
        leftIcon: 'hammer',
        keywords: job.keywordlist.join(';'),
        startSlidingOptions: isOwn ? [UNASSIGN_OPTION] : [],
        click: () => this.servicejob.emit(job),
      };
    });
  });

  /** Other ways to get at a job. */
  private readonly commandRows = computed((): DataListItem[] => [
    ...(this.isOn('kezmc.menu.show.placesearch') ? [this.searchRow] : []),
    ...(this.isOn('kezmc.sjob.manual_create_allowed') ? [this.createRow] : []),
  ]);
  /**
   * The title of a command is a text key, hence `titleTranslate`; job rows carry finished labels
   * and do without it.
   */
  private readonly searchRow: DataListItem = {
    title: 'COMPONENT.SERVICEJOB-SELECT.SERVICEJOB-SEARCH',
    titleTranslate: true,
    leftIcon: 'search',
    alwaysShowInFilter: true,
    click: () => this.commands.search(),
  };
  private readonly createRow: DataListItem = {
    title: 'COMPONENT.SERVICEJOB-SELECT.SERVICEJOB-CREATE',
    titleTranslate: true,
    leftIcon: 'add',
    alwaysShowInFilter: true,
    click: () => this.commands.create(),
  };

  /**
   * Without parameters everything reads as false. Places, commands and unassigning are then not
   * offered, and a travel selector leaves out the current job.
   */
  private isOn(parameter: string): boolean {
    return this.parameters()?.getBooleanParameter(parameter) ?? false;
  }

  /**
   * The option hands over an untyped value. Anything that is not a `Servicejob` is ignored
   * silently.
   */
  private async unassign(job: unknown): Promise<void> {
    if (job instanceof Servicejob) await this.unassignService.ask(job);
  }
}
