/*
 * Shows the files of one object as a grouped, searchable list and turns taps and sliding options
 * into calls of the opener and the files service. Signals drive it: the inputs and the stream of
 * all files feed `files`, which drops records without an identifier, and `groups` builds the list
 * from them once the set of read files is there. A tap goes to the opener first; then the read
 * files are loaded again, so that the groups are computed anew. With `requestAsModal`, a tapped
 * plan opens over the list, and a pin chosen there leaves through `selected`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { translate } from '@ngx-translate/core';
import type { PredefinedFilter, SlidingOption } from '../../_model/data-list-item';
import { ExtFile } from '../../_model/ext-file';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Pin } from '../../_model/pin';
import type { ChosenPin } from '../../_model/chosen-pin';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { JobSectionsService } from '../../_services/job-section/job-sections.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { PreferencesService } from '../../_services/preferences/preferences.service';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { toText } from '../../_util/functions/values';
import { NOXUtils } from '../../_util/nox-utils';
import { DataListComponent } from '../data-list/data-list.component';
import {
  DELETE_OPTION,
  extFileGroups,
  type ExtFilesDisplayType,
  extFilesOf,
  jobSectionKeyword,
  OPEN_OPTION,
  SHARE_OPTION,
} from './ext-file-groups';
import { ExtFileOpener } from './ext-file-opener.service';

/** The documents and plans of an object. A tap downloads or opens one. */
@Component({
  selector: 'app-ext-files',
  template: `
    @if (groups(); as groups) {
      <app-data-list
        search
        placeholder="COMPONENT.EXT-FILES.EMPTY"
        placeholderTranslate
        [groupedItems]="groups"
        [slidingOptions]="slidingOptions()"
        [predefinedFilters]="filters()"
        [onClick]="open"
      />
    }
  `,
  styles: ':host { display: block; height: 100%; }',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExtFilesComponent {
  readonly objId = input.required<KEZObjectId | undefined>();
  readonly displayType = input<ExtFilesDisplayType>('all');
  /** Plans open over the list, for the user to choose a pin on one of them. */
  readonly requestAsModal = input(false);
  /**
   * Emits in modal mode only: `choosePin` is the one place that emits, and it is handed to the
   * opener only then.
   */
  readonly selected = output<Pin>();

  private readonly clientStateService = inject(ClientStateService);
  private readonly extFiles = inject(ExtFilesService);
  private readonly jobSectionsService = inject(JobSectionsService);
  private readonly logger = inject(LoggingService);
  private readonly modals = inject(BlockingModalService);
  private readonly opener = inject(ExtFileOpener);
  private readonly preferences = inject(PreferencesService);

  /**
   * With `requireSync`, creating the component throws unless the stream emits on subscription. The
   * same holds for `allFiles` below.
   */
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$, { requireSync: true });
  private readonly allFiles = toSignal(this.extFiles.extFiles$, { requireSync: true });
  /**
   * `undefined` means not loaded yet and holds the list back. An empty set means that nothing was
   * read and lets the groups be built.
   */
  private readonly readFiles = signal<ReadonlySet<string> | undefined>(undefined);

  private readonly files = computed(() =>
    extFilesOf(this.objId(), this.allFiles(), this.displayType()).filter((file) => this.isComplete(file)),
  );
  /**
   * `undefined` has two uses here. While the read files are loading, the whole value is
   * `undefined` and the template renders no list. With the unread marker switched off, only the
   * option `readFiles` is, and the groups are still built.
   */
  protected readonly groups = computed(() => {
    const readFiles = this.readFiles();
    const parameters = this.parameters();
    const marksUnread = parameters?.getBooleanParameter('kezmc.extfiles.showunreadindicator', true) ?? true;
    return (
      readFiles &&
      extFileGroups(this.files(), {
        displayType: this.displayType(),
        parameters,
        readFiles: marksUnread ? readFiles : undefined,
      })
    );
  });

  private readonly mainJobText = translate('COMPONENT.EXT-FILES.FILTER.NONE');
  /** The parts of the current job, of which the user's own is chosen. Files of other objects lie in none of them. */
  protected readonly filters = computed((): PredefinedFilter[] | undefined => {
    const objId = this.objId();
    const state = this.clientStateService.theState.value;
    const sections = this.jobSectionsService.jobSections$.value;
    // Only a deficiency ticket or the job the user is in gets filters; any other object shows its
    // files without them, as does a job that has no sections.
    const isDivided =
      objId?.objRef === 'kez/DeficiencyTicket' || KEZObject.equals(objId, state?.serviceJobId);
    if (!sections.length || !isDivided) return undefined;
    const current = state?.jobSectionId;
    // The first entry stands for files that belong to no section. It is preselected when no
    // section is current. With sections A and B, sorted in this order, and B current, there are
    // three entries and only the third is preselected.
    return [
      {
        label: toText(this.mainJobText()),
        value: jobSectionKeyword(undefined),
        preselected: !current?.kezId,
      },
      ...sortedByText(sections, (section) => this.jobSectionsService.getFullJobSectionLabel(section)).map(
        (section) => ({
          label: NOXUtils.getIndentedJobSectionLabel(section),
          value: jobSectionKeyword(section.id),
          preselected: KEZObject.equals(section.id, current),
        }),
      ),
    ];
  });

  private readonly texts = {
    delete: translate('COMPONENT.EXT-FILES.SLIDING-OPTIONS.DELETE.TEXT'),
    share: translate('COMPONENT.EXT-FILES.SLIDING-OPTIONS.SHARE.TEXT'),
    open: translate('COMPONENT.EXT-FILES.SLIDING-OPTIONS.OPEN.TEXT'),
    planmark: translate('COMPONENT.EXT-FILES.SLIDING-OPTIONS.PLANMARK.TEXT'),
  };
  /**
   * A `Map` keeps the order of insertion: delete, share, open. An option whose parameter is off is
   * missing from it.
   */
  protected readonly slidingOptions = computed(() => {
    // The default is applied once more by `??`, because the optional chain gives `undefined` while
    // there are no parameters.
    const isSet = (key: string, byDefault: boolean) =>
      this.parameters()?.getBooleanParameter(key, byDefault) ?? byDefault;
    const options = new Map<string, SlidingOption>();
    if (isSet('kezmc.extfiles.allowdelete', false))
      options.set(DELETE_OPTION, {
        text: toText(this.texts.delete()),
        icon: 'trash',
        color: 'danger',
        onClick: withFile((file) => this.extFiles.deleteExtFileLocally(file)),
      });
    if (isSet('kezmc.extfiles.enableshareoptionfordocumentviewer', true))
      options.set(SHARE_OPTION, {
        text: toText(this.texts.share()),
        icon: 'share',
        color: 'primary',
        onClick: withFile((file) => this.extFiles.shareExtFile(file)),
      });
    // It would open behind the modal.
    if (this.requestAsModal()) return options;
    // The other way to see a plan than a tap.
    const opensAsDocument = isSet('kezmc.planmarker.defaultopenassimpleview', false);
    // For a file with the plan marker enabled: when the parameter is false, a tap opens the plan
    // page and this option, with the eye, the document. When it is true, a tap opens the document
    // and this option, with the map, the plan page.
    options.set(OPEN_OPTION, {
      text: toText(opensAsDocument ? this.texts.planmark() : this.texts.open()),
      icon: opensAsDocument ? 'map' : 'eye',
      color: 'primary',
      onClick: withFile((file) =>
        opensAsDocument ? this.opener.openPlan(file) : this.opener.openAsDocument(file),
      ),
    });
    return options;
  });

  /**
   * A property and not a method, since the data list is given the bare function; the arrow
   * function inside keeps `this`.
   */
  protected readonly open = withFile(async (file) => {
    // The callback does more than replace the plan page: its presence also makes the opener treat
    // a file with the plan marker enabled as a plan, whatever the parameter for the simple view
    // says.
    await this.opener.open(file, this.requestAsModal() ? (plan) => this.choosePin(plan) : undefined);
    // The opener marks a file as read in the preferences before it shows it, so the set has to be
    // fetched after that call.
    await this.loadReadFiles();
  });

  constructor() {
    void this.loadReadFiles();
  }

  private async choosePin({ id }: ExtFile): Promise<void> {
    // Imported on demand, so that the list can be shown without loading the plan page.
    const { PlanMarkerPage } = await import('../../_pages/plan-marker/plan-marker.page');
    const { data } = await this.modals.ask<Partial<ChosenPin>>(PlanMarkerPage, { extFileId: id.kezId });
    // Closing the plan without a pin emits nothing.
    if (data?.pin) this.selected.emit(data.pin);
  }

  private async loadReadFiles(): Promise<void> {
    this.readFiles.set(await this.preferences.getReadFiles());
  }

  /**
   * Runs inside the computed `files`, so the warning is logged again each time that is computed.
   * An empty identifier counts as missing.
   */
  private isComplete({ id, fileidentifier }: ExtFile): boolean {
    if (!fileidentifier)
      this.logger.warn(
        'ExtFilesComponent',
        '- Found file without identifier, skip this "corrupt" file',
        id.kezId,
      );
    return !!fileidentifier;
  }
}

/**
 * The data list passes the id of a row as `unknown`. Whatever is not an `ExtFile` is ignored; for
 * a file the promise settles as `run` does, so errors reach the caller.
 */
function withFile(run: (file: ExtFile) => Promise<void>): (file: unknown) => Promise<void> {
  return async (file) => {
    if (file instanceof ExtFile) await run(file);
  };
}
