import type { Peripheral } from '../../_model/peripheral';
import { DataDaoService } from '../data/data-dao.service';

export abstract class PeripheralsDaoService extends DataDaoService<Peripheral[]> {
  /** Stores the key under which the device was connected, which no download changes. */
  abstract updateConnectionStatus(peripheral: Peripheral): Promise<void>;
  abstract delete(peripherals: readonly Peripheral[]): Promise<void>;
}
