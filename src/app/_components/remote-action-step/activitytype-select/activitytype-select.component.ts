/*
 * Shows the activity types as a list under the name of the current job and reports the picked one.
 * A pick is stored first and then confirmed, and getDataValues reads the stored type, so that
 * order has to stay.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import type { ActivityType } from '../../../_model/activity-type';
import { ActivityTypesService } from '../../../_services/activity-types/activity-types.service';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { longLabel } from '../../../_services/remote-action-builder/remote-action-label';
import { DataListComponent } from '../../data-list/data-list.component';
import { injectCurrentJob } from '../current-job';
import { RemoteActionStepComponent } from '../remote-action-step.component';

/** As what the work on the job is reported. */
@Component({
  selector: 'app-activitytype-select',
  template: `
    <h2>{{ job()?.name }}</h2>
    <p>{{ 'PAGE.REMOTEACTIONBUILDER.ACTIVITYTYPE' | translate }}</p>
    <app-data-list [items]="items()" [onClick]="choose" />
  `,
  styleUrl: '../step-list.css',
  imports: [DataListComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActivityTypeSelectComponent extends RemoteActionStepComponent {
  protected readonly job = injectCurrentJob();
  /**
   * With requireSync, toSignal throws if the stream has no value at the moment of subscription; in
   * return the signal is never undefined and the list needs no fallback.
   */
  private readonly activityTypes = toSignal(inject(ActivityTypesService).activityTypes$, {
    requireSync: true,
  });
  /**
   * The whole activity type serves as the id of its entry, which is why choose can cast the id
   * back without a lookup.
   */
  protected readonly items = computed(() =>
    this.activityTypes().map((activityType) => ({ id: activityType, title: activityType.name })),
  );
  private selectedActivityType: ActivityType | undefined;

  protected readonly choose = (id: unknown): void => {
    const activityType = id as ActivityType;
    this.logger.log('ActivityTypeSelectComponent', '- ActivityType selected:', activityType.label);
    this.selectedActivityType = activityType;
    this.confirm(longLabel(activityType.label));
  };

  /**
   * Sends the plain label, while confirm gets the long form of it. Before a pick both values are
   * undefined.
   */
  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [
      { key: 'reportat', value: this.selectedActivityType?.id.kezId },
      { key: 'reportatlabel', value: this.selectedActivityType?.label },
    ];
  }
}
