import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { ExtFilesComponent } from '../../_components/ext-files/ext-files.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { ClientState } from '../../_model/client-state';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { ClientStateService } from '../../_services/client-state/client-state.service';

/** The documents of what the user is busy with: a ticket, the job of the trip or the current job. */
@Component({
  selector: 'app-ext-doc',
  template: `
    <ion-header [pageTitle]="'PAGE.EXT-DOC.TITLE' | translate" withBack />
    <ion-content [scrollY]="false">
      <app-ext-files displayType="documents" [objId]="objId" />
    </ion-content>
  `,
  imports: [ExtFilesComponent, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExtDocPage {
  /** Stays with this page, whatever the user works on meanwhile. */
  protected readonly objId = documentOwner(inject(ClientStateService).theState.value);
}

export function documentOwner(state: ClientState | null | undefined): KEZObjectId | undefined {
  return state?.deficiencyTicketId ?? state?.jobAtHand;
}
