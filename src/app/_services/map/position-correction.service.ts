/*
 * Turns a marker moved on the map into a remote action for the server. The drag alert only asks
 * and calls back; the caller has to start the update itself. The update builds the action and
 * hands it to the sender while a loading indicator shows, and passes failures to the error
 * handler.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { LatLng } from 'leaflet';
import { AlertService } from '../alert/alert.service';
import { BranchesService } from '../branches/branches.service';
import { KezErrorHandler } from '../error-handler/kez-error-handler';
import { LoadingService } from '../loading/loading.service';
import { underIndicator } from '../loading/under-indicator';
import { UpdatePositionRemoteActionBuilder } from '../remote-action-builder/builders/update-position.remote-action-builder';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../remote-action-builder/remote-action-sender';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { loadedText } from '../texts/texts';
import type { PlacedObject } from './map-object';

/**
 * Common prefix of the dialog's text keys, as in COMPONENT.MAP.UPDATE-POSITION.TITLE.
 */
const TEXTS = 'COMPONENT.MAP.UPDATE-POSITION';

/** Tells the server where a job or branch really is. */
@Injectable({ providedIn: 'root' })
export class PositionCorrectionService {
  /** Ends when the correction is queued, or its failure shown. */
  readonly updateObjectPosition: (object: PlacedObject, position: LatLng) => Promise<void>;

  constructor(
    private readonly context: RemoteActionBuilderContext,
    private readonly sender: RemoteActionSender,
    loadingService: LoadingService,
    errorHandler: KezErrorHandler,
    private readonly alertService: AlertService,
    private readonly translate: TranslateService,
    readonly branchesService: BranchesService,
    readonly servicejobsService: ServicejobsService,
  ) {
    // The catch sits inside the wrapped work, so a failed correction is handled while the
    // indicator is still up. The promise then resolves as after a success, and a caller cannot
    // tell the two apart by it.
    this.updateObjectPosition = underIndicator(loadingService, (object, { lat, lng }) =>
      this.queueCorrection(object, lat, lng).catch((error: unknown) => errorHandler.handleError(error)),
    );
  }

  /** Asks before a drag counts: a finger easily takes a marker along. */
  async showDragAlert(object: PlacedObject, reset: () => void, confirm: () => void): Promise<void> {
    const text = (name: string) => loadedText(this.translate, `${TEXTS}.${name}`);
    // The texts are awaited before the alert opens. A tap on the backdrop does not close it, since
    // that would leave the marker moved with neither callback run.
    await this.alertService.show({
      title: await text('TITLE'),
      subtitle: object.displayLabel,
      message: await text('MESSAGE'),
      confirm: await text('CONFIRM'),
      onConfirm: confirm,
      onCancel: reset,
      backdropDismiss: false,
      cancel: await text('CANCEL'),
    });
  }

  private async queueCorrection(object: PlacedObject, latitude: number, longitude: number): Promise<void> {
    // The builder receives this service as its second argument, which is why the branch and job
    // services are public fields here.
    const builder = new UpdatePositionRemoteActionBuilder(this.context, this, object, latitude, longitude);
    await this.sender.send(builder);
  }
}
