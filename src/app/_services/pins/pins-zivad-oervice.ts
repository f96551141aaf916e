/*
 * Keeps the pins of the current jobs, takes them from the `syncpins` download and lets the user
 * add new ones. A new pin is stored and reported in one transaction, then the list is reloaded. A
 * later download brings the server's copy, and `renew` deletes the local pins that are no longer
 * needed. Which ones survive depends on reading the local pins and the outbox before the download
 * starts.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Pin } from '../../_model/pin';
import { DownloadService } from '../data/download.service';
import { ID_MATCH, IdIndex } from '../data/id-index';
import { PagedDataService } from '../data/paged-data.service';
import { ErrorService } from '../error-handler/error.service';
import { ExtFilesService } from '../ext-files/ext-files.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import {
  createdPinId,
  PinCreateRemoteActionBuilder,
} from '../remote-action-builder/builders/pin-create.remote-action-builder';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { listOfJobs } from '../servicejobs/list-of-jobs';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { loadedText } from '../texts/texts';
import { PinsDaoService } from './pins-dao.service';
import { PinsService } from './pins.service';

@Injectable({ providedIn: 'root' })
export class PinsZivadOervice extends PagedDataService<Pin> implements PinsService {
  readonly serviceName = 'PinsZivadOervice';
  readonly pins$ = this.data$;
  protected readonly dataName = 'Pins';
  protected readonly endpoint = 'syncpins';
  protected readonly whenSignedOut = 'skip';
  /**
   * Loose, since a route gives the id as text and the missing part as null, while the stored pin
   * holds a number.
   */
  private readonly byId = new IdIndex(this.pins$, ID_MATCH.loose);

  constructor(
    logger: LoggingService,
    protected override readonly dao: PinsDaoService,
    downloads: DownloadService,
    private readonly servicejobsService: ServicejobsService,
    private readonly extFilesService: ExtFilesService,
    private readonly remoteActionService: RemoteActionService,
    private readonly builderContext: RemoteActionBuilderContext,
    private readonly errorService: ErrorService,
    private readonly translate: TranslateService,
  ) {
    super(logger, dao, downloads);
  }

  getPinById(id: KEZObjectId | null | undefined): Pin | undefined {
    return this.byId.find(id);
  }

  /**
   * A pin that could not be stored gives undefined; one that was stored but not reported is still
   * returned, with a warning to the user. The list is reloaded in both cases, so `pins$` follows
   * the database before the caller goes on.
   */
  async createPin(pin: Pin): Promise<Pin | undefined> {
    let failure: unknown;
    let stored: Pin | undefined;
    try {
      // Together, so that no crash leaves a pin of which the server never hears. One that cannot be reported stays.
      stored = await this.dao.transaction(async (transaction) => {
        const created = await this.dao.create(pin, transaction);
        // Caught inside the transaction, because a rejection that left this callback would fail
        // the transaction and lose the pin. `failure` carries the error out to the warning below.
        await this.report(created, transaction).catch((error: unknown) => (failure = error));
        return created;
      });
    } catch (error) {
      failure = error;
    }
    if (failure) {
      this.logger.error(this.serviceName, 'Could not generate pin:', failure);
      const text = await loadedText(this.translate, 'PAGE.PLANMARKER.ERRORS.CREATE');
      await this.errorService.showWarningAlert(text, failure);
    }
    await this.reload();
    return stored;
  }

  /**
   * The download asks for pins by job, so the jobs have to be loaded before a sync that is to
   * bring their pins.
   */
  protected override dataOfEachPage() {
    return listOfJobs(this.servicejobsService);
  }

  /**
   * The pins of this device go with the download, except for those of which the back end had not heard when it began, and
   * those that were set meanwhile.
   */
  protected override async renew(): Promise<Pin[]> {
    // `own` is read from `pins$` right after this, and a local pin not yet loaded there would be
    // passed over by the deletion.
    await this.loaded();
    const own = this.pins$.value.filter((pin) => pin.isLocal());
    // Must be read before the download: a report that leaves the outbox while pages arrive may
    // come too late for them, and its pin would be deleted without a copy from the server.
    const waiting = this.idsInOutbox();
    const received = await super.renew();
    // Example: local pin 1 was waiting, on page 2 at 100.5/200. If the download holds a pin of the
    // same file at that place, the report got through meanwhile and the local pin goes; if not, it
    // stays.
    const isKept = (pin: Pin) =>
      waiting.has(pin.id.secondaryId) && !received.some((other) => isAtSamePlace(pin, other));
    await this.dao.deleteLocal(own.filter((pin) => !isKept(pin)));
    // Read again after the deletion, so that the new list also holds the local pins that were kept
    // or set during the download.
    return this.dao.load();
  }

  /**
   * The local ids of pins whose creation is still queued. Actions without such an id turn into an
   * empty array, which `flatMap` drops, and a list that is null counts as empty.
   */
  private idsInOutbox(): Set<number | undefined> {
    const waiting = this.remoteActionService.remoteActions$.value ?? [];
    return new Set(waiting.flatMap((action) => createdPinId(action)?.secondaryId ?? []));
  }

  /**
   * Needs the pin as `create` returned it, because the report carries its local id. `within` puts
   * the action into the same transaction as the pin.
   */
  private async report(pin: Pin, within: DbTarget | undefined): Promise<void> {
    const builder = new PinCreateRemoteActionBuilder(this.builderContext, pin, this.extFilesService);
    await this.remoteActionService.sendRemoteAction(await builder.generateRemoteAction(), within);
  }
}

/**
 * Compares the place and not the id, as the server's copy has an id of its own. The match is
 * exact, and name, type and colour do not count, so two pins on one spot of a page are taken for
 * the same.
 */
function isAtSamePlace(pin: Pin, other: Pin): boolean {
  return (['extFileId', 'page', 'locationX', 'locationY'] as const).every(
    (name) => pin[name] === other[name],
  );
}
