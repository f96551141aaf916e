/*
 * Holds the app parameters as synced data and passes some of them on to the services that depend
 * on them. Loading, storing and fetching are inherited from SyncedDataService. The override of
 * publish is where parameters reach the outbox and the communication service, which are written to
 * directly. The label and grouping lookups read the current value at each call and keep no copy,
 * so they answer undefined while there are no parameters.
 */
import { Injectable } from '@angular/core';
import type { AppParameter } from '../../_model/app-parameter';
import {
  type LabelFormatSettings,
  labelFormatSettingsFrom,
  labelParameterKey,
} from '../../_model/label-format-settings';
import { isDefinedAndNotNull } from '../../_util/functions/values';
import { CommunicationService } from '../communication/communication.service';
import { DownloadService } from '../data/download.service';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { AppParameterDaoService } from './app-parameter-dao.service';
import type { AppParameterService } from './app-parameter.service';

@Injectable({ providedIn: 'root' })
export class AppParameterZivadOervice
  extends SyncedDataService<AppParameter | undefined>
  implements AppParameterService
{
  readonly serviceName = 'AppParameterZivadOervice';
  protected readonly dataName = 'App Parameters';
  protected readonly endpoint = 'appparameters';
  protected readonly whenSignedOut = 'skip';
  /**
   * The same subject as data$ of the base class, under the name that AppParameterService asks for.
   */
  readonly appParameters$ = this.data$;

  constructor(
    logger: LoggingService,
    dao: AppParameterDaoService,
    downloads: DownloadService,
    private readonly remoteActionService: RemoteActionService,
    private readonly communicationService: CommunicationService,
  ) {
    super(logger, dao, downloads);
  }

  getFormatLabelForObject(objRef: string | undefined): LabelFormatSettings | undefined {
    const parameters = this.appParameters$.value;
    return objRef && parameters ? labelFormatSettingsFrom(parameters, objRef) : undefined;
  }

  getGroupingInfoForObject(objRef: string | undefined): { attribute: unknown; prefix: unknown } | undefined {
    const parameters = this.appParameters$.value;
    if (!objRef || !parameters) return undefined;
    const attribute = parameters[labelParameterKey(objRef, 'grouping.attribute')];
    const prefix = parameters[labelParameterKey(objRef, 'grouping.prefix')];
    // The attribute decides: a prefix alone gives undefined, while an empty attribute still
    // counts.
    return isDefinedAndNotNull(attribute) ? { attribute, prefix } : undefined;
  }

  /**
   * With undefined, the outbox and the communication service keep the settings they had last,
   * until other parameters are published.
   */
  protected override publish(parameters: AppParameter | undefined): void {
    super.publish(parameters);
    if (parameters) this.setDependentSettings(parameters);
  }

  /** These services are created before the parameters are read, and this one uses them itself. */
  private setDependentSettings(parameters: AppParameter): void {
    const number = (key: string) => parameters.getNumberParameter(key);
    const outbox = this.remoteActionService;
    const notification = 'kezmc.service.remoteactionservice.notificationonfailure';
    // With 0 nothing would ever be sent.
    outbox.maxTransmission = number('kezmc.remoteaction.maxtransmission') || 15;
    outbox.enableLocalNotification = parameters.getBooleanParameter(`${notification}.enable`, true);
    // Unlike || above, ?? keeps a 0. A minimum age of 0 stays 0, and just a value that gives no
    // number becomes 300_000.
    outbox.minimumAge = number(`${notification}.minimumage`) ?? 300_000;
    outbox.holdBackFilesDays = number('kezmc.remoteaction.holdbackfilesdays') ?? 30;

    const rest = this.communicationService;
    // There is no fallback for the two sizes, so they become undefined when the parameter gives no
    // number.
    rest.maxWidth = number('kezmc.service.imageservice.scaling.maxwidth');
    rest.maxHeight = number('kezmc.service.imageservice.scaling.maxheight');
    // A timeout of 0 is replaced too: both 0 and an empty text end at 30_000.
    rest.timeout = number('kezmc.connection.timeout') || 30_000;
  }
}
