/*
 * Shows the user's planned work as a list grouped by day, with crew, car and the state of the
 * required forms. Changes in plan, jobs, order items, forms or language, and each entering of the
 * page, lead to a new `load`, whose result goes into the `groups` signal that the template
 * renders. If there is a plan, the groups come from `plannedJobs` and `previewDays`; otherwise a
 * single group lists the jobs on the device. Icons depend on asynchronous form checks, so they are
 * gathered before the items are built.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, LOCALE_ID, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { startOfToday } from 'date-fns';
import { debounceTime, merge, Subject } from 'rxjs';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { DataListGroup, DataListItem } from '../../_model/data-list-item';
import type { EmpJobMapping } from '../../_model/emp-job-mapping';
import type { Servicejob } from '../../_model/servicejob';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { CarsService } from '../../_services/cars/cars.service';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import { EmpJobMappingsService } from '../../_services/emp-job-mapping/emp-job-mappings.service';
import { EmployeeService } from '../../_services/employee/employee.service';
import { OrderItemsService } from '../../_services/order-items/order-items.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { instantText } from '../../_services/texts/texts';
import { compareCodes } from '../../_util/functions/compare-codes';
import { escapeMarkup } from '../../_util/functions/escape-markup';
import { TimeUtils } from '../../_util/functions/time-utils';
import { toText } from '../../_util/functions/values';
import { latest } from '../../_util/latest';
import {
  crewParts,
  hasRequiredForms,
  PlannedJob,
  plannedJobs,
  PreviewDay,
  previewDays,
} from './preview-days';

const PARAMETERS = 'kezmc.view.day-preview';
const NO_DATA = 'PAGE.DAYPREVIEW.NODATA';
/** What a download brings is published piece by piece. */
const COALESCE_MS = 50;

/** What is planned for the user, day by day. */
@Component({
  selector: 'app-day-preview',
  template: `
    <ion-header [pageTitle]="'PAGE.DAY-PREVIEW.TITLE' | translate" withBack />
    <ion-content [scrollY]="false">
      @if (groups(); as groups) {
        <app-data-list [groupedItems]="groups" placeholder="PAGE.DAYPREVIEW.NODATA" placeholderTranslate />
      }
    </ion-content>
  `,
  imports: [DataListComponent, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayPreviewPage {
  private readonly cars = inject(CarsService);
  private readonly dynForms = inject(DynFormsService);
  private readonly employees = inject(EmployeeService);
  private readonly mappings = inject(EmpJobMappingsService);
  private readonly navigation = inject(NavController);
  private readonly orderItems = inject(OrderItemsService);
  private readonly parameters = inject(AppParameterService);
  private readonly servicejobs = inject(ServicejobsService);
  private readonly translate = inject(TranslateService);
  private readonly datePipe = new DatePipe(inject(LOCALE_ID));
  private readonly entered = new Subject<void>();

  /**
   * Undefined until the first load ends, and the template then shows no list at all. An empty
   * array does show the list, with its placeholder.
   */
  protected readonly groups = signal<DataListGroup[] | undefined>(undefined);

  constructor() {
    // The emitted values are ignored, as `load` reads the current ones. `debounceTime` waits until
    // 50 ms pass without another emission. `takeUntilDestroyed()` gets no argument and therefore
    // has to be called in an injection context such as this constructor.
    merge(
      this.mappings.empJobMappings$,
      this.servicejobs.servicejobs$,
      this.orderItems.orderItems$,
      this.dynForms.dynForms$,
      this.translate.onLangChange,
      this.entered,
    )
      .pipe(
        debounceTime(COALESCE_MS),
        latest(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe((groups) => this.groups.set(groups));
  }

  /** Also when the user comes back from a job, of which a form may be finished now. */
  ionViewWillEnter(): void {
    this.entered.next();
  }

  /**
   * An arrow function, so that `this` holds when the list calls it as an item's `click`. The cast
   * relies on `toItem` giving the job as the item's `id`.
   */
  private readonly open = async (job: unknown): Promise<void> => {
    await this.navigation.navigateForward(`/feature/servicejob-detail/${(job as Servicejob).getKezId()}`, {
      queryParams: { OBJREF: 'kez/ServiceJob' },
    });
  };

  private async load(): Promise<DataListGroup[]> {
    const mappings = this.mappings.empJobMappings$.value;
    // An empty plan still counts as a plan and yields no groups; only a missing one leads to the
    // list of all jobs.
    return mappings ? this.planOf(mappings) : [await this.groupOfAllJobs()];
  }

  private async planOf(mappings: readonly EmpJobMapping[]): Promise<DataListGroup[]> {
    // 0 sets no limit to the past. Otherwise the limit is midnight, so work that began earlier
    // today stays visible.
    const earliest = this.isOn('allow-past-days') ? 0 : startOfToday().getTime();
    const planned = plannedJobs(mappings, (id) => this.servicejobs.getServiceJobById(id), earliest);
    const icons = await this.iconsOf(planned.map(({ job }) => job));
    // A stretch without work comes with an empty `planned` and becomes one row with the no-data
    // text.
    return previewDays(planned, Date.now()).map((day) => ({
      title: this.headingOf(day),
      items: day.planned.length
        ? day.planned.map(({ job, mapping }) => ({
            ...this.toItem(job, icons),
            text: this.infoOf(job, mapping),
            rightIcon: 'chevron-forward',
          }))
        : [{ title: NO_DATA, titleTranslate: true }],
    }));
  }

  private async groupOfAllJobs(): Promise<DataListGroup> {
    // Copied because `sort` would reorder the array that the service holds. The swapped arguments
    // reverse the order of `compareCodes`.
    const jobs = [...this.servicejobs.servicejobs$.value].sort((a, b) => compareCodes(b.label, a.label));
    const icons = await this.iconsOf(jobs);
    return {
      title: this.text('PAGE.DAY-PREVIEW.TODAY'),
      items: jobs.map((job) => ({
        ...this.toItem(job, icons),
        text: job.tertiaryLabel,
        rightIcon: 'arrow-forward',
      })),
    };
  }

  private toItem(job: Servicejob, icons: Icons): DataListItem {
    return {
      id: job,
      title: job.displayLabel,
      subtitle: job.secondaryLabel,
      leftIcon: icons.get(job),
      rightIconSize: 'large',
      click: this.open,
    };
  }

  private headingOf({ first, last, planned }: PreviewDay): string {
    const dates = [first, ...(last ? [last] : [])].map((day) =>
      TimeUtils.getDateStringOfTs(day, this.datePipe, this.translate),
    );
    const crew = this.isOn('show-employees') ? this.crewLinesOf(planned) : [];
    // The heading is markup. The dates are escaped here, while the crew lines arrive with their
    // texts already escaped; escaping them again would show their `span` as text.
    return [escapeMarkup(dates.join(' - ')), ...crew].join('<br/>');
  }

  private crewLinesOf(planned: readonly PlannedJob[]): string[] {
    const find = (kezId: number) => this.employees.getEmployeeById({ kezId, objRef: 'kez/Employee' });
    // Employees that cannot be found are undefined here. As `crewParts` collects into sets,
    // several of them leave one "unknown" name per part.
    return crewParts(planned, find, this.isOn('show-employees-borrowstatus')).map(([part, crew]) => {
      const names = crew.map(
        (employee) => employee?.displayLabel || this.text('COMMON.UNKNOWN-OBJECT.EMPLOYEE'),
      );
      const label = escapeMarkup(this.text(`PAGE.DAYPREVIEW.ITEM.TEAM.${part}`));
      return `${label}: <span class="app-regular">${escapeMarkup(names.join(', '))}</span>`;
    });
  }

  private infoOf(job: Servicejob, { comment, carid, orderitemid }: EmpJobMapping): string {
    const car = carid ? this.cars.getCarById({ kezId: carid, objRef: 'kez/Car' })?.tag : undefined;
    const service = this.orderItems.getOrderItemById(orderitemid)?.material?.label;
    // Parts that are missing or empty are filtered out before the join, so they leave no blank
    // line.
    return [
      job.tertiaryLabel,
      comment,
      car && this.text('PAGE.DAYPREVIEW.ITEM.CAR.LABEL') + car,
      service && this.text('PAGE.DAYPREVIEW.ITEM.ORDERITEM.LABEL') + service,
    ]
      .filter(Boolean)
      .join('<br/>');
  }

  /** Each job once, however often it is planned. */
  private async iconsOf(jobs: readonly Servicejob[]): Promise<Icons> {
    // The set compares by identity and the map is keyed by the job object, so callers must look up
    // with the same objects that they passed in.
    const icons = [...new Set(jobs)].map(
      async (job) => [job, await this.getLeftIconForServiceJob(job)] as const,
    );
    return new Map(await Promise.all(icons));
  }

  private async getLeftIconForServiceJob(job: Servicejob): Promise<string | undefined> {
    // The callback gives undefined for a form that is not on the device. Such a form does not hold
    // up a job that needs all of its forms, but cannot serve as the one that suffices.
    const isFinished = await hasRequiredForms(job, async (formId) => {
      const form = this.dynForms.dynForms$.value.find(({ id }) => Number(id.kezId) === formId);
      return form && this.dynForms.isFormFinished(form, 'kez/ServiceJob', job, job.requiredDynFormsMaxAge);
    });
    // No forms asked for means no icon. This has to come before the choice below, where undefined
    // would pass for unfinished.
    if (isFinished === undefined) return undefined;
    const state = isFinished ? 'finished' : 'not-finished';
    const icon = toText(
      this.parameters.appParameters$.value?.[`${PARAMETERS}.required-dynforms.${state}-icon`],
    );
    // Without a configured icon, finished work gets a checkmark and unfinished work nothing.
    return icon || (isFinished ? 'checkmark' : undefined);
  }

  private isOn(name: string): boolean {
    // Also false as long as no parameters are loaded.
    return this.parameters.appParameters$.value?.getBooleanParameter(`${PARAMETERS}.${name}`, false) ?? false;
  }

  private text(key: string): string {
    return instantText(this.translate, key);
  }
}

type Icons = ReadonlyMap<Servicejob, string | undefined>;
