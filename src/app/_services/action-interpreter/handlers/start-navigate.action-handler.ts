/*
 * Works out a destination from the client state and hands it to the navigation service. A job
 * comes first, then a home or work place, which two other handlers serve, and last a tour stop or
 * branch. For a job or branch the quality of the stored position decides whether the route starts
 * at once or an alert asks first, and whether the address or the coordinates are used. A
 * destination that lacks the data it needs ends in the no-address alert.
 */
import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import type { Branch } from '../../../_model/branch';
import type { ClientState } from '../../../_model/client-state';
import { isPlaceTypeHomeLoc, isPlaceTypeWorkLoc, type PlaceRecord } from '../../../_model/place';
import type { Servicejob } from '../../../_model/servicejob';
import { isValueSet } from '../../../_util/functions/values';
import { AlertService } from '../../alert/alert.service';
import { AppParameterService } from '../../app-parameter/app-parameter.service';
import { BranchesService } from '../../branches/branches.service';
import { ClientStateService } from '../../client-state/client-state.service';
import { LoggingService } from '../../logging/logging.service';
import { joinAddress } from '../../navigation/join-address';
import { NavigationService } from '../../navigation/navigation.service';
import { ServicejobsService } from '../../servicejobs/servicejobs.service';
import { loadedText } from '../../texts/texts';
import { TourStopsService } from '../../tour-stop/tour-stops.service';
import { ActionHandler } from '../action-handler';
import { NavigateDoActionHandler } from './navigate-do.action-handler';
import { NavigateWoActionHandler } from './navigate-wo.action-handler';

/**
 * An undefined object means that something was chosen but its record was not found, which the user
 * gets to see. No Destination at all means that nothing was chosen, which is only logged.
 */
interface Destination {
  object: Branch | Servicejob | undefined;
  addr: string | undefined;
}

/** To where the user travels or is, with a warning when nobody has made sure of the position. */
@Injectable({ providedIn: 'root' })
export class StartNavigateActionHandler implements ActionHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly clientState: ClientStateService,
    private readonly servicejobs: ServicejobsService,
    private readonly tourStops: TourStopsService,
    private readonly branches: BranchesService,
    private readonly appParameterService: AppParameterService,
    private readonly toCompany: NavigateDoActionHandler,
    private readonly toHome: NavigateWoActionHandler,
    private readonly navigationService: NavigationService,
    private readonly alertService: AlertService,
    private readonly navigation: NavController,
    private readonly translate: TranslateService,
  ) {}

  async executeAction(): Promise<void> {
    const state = this.clientState.theState.value;
    // A target wins over the current one: with target job 8 and current job 5 the route goes to 8,
    // and with no target it goes to 5.
    const jobId = state?.targetServiceJobId ?? state?.serviceJobId;
    const place = state?.targetPlace ?? state?.place;
    // A place counts only when there is neither a target job nor a current one, and only if it has
    // a type.
    if (!jobId && place?.placeType) return this.navigateToPlace(place);
    const destination = jobId
      ? this.destinationOf(this.servicejobs.getServiceJobById(jobId))
      : this.branchOf(state);
    if (destination) await this.checkPosition(destination);
    else this.logger.log('StartNavigateActionHandler', '- there is no place to go to');
  }

  /**
   * Any other type of place does nothing, without an alert or a log entry.
   */
  private async navigateToPlace({ placeType }: PlaceRecord): Promise<void> {
    if (isPlaceTypeWorkLoc(placeType)) await this.toCompany.executeAction();
    else if (isPlaceTypeHomeLoc(placeType)) await this.toHome.executeAction();
  }

  private destinationOf(job: Servicejob | undefined): Destination {
    return { object: job, addr: joinAddress(job?.pcdecity, job?.fullstreet) };
  }

  private branchOf(state: ClientState | undefined): Destination | undefined {
    // While a tour stop is set, its first branch is used and the branch ids of the state are
    // ignored, even if the stop is not found or has no branches.
    const branchId = state?.tourStopId
      ? this.tourStops.getTourStopById(state.tourStopId)?.branchIds[0]
      : (state?.targetBranchId ?? state?.branchId);
    // A tour stop without a branch still yields a Destination, so that the user is told of the
    // missing address instead of seeing nothing happen.
    if (!branchId && !state?.tourStopId) return undefined;
    const branch = this.branches.getBranchById(branchId);
    return { object: branch, addr: branch?.location.label };
  }

  /**
   * The order of the checks matters: a missing record is reported first, then an imprecise
   * position is warned of, then one that was not set by hand. With the default parameters an
   * imprecise job gives the first warning and confirming it navigates by address, while a precise
   * one that is not manual goes straight to its coordinates.
   */
  private async checkPosition(destination: Destination): Promise<void> {
    const { geodataisaddresspreciseormanual: isPrecise, geodataismanual: isManual } =
      destination.object ?? {};
    const toAddress = () => this.navigateToAddress(destination);
    const toCoordinates = () => this.navigateToCoordinates(destination);
    if (!destination.object) await this.reportNoAddress(destination);
    else if (!isPrecise && this.warnsOf('not-precise-or-manual', true))
      await this.warn('INPRECISE-GEODATA', destination, toAddress);
    else if (!isManual && this.warnsOf('not-manual', false))
      await this.warn('POSSIBLY-INPRECISE-GEODATA', destination, toCoordinates);
    else await (isPrecise ? toCoordinates() : toAddress());
  }

  /**
   * The default applies twice: when the parameters are not loaded yet, and as the fallback handed
   * to the lookup itself. By default only the warning for imprecise positions is on.
   */
  private warnsOf(geodata: string, defaultValue: boolean): boolean {
    const parameters = this.appParameterService.appParameters$.value;
    return (
      parameters?.getBooleanParameter(`kezmc.navigate.alert-geodata-${geodata}`, defaultValue) ?? defaultValue
    );
  }

  private async navigateToAddress(destination: Destination): Promise<void> {
    const { object, addr } = destination;
    if (addr) await this.navigationService.navigateTo({ name: object?.displayLabel, addr });
    else await this.reportNoAddress(destination);
  }

  private async navigateToCoordinates(destination: Destination): Promise<void> {
    const {
      displayLabel: name,
      validlatitude: latitude,
      validlongitude: longitude,
    } = destination.object ?? {};
    // Both coordinates are needed; with just one of them the user gets the no-address alert.
    if (isValueSet(latitude) && isValueSet(longitude))
      await this.navigationService.navigateTo({ name, coords: { latitude, longitude } });
    else await this.reportNoAddress(destination);
  }

  private async warn(kind: string, { object }: Destination, navigate: () => Promise<void>): Promise<void> {
    await this.alertService.show({
      title: await this.text(`${kind}.TITLE`),
      subtitle: object?.displayLabel,
      message: await this.text(`${kind}.MESSAGE`),
      confirm: await this.text(`${kind}.CONFIRM`),
      // Navigation starts from the button, after this method has handed over the alert, so its
      // outcome does not reach the caller of executeAction. Cancelling opens the map instead of
      // just closing the alert.
      onConfirm: () => void navigate(),
      onCancel: () => void this.navigation.navigateForward('/feature/map'),
      cancel: await this.text(`${kind}.CANCEL`),
    });
  }

  private async reportNoAddress({ object }: Destination): Promise<void> {
    // There is nothing to confirm here, so the alert gets a cancel button only.
    await this.alertService.show({
      title: await this.text('NO-ADDRESS.TITLE'),
      subtitle: object?.displayLabel,
      message: await this.text('NO-ADDRESS.MESSAGE'),
      cancel: await this.text('NO-ADDRESS.CANCEL'),
    });
  }

  /**
   * Takes the key without its common prefix: INPRECISE-GEODATA.TITLE becomes
   * ACTION-HANDLER.NAVIGATIONS.INPRECISE-GEODATA.TITLE.
   */
  private text(name: string): Promise<string> {
    return loadedText(this.translate, `ACTION-HANDLER.NAVIGATIONS.${name}`);
  }
}
