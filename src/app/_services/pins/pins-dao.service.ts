import type { Pin } from '../../_model/pin';
import { DataDaoService } from '../data/data-dao.service';
import type { DbTarget } from '../persistence/db-target';

export abstract class PinsDaoService extends DataDaoService<Pin[]> {
  /** Stores a new pin of this device and gives it its id. */
  abstract create(pin: Pin, within?: DbTarget): Promise<Pin>;
  abstract deleteLocal(pins: readonly Pin[], within?: DbTarget): Promise<void>;
}
