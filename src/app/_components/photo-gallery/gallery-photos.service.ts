/*
 * Collects the photos of an object and sorts them by time. For a tour stop they come from its
 * photographed branches, for anything else directly from the object. Parameter and photos are read
 * anew with each call, so the result is a snapshot that does not follow later changes.
 */
import { Injectable } from '@angular/core';
import type { ExtFile } from '../../_model/ext-file';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { PhotographedBranchesService } from '../../_services/tour-stop/photographed-branches.service';
import { TourStopsService } from '../../_services/tour-stop/tour-stops.service';
import { toText } from '../../_util/functions/values';

/** Finds the photos that a gallery shows. */
@Injectable({ providedIn: 'root' })
export class GalleryPhotosService {
  constructor(
    private readonly logger: LoggingService,
    private readonly extFiles: ExtFilesService,
    private readonly tourStops: TourStopsService,
    private readonly photographedBranches: PhotographedBranchesService,
    private readonly appParameterService: AppParameterService,
  ) {}

  /** By the time at which they were taken; those of which it is not known come last. */
  photosOf(id: KEZObjectId): ExtFile[] {
    const photos =
      id.objRef === 'kez/TourStop' ? this.photosOfStop(id) : this.extFiles.getPhotoDocuExtFilesForId(id);
    this.logger.log('loaded', photos.length, 'extfiles');
    // A missing or empty parameter means "DESC". Any value other than exactly "DESC" sorts the
    // oldest first.
    const order =
      toText(this.appParameterService.appParameters$.value?.['kezmc.photogallery.sortorder']) || 'DESC';
    const direction = order === 'DESC' ? -1 : 1;
    // A time of 0 counts as unknown here, and the filter below uses the same test, so each photo
    // lands in exactly one of the two parts.
    const timed = photos.flatMap((photo) => (photo.eventTstamp ? { photo, time: photo.eventTstamp } : []));
    return [
      ...timed.sort((a, b) => direction * (a.time - b.time)).map(({ photo }) => photo),
      ...photos.filter(({ eventTstamp }) => !eventTstamp),
    ];
  }

  /**
   * An unknown stop has no branches and thus no photos. The result is grouped by branch;
   * `photosOf` sorts across them.
   */
  private photosOfStop(id: KEZObjectId): ExtFile[] {
    const stop = this.tourStops.getTourStopById(id);
    const branches = stop ? this.photographedBranches.idsFor(stop) : [];
    return branches.flatMap((branch) => {
      this.logger.log('PhotoGallery add fotos of branch', branch.kezId);
      return this.extFiles.getPhotoDocuExtFilesForId(branch);
    });
  }
}
