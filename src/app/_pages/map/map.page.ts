import { ChangeDetectionStrategy, Component, inject, type OnDestroy } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { MapComponent } from '../../_components/map/map.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { idFromJson } from '../../_util/functions/from-json';
import { KEZComponent } from '../../_util/kez-component';

/** With a tour stop as "requestedObj" the map shows that stop, which is the current one for as long. */
@Component({
  selector: 'app-map',
  templateUrl: './map.page.html',
  imports: [IonContent, MapComponent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapPage extends KEZComponent implements OnDestroy {
  requestedObj: KEZObjectId | undefined;
  private readonly clientStateService = inject(ClientStateService);

  constructor() {
    super();
    void this.manageSubscription(
      inject(ActivatedRoute).queryParamMap.subscribe((params) => {
        this.requestedObj = idFromJson(params.get('requestedObj'));
        if (this.isForTourStop) void this.clientStateService.setTourStopId(this.requestedObj);
      }),
    );
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    if (this.isForTourStop) void this.clientStateService.setTourStopId(undefined);
  }

  private get isForTourStop(): boolean {
    return this.requestedObj?.objRef === 'kez/TourStop';
  }
}
