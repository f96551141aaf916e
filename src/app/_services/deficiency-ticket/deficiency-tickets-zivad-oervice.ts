import { Injectable } from '@angular/core';
import type { DeficiencyTicket } from '../../_model/deficiency-ticket';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { referenceTo } from '../../_model/reference';
import type { Servicejob, ServicejobDto } from '../../_model/servicejob';
import { isDict, toText } from '../../_util/functions/values';
import { AppService } from '../app/app.service';
import { DownloadService } from '../data/download.service';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { listOfJobs } from '../servicejobs/list-of-jobs';
import type { DbTarget } from '../persistence/db-target';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { DeficiencyTicketsDaoService } from './deficiency-tickets-dao.service';
import { DeficiencyTicketsService } from './deficiency-tickets.service';

@Injectable({ providedIn: 'root' })
export class DeficiencyTicketsZivadOervice
  extends SyncedDataService<DeficiencyTicket[]>
  implements DeficiencyTicketsService
{
  readonly serviceName = 'DeficiencyTicketsZivadOervice';
  readonly deficiencyTickets$ = this.data$;
  protected readonly dataName = 'DeficiencyTickets';
  protected readonly endpoint = 'syncdeficiencytickets';
  protected readonly whenSignedOut = 'skip';
  /** Created on this device before the download began. */
  private waiting: readonly DeficiencyTicket[] = [];
  /** By server id, what the user has changed and the next reply may not know of. */
  private readonly changed = new Map<number | undefined, DeficiencyTicket>();
  /** The server's copies of the tickets that were created here carry it. */
  private deviceToken: string | undefined;

  constructor(
    logger: LoggingService,
    protected override readonly dao: DeficiencyTicketsDaoService,
    downloads: DownloadService,
    private readonly servicejobsService: ServicejobsService,
    private readonly app: AppService,
  ) {
    super(logger, dao, downloads);
    void this.readDeviceToken();
    servicejobsService.whenTakenOver((old, taken) => this.followJob(old, taken));
  }

  getDeficiencyTicketById(id: KEZObjectId | null | undefined): DeficiencyTicket | undefined {
    return id ? (this.findListed(id) ?? this.findTakenOver(id)) : undefined;
  }

  getDeficiencyTicketByPinId(pinId: KEZObjectId | null | undefined): DeficiencyTicket[] {
    return pinId
      ? this.deficiencyTickets$.value.filter(({ pin }) => pin && KEZObject.equals(pin.id, pinId))
      : [];
  }

  async createDeficiencyTicket(
    ticket: DeficiencyTicket,
    within?: DbTarget,
  ): Promise<DeficiencyTicket | undefined> {
    if (within) {
      await this.dao.create(ticket, within);
      await this.publishChange((tickets) => [...tickets, ticket], within);
      return ticket;
    }
    let created: DeficiencyTicket | undefined;
    try {
      created = await this.dao.create(ticket);
    } catch (error) {
      this.logger.error(this.serviceName, 'Error saving DeficiencyTicket to db', error);
    }
    await this.reload();
    return created;
  }

  async updateDeficiencyTicket(ticket: DeficiencyTicket, within?: DbTarget): Promise<void> {
    if (!this.findListed(ticket.id)) return;
    await this.dao.transaction(async (transaction) => {
      await this.dao.saveChanges([ticket], transaction);
      transaction?.afterCommit(() => void this.changed.set(ticket.id.kezId, ticket));
      await this.publishChange(
        (tickets) => tickets.map((listed) => (isSame(listed.id, ticket.id) ? ticket : listed)),
        transaction,
      );
    }, within);
  }

  override async reset(): Promise<void> {
    await super.reset();
    await this.reload();
  }

  override async presync(): Promise<void> {
    if (!this.downloads.isAheadOfServer) this.changed.clear();
    await this.readDeviceToken();
    await this.loaded();
    this.waiting = this.deficiencyTickets$.value.filter((ticket) => ticket.isLocal());
  }

  /** The server's copy takes the place of a ticket that was created here. */
  override async postsync(): Promise<void> {
    const received = new Set(
      this.deficiencyTickets$.value.filter((ticket) => !ticket.isLocal()).map(originOf),
    );
    const takenOver = this.waiting.filter((ticket) => received.has(originOf(ticket)));
    this.logger.log(
      this.serviceName,
      '- taken over by the server:',
      takenOver.map(({ title }) => title),
    );
    await this.dao.deleteLocal(takenOver);
    await this.reload();
  }

  protected override requestData() {
    return listOfJobs(this.servicejobsService);
  }

  /** With what was created or changed meanwhile. */
  protected override async renew(): Promise<DeficiencyTicket[]> {
    await super.renew();
    return this.dao.load();
  }

  /** Some tickets bring the job that they belong to. */
  protected override async download(): Promise<DeficiencyTicket[]> {
    const reply = await this.downloads.fetch(this.endpoint, this.requestData());
    if (!isDict(reply)) throw new Error('The back end did not answer with the tickets and their jobs');
    const { deficiencytickets, servicejobs } = reply;
    const received = deficiencytickets ? await this.store(deficiencytickets) : [];
    await this.servicejobsService.addDeficiencyTicketServicejobs((servicejobs ?? []) as ServicejobDto[]);
    return received;
  }

  private findListed(id: KEZObjectId): DeficiencyTicket | undefined {
    return this.deficiencyTickets$.value.find((ticket) => isSame(ticket.id, id));
  }

  /** An open menu and what was entered into a form still name the row of this device. */
  private findTakenOver({ secondaryId }: KEZObjectId): DeficiencyTicket | undefined {
    if (!this.deviceToken || !secondaryId) return undefined;
    const origin = originOf({
      entityCreatedDeviceToken: Number(this.deviceToken),
      entityCreatedLocalDeviceId: secondaryId,
    });
    return this.deficiencyTickets$.value.find((ticket) => originOf(ticket) === origin);
  }

  private async readDeviceToken(): Promise<void> {
    this.deviceToken = await this.app.getTokenId().catch(() => this.deviceToken);
  }

  private store(tickets: unknown): Promise<DeficiencyTicket[]> {
    return this.dao.transaction(async (transaction) => {
      const received = await this.dao.fromServer(tickets, transaction);
      const latest = received.map((ticket) => this.changed.get(ticket.id.kezId) ?? ticket);
      await this.dao.save(latest, transaction);
      return latest;
    });
  }

  private async followJob(old: Servicejob, taken: Servicejob): Promise<void> {
    await this.loaded();
    for (const ticket of this.deficiencyTickets$.value)
      if (ticket.owner && KEZObject.equals(ticket.owner.id, old.id))
        await this.updateDeficiencyTicket(Object.assign(ticket.copy(), { owner: referenceTo(taken) }));
  }
}

function isSame(id: KEZObjectId, wanted: KEZObjectId): boolean {
  const isSet = (part: unknown) => toText(part) !== '' && Number(part) !== 0;
  const equal = (part: unknown, other: unknown) => isSet(part) && Number(part) === Number(other);
  return equal(id.kezId, wanted.kezId) || equal(id.secondaryId, wanted.secondaryId);
}

/** The device and the row id there, as numbers: the server may send texts. */
function originOf({
  entityCreatedDeviceToken,
  entityCreatedLocalDeviceId,
}: Pick<DeficiencyTicket, 'entityCreatedDeviceToken' | 'entityCreatedLocalDeviceId'>): string {
  return [entityCreatedDeviceToken, entityCreatedLocalDeviceId]
    .map((part) => (toText(part) === '' ? '' : Number(part)))
    .join();
}
