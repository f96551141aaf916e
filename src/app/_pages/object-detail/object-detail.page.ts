import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { ObjectDetailComponent } from '../../_components/object-detail/object-detail.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { KEZObject } from '../../_model/kez-object';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { ObjectResolverService } from '../../_services/object-resolver/object-resolver.service';

const MASKS: Partial<Record<string, string>> = {
  'kez/ServiceJob': 'servicejobdetail',
  'kez/Branch': 'branchdetail',
  'kez/DeficiencyTicket': 'deficiencyticketdetail',
};

/** A job, customer site or ticket: the one of the address, else the current one. */
@Component({
  selector: 'app-object-detail',
  template: `
    <ion-header [pageTitle]="'OBJECTS.' + objRef() + '.OBJECTLABEL' | translate" withBack />
    <ion-content>
      @if (object(); as object) {
        <app-object-detail-component [object]="object" [objRef]="objRef()" [maskid]="maskid()" />
      }
    </ion-content>
  `,
  imports: [IonContent, ObjectDetailComponent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectDetailPage {
  readonly id = input<string>();
  /** Alone decides on the type of the object, whatever the path says. */
  readonly objRef = input('', { alias: 'OBJREF' });

  private readonly clientStateService = inject(ClientStateService);
  private readonly objectResolver = inject(ObjectResolverService);

  protected readonly maskid = computed(() => MASKS[this.objRef()]);
  /** Looked up once: the page goes on showing what the user has opened. */
  protected readonly object = computed((): KEZObject | undefined => {
    const objRef = this.objRef();
    const id = this.id();
    if (!objRef) return undefined;
    if (id === undefined) {
      const current = this.clientStateService.theState.value?.getKezIdForObjRef(objRef);
      return current ? this.objectResolver.getObject(current) : undefined;
    }
    // Objects that were created on this device are named by their row id.
    return (
      this.objectResolver.getObject({ kezId: Number(id), objRef }) ??
      this.objectResolver.getObject({ secondaryId: Number(id), objRef })
    );
  });
}
