/*
 * Shows the photo gallery of one object and puts the object's name into the page title. The id
 * comes in as JSON text, is parsed once in a computed signal, and serves both the gallery and the
 * name.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { PhotoGalleryComponent } from '../../_components/photo-gallery/photo-gallery.component';
import { ObjectResolverService } from '../../_services/object-resolver/object-resolver.service';
import { TourStopsService } from '../../_services/tour-stop/tour-stops.service';
import { idFromJson } from '../../_util/functions/from-json';

/** The photos of the object that the address names. */
@Component({
  selector: 'app-photo-gallery',
  template: `
    <ion-header [pageTitle]="('PAGE.PHOTO-GALLERY-PAGE.TITLE' | translate) + ' ' + objName()" withBack />
    <ion-content [scrollY]="false">
      <app-photo-gallery-component [targetId]="id()" />
    </ion-content>
  `,
  imports: [IonContent, PageHeader, PhotoGalleryComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoGalleryPage {
  /** An object's id as JSON. */
  readonly targetId = input<string>();

  private readonly objectResolver = inject(ObjectResolverService);
  private readonly tourStops = inject(TourStopsService);

  protected readonly id = computed(() => idFromJson(this.targetId()));
  protected readonly objName = computed(() => {
    // For a tour stop the name is that of its first branch, for other types that of the object
    // itself.
    const id = this.id();
    // A stop has no name but that of its customer.
    const named = id?.objRef === 'kez/TourStop' ? this.tourStops.getTourStopById(id)?.branchIds[0] : id;
    // Without an id, or for a stop that is unknown or has no branch, there is nothing to resolve.
    // That case and an object that cannot be found share the fallback.
    return (named && this.objectResolver.getObject(named)?.displayLabel) ?? '';
  });
}
