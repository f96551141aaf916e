/*
 * Connects the mask definitions to the general sync of the base class. It holds no logic of its
 * own, only the names, the endpoint and the setting for the signed-out case that the base class
 * asks for.
 */
import { Injectable } from '@angular/core';
import type { MaskDefinition } from '../../_model/mask-definition';
import { DownloadService } from '../data/download.service';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { MaskDefinitionDaoService } from './mask-definition-dao.service';
import { MaskDefinitionService } from './mask-definition.service';

@Injectable({ providedIn: 'root' })
export class MaskDefinitionZivadOervice
  extends SyncedDataService<MaskDefinition | undefined>
  implements MaskDefinitionService
{
  readonly serviceName = 'MaskDefinitionZivadOervice';
  /**
   * The same subject under the name MaskDefinitionService requires, not a copy, so subscribers to
   * either name see the same values.
   */
  readonly maskDefinitions$ = this.data$;
  protected readonly dataName = 'Mask Definition';
  protected readonly endpoint = 'maskdefinition';
  protected readonly whenSignedOut = 'skip';

  constructor(logger: LoggingService, dao: MaskDefinitionDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }
}
