import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { DataListItem } from '../../_model/data-list-item';
import type { MaterialDelivery } from '../../_model/material-delivery';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { MaterialDemandInfosService } from '../../_services/material-demand-infos/material-demand-infos.service';
import { deliveriesOfJob, JobDelivery } from './deliveries-of-job';

/** When material comes for the current job. */
@Component({
  selector: 'app-material-deliveries',
  template: `
    <ion-header [pageTitle]="'PAGE.MATERIAL-DELIVERIES.TITLE' | translate" withBack />
    <ion-content [scrollY]="false">
      <app-data-list
        search
        [items]="items()"
        [onClick]="open"
        placeholder="COMPONENT.MATERIAL-DELIVERIES.EMPTY"
        placeholderTranslate
      />
    </ion-content>
  `,
  imports: [DataListComponent, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialDeliveriesPage {
  private readonly navigation = inject(NavController);
  private readonly sjobId = inject(ClientStateService).theState.value?.serviceJobId;
  private readonly infos = inject(MaterialDemandInfosService);
  private readonly demands = toSignal(this.infos.materialDemands$, { requireSync: true });
  private readonly positions = toSignal(this.infos.materialDemandPositions$, { requireSync: true });
  private readonly deliveries = toSignal(this.infos.materialDeliveries$, { requireSync: true });
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);

  protected readonly items = computed(() => {
    const isDescending = this.parameters()?.getBooleanParameter('kezmc.materialdeliveries.sort.desc', false);
    return deliveriesOfJob(
      this.sjobId,
      this.demands(),
      this.positions(),
      this.deliveries(),
      isDescending,
    ).map((found) => this.toItem(found));
  });

  protected readonly open = async (id: unknown): Promise<void> => {
    await this.navigation.navigateForward('/feature/materialdelivery', {
      queryParams: { materialdeliverykezid: (id as MaterialDelivery).id.kezId },
    });
  };

  private toItem({ delivery, positions }: JobDelivery): DataListItem {
    const isFoundByPositions =
      this.parameters()?.getBooleanParameter(
        'kezmc.labels.materialdelivery.keywords.add-positions-keywords',
        true,
      ) ?? true;
    const ofPositions = positions.map(({ keywordsLabel }) => keywordsLabel ?? '').join('|');
    return {
      id: delivery,
      title: delivery.displayLabel,
      titleColor: delivery.displayColor,
      subtitle: delivery.secondaryLabel,
      subtitleColor: delivery.secondaryColor,
      text: delivery.tertiaryLabel,
      textColor: delivery.tertiaryColor,
      leftIcon: delivery.leftIcon,
      leftIconLibrary: delivery.leftIconLibrary,
      leftIconSize: delivery.leftIconSize,
      leftIconColor: delivery.leftIconColor,
      rightIcon: 'chevron-forward',
      keywords: isFoundByPositions
        ? `${delivery.keywordsLabel ?? ''}[${ofPositions}]`
        : delivery.keywordsLabel,
    };
  }
}
