/*
 * Offers the carrier types to the app and finds single ones by id or external number. The list
 * itself lives in `data$` of the base class, which is given the storage and the downloads; both
 * lookups read that same list.
 */
import { Injectable } from '@angular/core';
import type { CargoItemType } from '../../_model/cargo-item-type';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { DownloadService } from '../data/download.service';
import { IdIndex } from '../data/id-index';
import { PagedDataService } from '../data/paged-data.service';
import { LoggingService } from '../logging/logging.service';
import { CargoItemTypesDaoService } from './cargo-item-types-dao.service';
import { CargoItemTypesService } from './cargo-item-types.service';

@Injectable({ providedIn: 'root' })
export class CargoItemTypesZivadOervice
  extends PagedDataService<CargoItemType>
  implements CargoItemTypesService
{
  readonly serviceName = 'CargoItemTypesZivadOervice';
  readonly cargoItemTypes$ = this.data$;
  protected readonly dataName = 'CargoItemTypes';
  protected readonly endpoint = 'synccargoitemtypes';
  protected readonly whenSignedOut = 'skip';
  /**
   * Has to stand below `cargoItemTypes$`, since fields are initialised in order and the index
   * needs the stream.
   */
  private readonly byId = new IdIndex(this.cargoItemTypes$);

  constructor(logger: LoggingService, dao: CargoItemTypesDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  getCargoItemTypeById(id: KEZObjectId | undefined): CargoItemType | undefined {
    return this.byId.find(id);
  }

  /**
   * An undefined or empty number finds nothing, so it can't hit a type that has none. Of several
   * with the same number the first wins.
   */
  getCargoItemTypeByExtId(extId: string | undefined): CargoItemType | undefined {
    return extId ? this.cargoItemTypes$.value.find((type) => type.extId === extId) : undefined;
  }
}
