import { ChangeDetectionStrategy, Component, computed, inject, input, numberAttribute } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { DataListGroup, PredefinedFilter } from '../../_model/data-list-item';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { MaterialDemandPosition } from '../../_model/material-demand-position';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { MaterialDemandInfosService } from '../../_services/material-demand-infos/material-demand-infos.service';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { toText } from '../../_util/functions/values';

/** What one delivery brings, in the groups that the server asks for. */
@Component({
  selector: 'app-material-delivery',
  template: `
    <ion-header
      [pageTitle]="description() || ('PAGE.MATERIAL-DELIVERY.TITLE.DEFAULT' | translate)"
      withBack
    />
    <ion-content [scrollY]="false">
      <app-data-list
        search
        [groupedItems]="groups()"
        [predefinedFilters]="filters()"
        placeholder="COMPONENT.MATERIAL-DELIVERY.EMPTY"
        placeholderTranslate
      />
    </ion-content>
  `,
  imports: [DataListComponent, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialDeliveryPage {
  readonly materialdeliverykezid = input(undefined, { transform: numberAttribute });

  private readonly infos = inject(MaterialDemandInfosService);
  private readonly positions = toSignal(this.infos.materialDemandPositions$, { requireSync: true });
  private readonly grouping = inject(AppParameterService).getGroupingInfoForObject(
    'kez/MaterialDemandPosition',
  );

  private readonly deliveryId = computed((): KEZObjectId => ({
    kezId: this.materialdeliverykezid(),
    secondaryId: undefined,
    objRef: 'kez/MaterialDelivery',
  }));
  protected readonly description = computed(
    () => this.infos.getMaterialDeliveryById(this.deliveryId())?.description,
  );

  protected readonly groups = computed((): DataListGroup[] => {
    const groups = new Map<string, DataListGroup>();
    const brought = this.positions().filter(({ materialDelivery }) =>
      KEZObject.equals(materialDelivery.id, this.deliveryId()),
    );
    for (const position of sortedByText(brought, (position) => position.deliveryInfoLoadingOrder)) {
      const title = this.groupOf(position);
      const group = groups.get(title) ?? { title, items: [] };
      groups.set(title, group);
      group.items.push({
        id: position,
        title: position.displayLabel,
        subtitle: position.secondaryLabel,
        text: position.tertiaryLabel,
        keywords: this.grouping
          ? `${position.keywordsLabel ?? ''}-${filterValue(title)}`
          : position.keywordsLabel,
      });
    }
    return sortedByText([...groups.values()], ({ title }) => title);
  });

  protected readonly filters = computed((): PredefinedFilter[] | undefined =>
    this.grouping
      ? this.groups().map(({ title = '' }) => ({
          label: title,
          value: filterValue(title),
          preselected: true,
        }))
      : undefined,
  );

  private groupOf(position: MaterialDemandPosition): string {
    if (!this.grouping) return '';
    const { attribute, prefix } = this.grouping;
    return toText(prefix) + toText(position.getValueFromObject(toText(attribute)));
  }
}

function filterValue(title: string): string {
  return `FILTER_${title}`;
}
