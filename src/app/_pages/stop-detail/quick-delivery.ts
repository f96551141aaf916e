/*
 * Ends a delivery with a single photo instead of forms. The position is looked for from the start,
 * the user takes the photo, and then one photo request for each job and one request that ends the
 * jobs are handed over together. A missing photo or an error leads to false, and the search for
 * the position is stopped in either case.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { KEZImage } from '../../_model/kez-image';
import { messageOf } from '../../_util/functions/error-details';
import { toText } from '../../_util/functions/values';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { RefusedDeliveries } from '../../_services/dyn-forms/refused-deliveries';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { FileManagerService } from '../../_services/file-manager/file-manager.service';
import { jobsOfVisit } from '../../_services/form-engine/stop-jobs';
import { ImageSource } from '../../_services/image/image-source';
import { ImageService } from '../../_services/image/image.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { LocationService } from '../../_services/location/location.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { PhotodocuRemoteActionBuilder } from '../../_services/remote-action-builder/builders/photodocu.remote-action-builder';
import { TourJobEndRemoteActionBuilder } from '../../_services/remote-action-builder/builders/tour-job-end.remote-action-builder';
import { PageBuilderContext } from '../../_services/remote-action-builder/page-builder-context';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { GpsRemoteActionBuilderServiceStep } from '../../_services/remote-action-builder/steps/gps.service-step';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { loadedText } from '../../_services/texts/texts';
import type { StopVisit } from './stop-visit';

const NAME = 'QuickDelivery';
/**
 * Common beginning of the two parameters that takePhoto() reads, camera-sources and allow-edit.
 */
const SETTINGS = 'kezmc.tourmode.quicktour.finish';
/**
 * Compared with the whole message of the error. It decides only whether the end is logged as a
 * cancellation or as an error; the result is false both ways.
 */
const CANCELLED = 'User cancelled photos app';

/** Proves a delivery with one photo and ends the jobs of the stop. */
@Injectable({ providedIn: 'root' })
export class QuickDelivery {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly appParameterService: AppParameterService,
    private readonly images: ImageService,
    private readonly files: FileManagerService,
    private readonly extFilesService: ExtFilesService,
    private readonly loadingService: LoadingService,
    private readonly location: LocationService,
    private readonly context: PageBuilderContext,
    private readonly outbox: RemoteActionService,
    private readonly sender: RemoteActionSender,
    private readonly refusals: RefusedDeliveries,
  ) {}

  /** Gives whether the delivery is ended. If not, nothing has changed. */
  async run(visit: StopVisit): Promise<boolean> {
    this.logger.log(NAME, 'Quick Delivery clicked, start taking images');
    // All requests name the position that is looked for while the user takes the photo.
    const stopLocating = this.location.lookAhead();
    try {
      // A photo may also be missing without an error, which ends the run just as quietly.
      const image = await this.loadingService.hideDuring(() => this.takePhoto());
      if (!image) return false;
      // The await is needed: without it the search for the position would stop before the requests
      // are built, and a failure would miss the catch below.
      await this.report(visit, image);
      return true;
    } catch (error) {
      if (messageOf(error) === CANCELLED)
        this.logger.log(NAME, 'quick delivery photo cancelled - abort delivery');
      else this.logger.error(NAME, 'error while quick delivery:', error);
      return false;
    } finally {
      // Runs after a success, a missing photo and an error alike, so the search does not go on
      // after the run.
      stopLocating();
    }
  }

  private takePhoto(): Promise<KEZImage | undefined> {
    const parameters = this.appParameterService.appParameters$.value;
    // An empty setting is passed on as null. If no sources result from it, the camera alone is
    // offered.
    const sources = this.images.getImageSources(toText(parameters?.[`${SETTINGS}.camera-sources`]) || null);
    const allowEdit = parameters?.getBooleanParameter(`${SETTINGS}.allow-edit`, false);
    return this.images.getPhotoWithPromt(sources ?? [ImageSource.Camera], allowEdit);
  }

  /**
   * Each job gets its own request with the same image, counted as photo 1 of 1. The request that
   * ends the jobs comes last in the list, after the photos that prove the delivery.
   */
  private async report({ tourStop, jobs: all, branch }: StopVisit, image: KEZImage): Promise<void> {
    const { context, extFilesService } = this;
    const origin = await loadedText(this.translate, 'PAGE.STOP-DETAIL.QUICK-DELIVERY');
    // Both the photos and the end are built from this one list, so they cover the same jobs.
    const jobs = jobsOfVisit(all);
    const photos = jobs.map(
      (target) =>
        new PhotodocuRemoteActionBuilder(
          context,
          extFilesService,
          { image, number: 1, amount: 1, origin, target, isDeliveryFile: true },
          new GpsRemoteActionBuilderServiceStep(context),
        ),
    );
    const end = new TourJobEndRemoteActionBuilder(context, this.outbox, jobs, branch);
    try {
      // The stop's refusal is used up through the target that sendAll passes in, so this write
      // belongs with the requests and is not made on its own beforehand.
      await this.sender.sendAll([...photos, end], (within) => this.refusals.useUp(tourStop, within));
    } catch (error) {
      // The requests that would have needed the file were not accepted, so it is removed. The
      // error is thrown again, because run() has to answer false.
      if (image.filePath) await this.files.deleteDataFile(image.filePath);
      throw error;
    }
    this.logger.log(NAME, 'cached tourjobendremoteaction');
  }
}
