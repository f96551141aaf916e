/*
 * Finds one object by its type and, if given, its number, and shows its details or its documents.
 * With an id in the address, the object is looked up by number and both segments are offered.
 * Without one, the current object of that type is taken from the client state and only the details
 * are shown.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { ExtFilesComponent } from '../../_components/ext-files/ext-files.component';
import { ObjectDetailComponent } from '../../_components/object-detail/object-detail.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { SegmentsComponent } from '../../_components/segments/segments.component';
import type { KEZObject } from '../../_model/kez-object';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { ObjectResolverService } from '../../_services/object-resolver/object-resolver.service';
import { findNumbered } from '../../_util/functions/find-numbered';

/**
 * The detail mask for each object type. For other types the lookup gives undefined, which is
 * passed on as the maskid.
 */
const MASKS: Partial<Record<string, string>> = {
  'kez/ServiceJob': 'servicejobdetail',
  'kez/Branch': 'branchdetail',
  'kez/DeficiencyTicket': 'deficiencyticketdetail',
};

/** A job, customer site or ticket: the one of the address, with its documents, else the current one. */
@Component({
  selector: 'app-object-detail',
  template: `
    <ion-header [pageTitle]="'OBJECTS.' + objRef() + '.OBJECTLABEL' | translate" withBack>
      @if (id() !== undefined) {
        <app-segments [segments]="segments" [(value)]="segment" />
      }
    </ion-header>
    <ion-content [scrollY]="segment() === 'details'">
      @if (object(); as object) {
        @if (segment() === 'details') {
          <app-object-detail-component [object]="object" [objRef]="objRef()" [maskid]="maskid()" />
        } @else {
          <app-ext-files [objId]="object.id" />
        }
      }
    </ion-content>
  `,
  imports: [
    ExtFilesComponent,
    IonContent,
    ObjectDetailComponent,
    PageHeader,
    SegmentsComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectDetailPage {
  /**
   * Comes as text; undefined means the current object, and the segment bar is then left out.
   */
  readonly id = input<string>();
  /** Alone decides on the type of the object, whatever the path says. */
  readonly objRef = input('', { alias: 'OBJREF' });

  private readonly clientStateService = inject(ClientStateService);
  private readonly objectResolver = inject(ObjectResolverService);

  protected readonly segments = [
    { value: 'details', label: 'PAGE.OBJECT-DETAIL.SEGMENT.OBJECT-DETAILS', labelTranslate: true },
    { value: 'ext-files', label: 'PAGE.OBJECT-DETAIL.SEGMENT.EXT-FILES', labelTranslate: true },
  ];
  /**
   * Without an id there is no bar to change this, so the page stays on the details.
   */
  protected readonly segment = signal('details');
  protected readonly maskid = computed(() => MASKS[this.objRef()]);
  /** Looked up once: the page goes on showing what the user has opened. */
  protected readonly object = computed((): KEZObject | undefined => {
    // Both inputs are read before any return, so the computed depends on both and runs again when
    // either is set.
    const objRef = this.objRef();
    const id = this.id();
    if (!objRef) return undefined;
    if (id === undefined) {
      // A plain read of the present value, with no subscription: when the user's current object
      // changes later, this does not trigger a new lookup.
      const current = this.clientStateService.theState.value?.getKezIdForObjRef(objRef);
      return current ? this.objectResolver.getObject(current) : undefined;
    }
    // The address holds only the number, so "12" becomes 12 and is combined with the type. The
    // callback resolves each id that findNumbered tries.
    return findNumbered(Number(id), objRef, (each) => this.objectResolver.getObject(each));
  });
}
