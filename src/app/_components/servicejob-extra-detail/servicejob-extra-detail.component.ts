/*
 * Adds two optional sections to a job's detail: the planned work, with one block per mapping, and
 * the order items of the job. App parameters decide whether a section may appear, and it also
 * needs at least one entry. The lines of both sections pass through the server's mask before they
 * are rendered. Everything is derived from the job, the subtype and the latest parameters and
 * masks, so there is no state to keep in step.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { JobSource } from '../../_model/job-source';
import type { Servicejob } from '../../_model/servicejob';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { MaskDefinitionService } from '../../_services/mask-definition/mask-definition.service';
import { OrderItemsService } from '../../_services/order-items/order-items.service';
import { DetailLineComponent } from '../object-detail/detail-line.component';
import { JobPlansService, type MaskedLine } from './job-plans.service';

/** Below the attributes of a job: when it is planned and which goods belong to it. */
@Component({
  selector: 'app-servicejob-extra-detail-component',
  template: `
    @if (shouldShowPlanData()) {
      <h2 class="app-section-title">{{ 'PAGE.SERVICEJOB-DETAIL.PLAN-DATA' | translate }}</h2>
      @for (plan of plans(); track plan) {
        <h3>{{ plan.date }}</h3>
        @for (line of shown(plan.lines); track line.identifier) {
          <app-detail-line [label]="line.label ?? '' | translate">{{ line.value }}</app-detail-line>
        }
      }
    }
    @if (shouldShowAvailableOrderItems()) {
      <h2 class="app-section-title">{{ 'PAGE.SERVICEJOB-DETAIL.AVAILABLE-ORDERITEMS' | translate }}</h2>
      <ul>
        @for (item of availableOrderItems(); track item) {
          <li>
            @for (line of shown(item); track line.identifier) {
              <div>{{ line.value }}</div>
            }
          </li>
        }
      </ul>
    }
  `,
  styles: `
    h3 {
      margin: 0;
      padding: var(--app-space-2) var(--app-space-3);
      background: var(--ion-color-light);
      color: var(--ion-color-light-contrast);
      font-size: var(--app-text-small);
      font-weight: 700;
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li:not(:empty) {
      padding: var(--app-space-2) var(--app-space-3);
      border-bottom: 1px solid var(--ion-color-light-shade);
    }
  `,
  imports: [DetailLineComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicejobExtraDetailComponent {
  readonly serviceJob = input.required<Servicejob>();
  /** A variant of the job's view, which has none of the lines. */
  readonly subtype = input<string>();

  private readonly orderItemsService = inject(OrderItemsService);
  private readonly plansService = inject(JobPlansService);
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);
  private readonly masks = toSignal(inject(MaskDefinitionService).maskDefinitions$);

  /**
   * Each run makes new objects, and the template tracks the plans by identity, so the blocks are
   * rendered anew when the job changes.
   */
  protected readonly plans = computed(() => this.plansService.plansOf(this.serviceJob()));
  /**
   * Empty texts are dropped, so an item with a label but no change text has one line. An item with
   * neither keeps an empty row, which the style leaves without padding and border.
   */
  protected readonly availableOrderItems = computed(() =>
    this.orderItemsService
      .getOrderItemsByServicejobId(this.serviceJob().id)
      .map(({ material, orderChangeText = '' }): MaskedLine[] =>
        [
          { identifier: 'orderitem_label', value: material?.label ?? '' },
          { identifier: 'orderitem_orderchangetext', value: orderChangeText },
        ].filter(({ value }) => value),
      ),
  );

  /**
   * The mode is compared first, so in other modes the plans aren't even computed.
   */
  protected readonly shouldShowPlanData = computed(
    () =>
      this.parameters()?.getNumberParameter('kezmc.mode.jobsource') ===
        JobSource.syncTeamPlannedJobsWithBranches && this.plans().length > 0,
  );
  /**
   * While there are no parameters the result is undefined and the section stays hidden.
   */
  protected readonly shouldShowAvailableOrderItems = computed(
    () =>
      this.parameters()?.getBooleanParameter('kezmc.view.servicejob-detail.show-all-orderitems') &&
      this.availableOrderItems().length > 0,
  );

  protected shown(lines: readonly MaskedLine[]): readonly MaskedLine[] {
    if (this.subtype()) return [];
    // While there are no masks, the lines are shown unfiltered and in their given order. The mask
    // knows a line by its identifier, so renaming one here cuts it off from the server's settings.
    return this.masks()?.arrange('servicejobdetail', lines, 'kez/ServiceJob') ?? lines;
  }
}
