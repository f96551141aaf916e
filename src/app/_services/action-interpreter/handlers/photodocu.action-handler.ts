/*
 * Turns the action's parameters into a query and opens the matching screen with it. A job leads to
 * the tag selection or straight to the photos, a tour stop leads to one of its customers, and any
 * other type goes to the photo screen as it is. For a stop with one customer that customer is
 * taken at once; otherwise an alert lets the user choose. All ways end in the same navigation
 * step, which drops absent values from the query.
 */
import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import type { KEZObjectId } from '../../../_model/kez-object-id';
import { AlertService } from '../../alert/alert.service';
import { BranchesService } from '../../branches/branches.service';
import { ClientStateService } from '../../client-state/client-state.service';
import { ServicejobsService } from '../../servicejobs/servicejobs.service';
import { PhotographedBranchesService } from '../../tour-stop/photographed-branches.service';
import { TourStopsService } from '../../tour-stop/tour-stops.service';
import { ActionHandler, ActionParams } from '../action-handler';

/** What the screens of the photo documentation read from their address. */
interface PhotoQuery {
  /**
   * The page that was open when the action started, for the way back.
   */
  customBackUrl: string;
  targetRef: unknown;
  /** The id as JSON. */
  targetId?: unknown;
  pinId?: unknown;
  pinLid?: unknown;
}

/** Opens the photo documentation of a job, of a customer at the current stop, or of another object. */
@Injectable({ providedIn: 'root' })
export class PhotodocuActionHandler implements ActionHandler {
  constructor(
    private readonly clientState: ClientStateService,
    private readonly servicejobs: ServicejobsService,
    private readonly tourStops: TourStopsService,
    private readonly branches: BranchesService,
    private readonly photographedBranches: PhotographedBranchesService,
    private readonly alertService: AlertService,
    private readonly router: Router,
    private readonly navigation: NavController,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    // The default holds only when the type is absent; a null would stay null and be treated as
    // another object's type.
    const { targetRef = 'kez/ServiceJob', targetId, obiId, pinId, pinLid } = params ?? {};
    const query = {
      ...{ customBackUrl: this.router.url, targetRef },
      ...{ targetId: targetId ?? obiId, pinId, pinLid },
    };
    const { serviceJobId, tourStopId } = this.clientState.theState.value ?? {};
    if (targetRef === 'kez/TourStop') {
      // Without a current stop nothing is opened, and the same goes for a job below.
      if (tourStopId) await this.documentStop(tourStopId, query);
    } else if (targetRef !== 'kez/ServiceJob') await this.open('photodocu', query);
    else if (serviceJobId) {
      // The tag selection comes first only for a job that is found and has a valid tag template
      // with an id. The current job merely decides the screen here; its id is not added to the
      // query.
      const hasTags = this.servicejobs.getServiceJobById(serviceJobId)?.tagtemplatevalid?.id.kezId;
      await this.open(hasTags ? 'tagselect' : 'photodocu', query);
    }
  }

  private async documentStop(stopId: KEZObjectId, query: PhotoQuery): Promise<void> {
    const stop = this.tourStops.getTourStopById(stopId);
    const branchIds = stop?.branchIds ?? [];
    // Taking two entries is enough to tell exactly one customer from none or several.
    const [only, another] = branchIds;
    if (only && !another) return this.documentBranch(only, query);
    // The choice is made from the ids that the photographed branches service gives for the stop,
    // not from branchIds. If the stop is not found, the list is empty and the alert has no
    // customer to offer.
    await this.letChoose(stop ? this.photographedBranches.idsFor(stop) : [], query);
  }

  /** A customer that is not on the device has no name to show. */
  private async letChoose(ids: readonly KEZObjectId[], query: PhotoQuery): Promise<void> {
    const branches = ids.flatMap((id) => this.branches.getBranchById(id) ?? []);
    // In German for everybody, like the servers' instructions about it.
    await this.alertService.show({
      title: 'Geschäftspartner wählen',
      message: 'Bitte wählen Sie einen Geschäftspartner aus, wessen Liefersituation Sie dokumentieren wollen',
      backdropDismiss: false,
      additionalButtons: branches.map(({ displayLabel, id }) => ({
        text: displayLabel,
        handler: () => void this.documentBranch(id, query),
      })),
    });
  }

  private documentBranch(id: KEZObjectId, query: PhotoQuery): Promise<void> {
    // The later keys win, so the stop's type and id are replaced by the customer's, while the back
    // address and the pin values are kept.
    return this.open('photodocu', { ...query, targetRef: 'kez/Branch', targetId: JSON.stringify(id) });
  }

  /**
   * Only undefined is dropped: a query without a pin has no pinId in its address, but a null or an
   * empty text stays in.
   */
  private async open(screen: string, query: PhotoQuery): Promise<void> {
    // In the address an absent value would become the text "undefined".
    const queryParams = Object.fromEntries(Object.entries(query).filter(([, value]) => value !== undefined));
    await this.navigation.navigateForward(`/feature/${screen}`, { queryParams });
  }
}
