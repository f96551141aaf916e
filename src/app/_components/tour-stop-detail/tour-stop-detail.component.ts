/*
 * Prepares what the page of a tour stop shows: contact lines for the stop and a block of lines for
 * each of its service jobs. Both kinds pass through `masked`, which lets the server's mask
 * definition hide and order them by field name. The lines are computed from the stop and the
 * masks, so they follow when either changes. Two handlers lead on to the map and to the detail
 * page of a job.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { Servicejob } from '../../_model/servicejob';
import type { TourStop } from '../../_model/tour-stop';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { MaskDefinitionService } from '../../_services/mask-definition/mask-definition.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { MarkupDirective } from '../../_util/markup.directive';
import { toText } from '../../_util/functions/values';
import { KezIcon } from '../kez-icon/kez-icon.component';

const MASK = 'tourstopdetail';

interface Line {
  /**
   * The name under which the mask definition knows this line, for its visibility as well as its
   * order.
   */
  field: string;
  /** A translation key; absent for a value that speaks for itself. */
  label?: string;
  value: string | undefined;
  /**
   * Set where the value is itself a translation key and not finished text.
   */
  isKey?: boolean;
}

/** Whom the driver visits at a stop, how to reach them, and what is to be done there. */
@Component({
  selector: 'app-tour-stop-detail',
  templateUrl: './tour-stop-detail.component.html',
  styleUrl: './tour-stop-detail.component.css',
  imports: [KezIcon, MarkupDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TourStopDetailComponent {
  readonly tourStop = input.required<TourStop>();

  private readonly branchesService = inject(BranchesService);
  private readonly navigation = inject(NavController);
  private readonly servicejobsService = inject(ServicejobsService);
  private readonly masks = toSignal(inject(MaskDefinitionService).maskDefinitions$);
  /**
   * Read once when the component is created, so a later change of the parameter does not show
   * here. A missing or empty value falls back to "medium", which gives `var(--ion-color-medium)`.
   */
  protected readonly infoColour = `var(--ion-color-${
    toText(
      inject(AppParameterService).appParameters$.value?.['kezmc.component.datalist.third-row-font-color'],
    ) || 'medium'
  })`;

  private readonly sjobs = computed(() =>
    this.servicejobsService.getServiceJobsForTourStopId(this.tourStop().id),
  );

  protected readonly lines = computed(() => {
    // The first job speaks for the stop: its leading branch supplies contact, phone and address.
    // Without jobs these values are undefined, yet their lines stay, unlike the empty ones in
    // `linesOf`.
    const [first] = this.sjobs();
    const branch = this.branchesService.getBranchById(first?.leadingBranch?.id);
    const label = (name: string) => `PAGE.TOUR-STOP-DETAIL.${name}`;
    return this.masked([
      { field: 'contact', label: label('CONTACT'), value: branch?.defaultperson?.label },
      { field: 'phonenumber', label: label('PHONE'), value: branch?.phone },
      { field: 'address', label: label('ADDRESS'), value: branch?.location.label },
      { field: 'cashing', label: label('CASHING'), value: first?.cashingTranslationKey, isKey: true },
      {
        field: 'deliverywindow',
        label: label('DELIVERY-WINDOW'),
        value: this.tourStop().calculateDeliveryWindow(this.sjobs()),
      },
    ]);
  });

  /**
   * The mask can hide the whole list of jobs through the field "sjobs", whatever it says about the
   * single lines.
   */
  protected readonly jobs = computed(() =>
    this.isVisible('sjobs') ? this.sjobs().map((job) => ({ job, lines: this.linesOf(job) })) : [],
  );

  protected async openMap(): Promise<void> {
    await this.navigation.navigateForward('/feature/map');
  }

  protected async sjobSelected(job: Servicejob): Promise<void> {
    await this.navigation.navigateForward(`/feature/servicejob-detail/${job.getKezId()}`, {
      queryParams: { OBJREF: 'kez/ServiceJob' },
    });
  }

  private linesOf(job: Servicejob): Line[] {
    const label = (name: string) => `PAGE.TOUR-STOP-DETAIL.${name}`;
    // Empty values are dropped after masking, so a job shows only what is filled in.
    return this.masked([
      { field: 'sjob.additionalinfotext', value: job.additionalinfotext },
      { field: 'sjob.alternativContactPerson', value: job.alternativContactPerson },
      { field: 'sjob.validphonenumber', value: job.phoneNumberParsed },
      { field: 'sjob.validmail', value: job.validmail },
      { field: 'sjob.editorinfo', label: label('SJOB.EDITORINFO'), value: job.editorInfo },
      { field: 'sjob.deliverywindow', label: label('DELIVERYWINDOW'), value: job.calculateDeliveryWindow() },
      {
        field: 'sjob.alternativedeliverywindow',
        label: label('ALTERNATIVEDELIVERYWINDOW'),
        value: job.calculateAlternativeDeliveryWindow(),
      },
    ]).filter(({ value }) => value);
  }

  /** Those that the server wants to be seen, in its order. */
  private masked(lines: Line[]): Line[] {
    // `Number` makes 9 come before 10 even if the orders arrive as text. A field without an order
    // counts as 0; fields of equal order keep the sequence in which they are listed above.
    const orderOf = ({ field }: Line) => Number(this.masks()?.getFieldIdentifierOrder(MASK, field) ?? 0);
    return lines.filter(({ field }) => this.isVisible(field)).sort((a, b) => orderOf(a) - orderOf(b));
  }

  private isVisible(field: string): boolean {
    // Until the masks have arrived, each field counts as visible.
    return this.masks()?.isFieldIdentifierVisible(MASK, field) ?? true;
  }
}
